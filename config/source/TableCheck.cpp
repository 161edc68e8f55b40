/*
 * Checks compiled tables for what the compiler alone can't see and gathers the results as findings
 * with file and line. CheckTables loads the tables from the compiler, lets Checker go through
 * every row and every reserved key, then calls the two rule checks, which share one TableReport.
 * The report finds a row's place by its position, so the loaded tables must have their rows in the
 * compiler's order. The compiler's own problems come first in the result.
 */
#include "config/source/TableCheck.h"

#include <algorithm>
#include <sstream>

#include <fmt/format.h>

#include "config/source/References.h"
#include "config/source/TablePrinter.h"
#include "config/tables/ItemTables.h"
#include "config/tables/TextTables.h"
#include "engine/data/Text.h"

namespace config {

using engine::Field;

void TableReport::Add(const std::string& table, const void* row, const std::string& column, const std::string& text) {
    const TableBase& rows = *m_Tables.Find(table);
    // The row is recognised by its address, so it has to be a pointer from these very tables; a
    // copy would match nothing, and the finding would be dropped.
    for (std::size_t i = 0; i < rows.Count(); ++i) {
        if (rows.RowAt(i) != row) continue;
        // Row i of the loaded table is row i of the compiler, since Encode writes the rows in
        // order and places are listed in that same order.
        const auto& place = m_Compiler.PlacesOf(table)[i];
        findings.push_back({place.file, place.line, place.row + (column.empty() ? "" : ", " + column) + ": " + text});
        return;
    }
}

void TableReport::Add(const std::string& table, const std::string& text) {
    findings.push_back({table, 0, text});
}

namespace {

/// What the code asks for by number or name, wherever in the game. Ranges as "1-16".
struct Reserved {
    const char* table;
    const char* keys;
};
// Keys are separated by blanks. Neighbouring literals are joined by the language without anything
// between them, so a piece that is followed by another ends with a blank.
constexpr Reserved ReservedRows[] = {
    {"text",
     "110 114 115 10691-10714 10949 11031 20004 20008-20022 20024-20028 20030 20031 20035-20046 20048-20053 20057 "
     "20062 "
     "20063 20065 20068 20080-20082 20084 20085 20092-20096 20099-20109 20113-20118 20120 20121 20133-20135 20138 "
     "20139 "
     "20141-20143 30005-30007 30011 30012 31036-31039 31041 31045-31049 31081 31090 31092-31095 31099-31103"},
    {"TbSounds_Config",
     "10001 10004-10006 20001 20002 20004-20014 30007-30009 30011 30013 30016 30017 30021 30023-30036 30038 30039"},
    {"TBEntity", "7 9 12 33 35 38 40 43"},
    {"TbBuff", "3"},
    {"TbTrigger", "1-38"},
    {"TbSkill", "2001-2003 2005"},
    {"TBTutor", "1-16"},
    {"TBScene", "0-9"},
    {"TbHero", "1"},
    {"TBRace", "4 6"},
    {"TbCode", "198"},
    {"TBBaseCard", "1-11"},
    {"TbKeyWord",
     "attackFirst holyShield DamageReduce HitCombo palmingCardTag LuckyRatio ReflectRatio RaceRatio DeathrattleRatio "
     "HealRatio"},
    {"TbAttribute", "LuckyRatio ReflectRatio RaceRatio DeathrattleRatio HealRatio"},
    {"TbBaseConfig",
     "battle_times_limit boss_id start_dialog start_dialog_last_id before_duel_dialog win_duel lose_duel duel_cardset "
     "tutor_init_potion total_win total_lose pvp_init_rune_num pvp_init_card_num pvp_lootpool world_title1 world_text1 "
     "change_ratio mutation_rate good_mutation_rate tutor_init_cards hero_init_cards"},
};

std::vector<std::string> Expand(const std::string& keys) {
    std::vector<std::string> all;
    std::istringstream words(keys);
    for (std::string word; words >> word;) {
        const auto dash = word.find('-');
        // A word with a dash is a range with both ends included: "0-9" gives ten keys. Names with
        // a dash and negative numbers can't be listed for that reason.
        if (dash == std::string::npos) {
            all.push_back(word);
            continue;
        }
        // stoi stops at the dash, so for "20-24" the first call reads 20 and the one after the
        // dash reads 24.
        for (int key = std::stoi(word); key <= std::stoi(word.substr(dash + 1)); ++key)
            all.push_back(std::to_string(key));
    }
    return all;
}

class Checker {
public:
    Checker(const Tables& tables, TableReport& report) : m_Tables(tables), m_Report(report), m_Rows(tables) {
        // Columns noted "LootPool" hold a PoolId and not the key of a row in TBLootPool, so
        // RowIndex can't answer for them and the ids are collected separately.
        for (const auto* loot : tables.TBLootPool->DataList()) m_LootPools.insert(loot->PoolId);
    }

