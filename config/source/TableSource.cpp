/*
 * Parses the text of one table source into SourceRows and gathers errors as findings instead of
 * stopping at the first. Reader moves one position forward through the text: a section header sets
 * the current table and columns, ReadRow matches unnamed values against those columns, and AddRow
 * stores the row or multiplies it by its "each" list. Layout carries meaning, since a row starts
 * in the first column of a line and indented lines continue it. Parsing methods throw
 * engine::Error, which Read catches for each row or header before it moves on with SkipRow.
 */
#include "config/source/TableSource.h"

#include <algorithm>
#include <map>

#include "engine/core/Error.h"

namespace config {

std::string Finding::Line() const {
    return file + (line ? ":" + std::to_string(line) : "") + ": " + text;
}

namespace {

// Holds references to the file name and the findings and only a view of the text, so all three
// must outlive it. It serves for one Read, which moves the rows out.
class Reader {
public:
    Reader(const std::string& file, std::string_view text, Findings& findings)
        : m_File(file), m_Text(text), m_Findings(findings) {
        // The UTF-8 byte order mark has to go first, or it would hide a '[' at the start of the
        // file.
        if (m_Text.starts_with("\xEF\xBB\xBF")) m_Text.remove_prefix(3);
    }

    std::vector<SourceRow> Read() {
        while (SkipBlanks(), m_At < m_Text.size()) {
            // Taken before parsing, so a finding names the line where the row begins, even if the
            // error is on a continuation line.
            const int line = m_Line;
            try {
                if (!AtLineStart()) throw engine::Error("a row begins at the start of its line");
                if (Peek() == '[') {
                    ReadSection();
                } else {
                    if (m_Table.empty()) throw engine::Error("a row before the first [Table]");
                    AddRow(ReadRow());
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

    // Every newline has to pass through here, or m_Line falls behind. The loops that move m_At
    // themselves stop before '\n' for that reason.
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
        // The body runs before the test, so at least the rest of the current line is passed and
        // Read can't meet the same error at the same place forever.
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

    // '#' doesn't end a word, so "a#b" is one word and a comment needs a blank before it. An empty
    // word is an error, which also keeps list loops from standing still.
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
                // After a backslash, 'n' gives a newline and another character gives itself, which
                // is how a quote or a backslash gets into a text.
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
            // A row in braces gets its own file and line but no table, and the section's columns
            // don't apply inside it. Values nest freely, as ReadValue calls itself.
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
        // Reaching a line start means the bracket was never closed. Lists and braces may therefore
        // span lines only if the further lines are indented, and a forgotten bracket can't swallow
        // the rest of the file.
        if (m_At >= m_Text.size() || AtLineStart()) throw engine::Error(std::string("'") + end + "' is missing");
        return !Take(end);
    }

    void ReadSection() {
        Next();
        SkipBlanks();
        m_Columns.clear();
        m_Table = ReadWord();
        // ReadWord doesn't stop at ':', so the colon must touch the name: "[TbCard: A B]" gives
        // columns A and B, while "[TbCard : A B]" is an error.
        if (m_Table.ends_with(':')) {
            m_Table.pop_back();
            while (GoOn(']')) m_Columns.push_back(ReadWord());
        } else if (GoOn(']')) {
            throw engine::Error("after the table's name comes ':' or ']'");
        }
        // Text tables are nothing but this column.
        if (m_Columns.empty() && m_Table.starts_with("TbLanguage_")) m_Columns = {"English"};
    }

    /// Writes a row with "each=[a b]" once for a and once for b; "*" in its words stands for the entry.
    void AddRow(SourceRow row) {
        const auto each = std::find_if(row.columns.begin(), row.columns.end(),
                                       [](const SourceColumn& column) { return column.name == "each"; });
        // Rows of a "List" section never reach the result; they only define names for later
        // each=[...]. Lookup happens while reading, so a list must stand above its use, and a
        // repeated name replaces the earlier list.
        if (m_Table == "List") {
            if (each == row.columns.end()) throw engine::Error("a list is written NAME each=[ENTRY ...]");
            m_Lists[row.key.text] = EntriesOf(each->value);
            return;
        }
        if (each == row.columns.end()) {
            m_Rows.push_back(std::move(row));
            return;
        }
        // Copied out before the erase, which makes the iterator invalid.
        const std::vector<std::string> entries = EntriesOf(each->value);
        row.columns.erase(each);
        // With key "1001:*_card" and each=[a b], the first row gets "1001:a_card"; the key is then
        // cut to "*_card", so the second gets "b_card". A key of digits alone becomes "-" after
        // the first row.
        for (const std::string& entry : entries) {
            m_Rows.push_back(Filled(row, entry));
            // The first row has the number, the others count on.
            const std::size_t name = row.key.text.find_first_not_of("0123456789:");
            row.key.text = name == std::string::npos ? "-" : row.key.text.substr(name);
        }
    }

    std::vector<std::string> EntriesOf(const SourceValue& each) const {
        std::vector<std::string> entries;
        for (const SourceValue& item : each.items) {
            if (item.kind != SourceValue::Kind::Word) throw engine::Error("each=[...] takes words");
            const auto list = m_Lists.find(item.text);
            // A word that names a list is replaced by that list's entries, so lists can be built
            // from earlier ones. Duplicates are kept.
            if (list == m_Lists.end()) {
                entries.push_back(item.text);
            } else {
                entries.insert(entries.end(), list->second.begin(), list->second.end());
            }
        }
        if (entries.empty()) throw engine::Error("each= takes a list of words");
        return entries;
    }

    // Works on a copy, so the caller's row keeps its "*" for the next entry. Column names stay as
    // they are.
    static SourceRow Filled(SourceRow row, const std::string& entry) {
        row.key = Filled(row.key, entry);
        for (SourceColumn& column : row.columns) column.value = Filled(column.value, entry);
        return row;
    }
    static SourceValue Filled(SourceValue value, const std::string& entry) {
        if (value.kind == SourceValue::Kind::Word) {
            // Only the first '*' of a word is replaced, and quoted texts are left alone.
            if (const auto star = value.text.find('*'); star != std::string::npos) value.text.replace(star, 1, entry);
        }
        for (SourceValue& item : value.items) item = Filled(item, entry);
        // Copying a value copies just the pointer to its inner row, so each entry needs a new
        // SourceRow to keep its own words.
        if (value.row) value.row = std::make_shared<SourceRow>(Filled(*value.row, entry));
        return value;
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
            // The '=' must follow the name directly, and the value must follow the '='. Named
            // columns don't use up a position: in "x cost=3 y" the y still goes to the second
            // column.
            if (value.kind == SourceValue::Kind::Word && Take('=')) {
                row.columns.push_back({value.text, ReadValue()});
            } else if (position < m_Columns.size()) {
                // A value left out stores nothing but still counts, so that with columns A B C the
                // third value reaches C even if the second is left out.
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
    std::map<std::string, std::vector<std::string>> m_Lists;  ///< for each=[...] in this file
};

}  // namespace

// Findings are appended, so one list can serve several files. A row that fails is absent from the
// result, while the good ones are returned all the same.
std::vector<SourceRow> ReadTableSource(const std::string& file, std::string_view text, Findings& findings) {
    return Reader(file, text, findings).Read();
}

}  // namespace config
