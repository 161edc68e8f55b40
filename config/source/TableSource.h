#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// The table sources as they are written, before anybody asks what their words mean. `content/tables/README.md` tells
/// how to write them.
namespace config {

/// Something that is wrong in the content.
struct Finding {
    std::string file;
    int line = 0;
    std::string text;

    /// "cards.txt:12: ..."
    std::string Line() const;
};
using Findings = std::vector<Finding>;

struct SourceRow;

struct SourceValue {
    enum class Kind { Word, Text, List, Row };

    Kind kind = Kind::Word;
    std::string text;                ///< of a word or a quoted text
    std::vector<SourceValue> items;  ///< of a list
    std::shared_ptr<SourceRow> row;  ///< of a row written in place

    bool IsLeftOut() const { return kind == Kind::Word && text == "-"; }
};

struct SourceColumn {
    std::string name;
    SourceValue value;
};

struct SourceRow {
    std::string table;
    std::string file;
    int line = 0;
    SourceValue key;
    std::vector<SourceColumn> columns;
};

/// Reads one file. What can't be read is reported and left out.
std::vector<SourceRow> ReadTableSource(const std::string& file, std::string_view text, Findings& findings);

}  // namespace config
