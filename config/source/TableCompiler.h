#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "config/Tables.h"
#include "config/source/TableSource.h"

namespace config {

/// Makes the game's tables of their sources: finds columns, names and enum members, numbers rows that have no number of
/// their own, and gives each text written in place an id.
///
/// Everything wrong is reported, and the rest is made all the same, so that one run tells all. Ids that the compiler
/// makes up come from table, row and column: they stay the same as long as these do.
class TableCompiler {
public:
    /// Reads the "*.txt" files of a folder, those below it too.
    static TableCompiler OfFolder(const std::string& folder);

    // Several sources may be read; then they are compiled, once.
    void ReadFolder(const std::string& folder);
    void Read(const std::string& file, std::string_view text);
    void Compile();

    const Findings& Problems() const { return m_Findings; }
    /// One table as its file holds it.
    ByteBuf Encode(const std::string& table) const;
    /// All tables, read back from their encoding.
    std::shared_ptr<Tables> Load();
    /// Writes the table files and their version list, and removes those of earlier runs.
    void WriteFiles(const std::string& folder) const;

    /// Where a row of a table was written.
    struct Place {
        std::string file;
        int line = 0;
        std::string row;  ///< "TbCard 1001:matchstick"
    };
    /// In the order of the table's rows.
    const std::vector<Place>& PlacesOf(const std::string& table) const;
    /// The key of the row that has this name in the sources; any other word as it is.
    std::string KeyOf(const std::string& table, const std::string& name) const;

private:
    struct Row {
        const SourceRow* source;
        std::shared_ptr<void> record;
        std::string key;  ///< in digits, or the text
        Place place;
    };
    struct Table {
        const Tables::Info* info = nullptr;
        std::vector<Row> rows;
        std::vector<Place> places;
        std::unordered_map<std::string, const SourceRow*> named;  ///< what `like` can copy
        std::unordered_map<std::string, std::string> keys;        ///< row name -> key
        std::set<std::string> taken;
    };
    struct Target;
    /// A row written in place, and the one around it.
    struct Nested {
        std::string table;
        std::size_t index;
        const Tables::Info* outerInfo;
        std::shared_ptr<void> outer;
    };

    void Report(const SourceRow& at, const std::string& text);
    void GiveKeys();
    void Fill(Table& table, std::size_t index);
    void Apply(const Target& target, const SourceRow& source, int depth);
    void Set(const Target& target, const engine::Type& type, void* value, const SourceValue& source);
    std::int64_t NumberOf(const Target& target, const engine::EnumTable* names, const SourceValue& source);
    std::string FindQualified(const std::string& word) const;
    int AddText(const Target& target, const SourceValue& source);
    int AddRow(const Target& target, const std::string& table, const SourceRow& source);
    int MakeId(Table& table, const std::string& origin);
    void FillIn();

    std::vector<std::unique_ptr<SourceRow>> m_Sources;
    std::map<std::string, Table> m_Tables;
    std::vector<Nested> m_Nested;  ///< outer ones first
    Findings m_Findings;
};

}  // namespace config
