#include "config/source/TableSource.h"

#include "engine/core/Error.h"

namespace config {

std::string Finding::Line() const {
    return file + (line ? ":" + std::to_string(line) : "") + ": " + text;
}

namespace {

class Reader {
public:
    Reader(const std::string& file, std::string_view text, Findings& findings)
        : m_File(file), m_Text(text), m_Findings(findings) {
        if (m_Text.starts_with("\xEF\xBB\xBF")) m_Text.remove_prefix(3);
    }

    std::vector<SourceRow> Read() {
        while (SkipBlanks(), m_At < m_Text.size()) {
            const int line = m_Line;
            try {
                if (!AtLineStart()) throw engine::Error("a row begins at the start of its line");
                if (Peek() == '[') {
                    ReadSection();
                } else {
                    if (m_Table.empty()) throw engine::Error("a row before the first [Table]");
                    m_Rows.push_back(ReadRow());
                }
            } catch (const engine::Error& error) {
                m_Findings.push_back({m_File, line, error.what()});
                SkipRow();
            }
        }
        return std::move(m_Rows);
    }

private:
    char Peek() const { return m_At < m_Text.size() ? m_Text[m_At] : '\0'; }
    bool AtLineStart() const { return m_At == 0 || m_Text[m_At - 1] == '\n'; }

    void Next() {
        if (m_Text[m_At++] == '\n') ++m_Line;
    }

    void SkipBlanks() {
        while (m_At < m_Text.size()) {
            const char c = m_Text[m_At];
            if (c == '#') {
                while (m_At < m_Text.size() && m_Text[m_At] != '\n') ++m_At;
            } else if (c == ' ' || c == '\t' || c == '\r' || c == '\n') {
                Next();
            } else {
                return;
            }
        }
    }

    /// To the next line that begins without a blank.
    void SkipRow() {
        do {
            while (m_At < m_Text.size() && m_Text[m_At] != '\n') ++m_At;
            if (m_At < m_Text.size()) Next();
        } while (m_At < m_Text.size() && (Peek() == ' ' || Peek() == '\t' || Peek() == '\r' || Peek() == '\n'));
    }

    bool Take(char c) {
        if (Peek() != c) return false;
        Next();
        return true;
    }

    std::string ReadWord() {
        const std::size_t start = m_At;
        while (m_At < m_Text.size() &&
               std::string_view(" \t\r\n[]{}\"=").find(m_Text[m_At]) == std::string_view::npos) {
            ++m_At;
        }
        if (m_At == start) throw engine::Error(std::string("a value is missing before '") + Peek() + "'");
        return std::string(m_Text.substr(start, m_At - start));
    }

    std::string ReadText() {
        std::string text;
        for (Next(); Peek() != '"'; Next()) {
            if (Peek() == '\\') {
                Next();
                text += Peek() == 'n' ? '\n' : Peek();
            } else if (m_At >= m_Text.size() || Peek() == '\n') {
                throw engine::Error("a text has no closing quote on its line");
            } else {
                text += Peek();
            }
        }
        Next();
        return text;
    }

    SourceValue ReadValue() {
        SourceValue value;
        if (Peek() == '"') {
            value.kind = SourceValue::Kind::Text;
            value.text = ReadText();
        } else if (Take('[')) {
            value.kind = SourceValue::Kind::List;
            while (GoOn(']')) value.items.push_back(ReadValue());
        } else if (Peek() == '{') {
            value.kind = SourceValue::Kind::Row;
            value.row = std::make_shared<SourceRow>();
            value.row->file = m_File;
            value.row->line = m_Line;
            Next();
            while (GoOn('}')) {
                SourceColumn column;
                column.name = ReadWord();
                if (!Take('=')) throw engine::Error("'" + column.name + "' has no value; in braces, columns are named");
                column.value = ReadValue();
                value.row->columns.push_back(std::move(column));
            }
        } else {
            value.text = ReadWord();
        }
        return value;
    }

    /// Whether something follows before the closing bracket, which it takes.
    bool GoOn(char end) {
        SkipBlanks();
        if (m_At >= m_Text.size() || AtLineStart()) throw engine::Error(std::string("'") + end + "' is missing");
        return !Take(end);
    }

    void ReadSection() {
        Next();
        SkipBlanks();
        m_Columns.clear();
        m_Table = ReadWord();
        if (m_Table.ends_with(':')) {
            m_Table.pop_back();
            while (GoOn(']')) m_Columns.push_back(ReadWord());
        } else if (GoOn(']')) {
            throw engine::Error("after the table's name comes ':' or ']'");
        }
        // Text tables are nothing but this column.
        if (m_Columns.empty() && m_Table.starts_with("TbLanguage_")) m_Columns = {"English"};
    }

    SourceRow ReadRow() {
        SourceRow row;
        row.table = m_Table;
        row.file = m_File;
        row.line = m_Line;
        row.key = ReadValue();
        std::size_t position = 0;
        while (SkipBlanks(), m_At < m_Text.size() && !AtLineStart()) {
            const int line = m_Line;
            SourceValue value = ReadValue();
            if (value.kind == SourceValue::Kind::Word && Take('=')) {
                row.columns.push_back({value.text, ReadValue()});
            } else if (position < m_Columns.size()) {
                if (!value.IsLeftOut()) row.columns.push_back({m_Columns[position], std::move(value)});
                ++position;
            } else {
                throw engine::Error("line " + std::to_string(line) + " has more values than the section has columns" +
                                    (value.text.empty() ? "" : ": " + value.text));
            }
        }
        return row;
    }

    const std::string& m_File;
    std::string_view m_Text;
    Findings& m_Findings;
    std::size_t m_At = 0;
    int m_Line = 1;
    std::string m_Table;
    std::vector<std::string> m_Columns;
    std::vector<SourceRow> m_Rows;
};

}  // namespace

std::vector<SourceRow> ReadTableSource(const std::string& file, std::string_view text, Findings& findings) {
    return Reader(file, text, findings).Read();
}

}  // namespace config