    void Run() {
        for (const Tables::Info& info : Tables::All()) {
            const TableBase& table = *m_Tables.Find(info.name);
            // No lock on any card set, no picture under another name, no second set of rows: all of that is fine.
            static const std::set<std::string> maybeEmpty = {"TbCardUnlock", "TbCardUnlockReview", "TbHeroDataReview",
                                                             "TbPathMap"};
            // Text tables, known by their English column, may be empty as well.
            if (table.Count() == 0 && !maybeEmpty.contains(info.name) && !info.row->Find("English")) {
                m_Report.Add(info.name, "has no rows");
            }
            for (std::size_t i = 0; i < table.Count(); ++i) {
                const void* row = table.RowAt(i);
                if (info.row->Find("English")) CheckText(info.name, row);
                for (const Reference& named : ReferencesOf(*info.row, row)) {
                    // ReferencesOf also returns references that lead nowhere; this lookup sorts
                    // them out. A missing row gives a finding at the row that names it, not at the
                    // table it should be in.
                    if (m_Rows.Find(named.table, named.key)) continue;
                    m_Report.Add(info.name, row, named.column, "there is no " + named.table + " " + named.key);
                }
                for (const Field& field : info.row->Fields()) {
                    CheckValue(info, field, field.type(), row, field.In(row));
                }
            }
        }
        for (const auto& [table, keys] : ReservedRows) {
            // Missing keys are gathered into one finding for the table, such as "the game needs
            // these rows too: 2002 2005".
            std::string missing;
            for (const std::string& key : Expand(keys)) {
                if (!m_Rows.Find(table, key)) missing += " " + key;
            }
            if (!missing.empty()) m_Report.Add(table, "the game needs these rows too:" + missing);
        }
    }

private:
    void CheckText(const std::string& table, const void* row) {
        // The cast relies on tables with an English column having LanguageRow as their row type.
        const auto& text = *static_cast<const LanguageRow*>(row);
        // The index keeps the first row under an id, so a later row with the same id gets another
        // row's address back.
        if (m_Rows.Find("text", std::to_string(text.Id)) != row) {
            m_Report.Add(table, row, "", "this text id is taken by another text table");
        }
        if (text.English.empty()) m_Report.Add(table, row, "English", "is missing");
        if (text.Schinese.empty()) m_Report.Add(table, row, "Schinese", "is missing");
        for (const std::string* language : {&text.English, &text.Schinese}) CheckPlaceholders(table, row, *language);
    }

    /// Descriptions hold "{buff2}", "{{trigger}}", "{0}" or a keyword.
    void CheckPlaceholders(const std::string& table, const void* row, const std::string& text) {
        if (std::count(text.begin(), text.end(), '{') != std::count(text.begin(), text.end(), '}')) {
            m_Report.Add(table, row, "", "a brace isn't closed: " + text);
        }
        for (const std::string& word : BracedWords(text)) {
            static const std::set<std::string> kinds = {"trigger",   "buff", "skill",   "effects",
                                                        "attribute", "card", "duration"};
            // "buff2" becomes "2" and passes as a number, as does "0". A bare "buff" leaves
            // nothing behind, but is among the kinds. What remains, such as "holyShield", has to
            // be a key of TbKeyWord.
            const std::string number = word.starts_with("buff") ? word.substr(4) : word;
            const bool isNumber = !number.empty() && number.find_first_not_of("0123456789") == std::string::npos;
            if (!kinds.contains(word) && !isNumber && !m_Tables.TbKeyWord->GetOrDefault(word)) {
                m_Report.Add(table, row, "", "there is no keyword {" + word + "}");
            }
        }
    }

    void CheckValue(const Tables::Info& table, const Field& field, const engine::Type& type, const void* row,
                    const void* value) {
        const auto say = [&](const std::string& text) { m_Report.Add(table.name, row, field.name, text); };
        if (type.kind == engine::Type::Kind::List) {
            const auto& list = static_cast<const engine::ListType&>(type);
            // Items are checked with the field of the whole list, so its note applies to each of
            // them and findings name the column.
            list.Each(value, [&](const void* item) { CheckValue(table, field, list.Item(), row, item); });
            return;
        }
        if (type.kind != engine::Type::Kind::Int) return;
        const auto& number = static_cast<const engine::IntType&>(type);
        const std::int64_t id = number.Get(value);
        // The type's own enum goes before one named in the note. A value with an enum is done
        // after this, and 0 gets no exception here: it has to be a member too.
        if (const auto* names = number.names ? number.names : EnumOf(field.note)) {
            if (!names->Find(id)) say(fmt::format("{} is no {}", id, names->Name()));
            return;
        }
        // Here 0 means that there is no loot pool.
        if (id != 0 && field.note == "LootPool" && !m_LootPools.contains(static_cast<int>(id))) {
            say(fmt::format("the loot pool {} is empty", id));
        }
    }

    const Tables& m_Tables;
    TableReport& m_Report;
    const RowIndex m_Rows;
    std::set<int> m_LootPools;
};

}  // namespace

bool IsWholeNumber(const std::string& text) {
    return engine::ReadNumber<int>(text).has_value();
}

std::vector<std::string> BracedWords(const std::string& text) {
    std::vector<std::string> words;
    // In "{{trigger}} {buff2}" the start moves from 0 to 2, past both braces, and the word ends at
    // 9; the next search finds the brace at 12. Searching goes on from the start of the word, so
    // "{a{b}" gives "a{b" and then "b".
    for (std::size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at)) {
        at = std::min(text.find_first_not_of('{', at), text.size());
        const std::size_t end = text.find('}', at);
        if (end == std::string::npos) break;
        words.push_back(text.substr(at, end - at));
    }
    return words;
}

Findings CheckTables(TableCompiler& compiler) {
    const auto tables = compiler.Load();
    const bool isEmpty = std::all_of(Tables::All().begin(), Tables::All().end(),
                                     [&](const Tables::Info& info) { return tables->Find(info.name)->Count() == 0; });
    // With no rows at all, each reserved key would be reported as missing and hide the problems
    // that left the tables empty.
    if (isEmpty) return compiler.Problems();
    TableReport report(compiler, *tables);
    Checker(*tables, report).Run();
    CheckGameRules(*tables, report);
    CheckAbilities(*tables, report);
    // Taken after Load, which adds a problem for each table that can't be read back.
    Findings all = compiler.Problems();
    all.insert(all.end(), report.findings.begin(), report.findings.end());
    return all;
}

}  // namespace config
