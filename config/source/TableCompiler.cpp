/*
 * Turns text sources into the game's binary tables. Reading collects SourceRows, and Compile gives
 * them keys, fills a record for each and then derives values that depend on other rows; Load,
 * Encode and WriteFiles work on the finished records. Keys have to be known before any column is
 * filled, since columns name other rows. Filling can itself add texts and rows to any table, so it
 * goes on until no unfilled row is left. Errors in a column are thrown, caught in Apply and kept
 * as findings, so one run can report many.
 */
#include "config/source/TableCompiler.h"

#include <fmt/format.h>

#include "config/rows/MonsterRows.h"
#include "config/rows/SkillRows.h"
#include "config/source/References.h"
#include "engine/data/Text.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"

namespace config {

using engine::Error;
using engine::Files;
using engine::ReadNumber;
using Kind = SourceValue::Kind;

namespace {

/// "English | 中文" apart; false for a text in one language.
bool SplitLanguages(const std::string& text, std::string& english, std::string& chinese) {
    // The first " | " divides the text. Further blanks beside it are removed, so "a  |  b" gives
    // "a" and "b". Without a bar, both outputs stay as they were.
    const auto bar = text.find(" | ");
    if (bar == std::string::npos) return false;
    english = text.substr(0, bar);
    chinese = text.substr(bar + 3);
    while (english.ends_with(' ')) english.pop_back();
    while (chinese.starts_with(' ')) chinese.erase(0, 1);
    return true;
}

/// Where the texts go that rows of a table bring along.
const char* TextTableOf(const std::string& table) {
    if (table == "TbBuff") return "TbLanguage_Config_trigger_buff";
    if (table == "TbEffects") return "TbLanguage_Config_trigger_effect";
    if (table == "TbMonster" || table == "TBMonsterSkill") return "TbLanguage_Config_trigger_monster";
    if (table == "TbSkill" || table == "TbTrigger") return "TbLanguage_Config_trigger";
    return "TbLanguage_Config";
}

}  // namespace

/// The column that is being filled.
struct TableCompiler::Target {
    // Passed down through Set and NumberOf by value or const reference: a nested call that needs
    // another field or origin changes its own copy.
    Table* table;
    const Row* row;
    const engine::Field* field = nullptr;
    std::string origin;  ///< "TbBuff/12/NameId": what made-up ids come from
    // The row in which the column was written. That may be a row copied with "like", so messages
    // and added texts point to the line that holds the value.
    const SourceRow* source = nullptr;
};

TableCompiler TableCompiler::OfFolder(const std::string& folder) {
    TableCompiler compiler;
    compiler.ReadFolder(folder);
    compiler.Compile();
    return compiler;
}

void TableCompiler::ReadFolder(const std::string& folder) {
    for (const std::string& path : Files::List(folder, true)) {
        // Cuts off the folder and one separator, so the folder has to be given without a slash at
        // its end. Build files end in .txt too and are left out.
        if (path.ends_with(".txt") && !path.ends_with("CMakeLists.txt"))
            Read(path.substr(folder.size() + 1), Files::Read(path));
    }
}

void TableCompiler::Read(const std::string& file, std::string_view text) {
    for (SourceRow& row : ReadTableSource(file, text, m_Findings)) {
        // Keys, rows and "like" refer to sources by plain pointers. Each source has its own
        // allocation, so its address stays the same when AddText makes this list grow.
        m_Sources.push_back(std::make_unique<SourceRow>(std::move(row)));
    }
}

void TableCompiler::Report(const SourceRow& at, const std::string& text) {
    m_Findings.push_back({at.file, at.line, text});
}

void TableCompiler::Compile() {
    for (const Tables::Info& info : Tables::All()) m_Tables[info.name].info = &info;
    GiveKeys();
    // Rows written in place come to the ends of their tables meanwhile, so tables are gone through until nothing is
    // new.
    std::map<std::string, std::size_t> done;
    // Suppose a buff brings a text for a table that this pass has already gone through. The text
    // waits at the end of that table and is filled in the next pass, from the position kept in
    // done. The size is read anew at each step, so rows added to the current table are filled at
    // once. A pass that fills nothing ends the loop.
    for (bool again = true; again;) {
        again = false;
        for (auto& [name, table] : m_Tables) {
            for (std::size_t& next = done[name]; next < table.rows.size(); ++next) {
                Fill(table, next);
                again = true;
            }
        }
    }
    // Needs every record, including those of rows written in place.
    FillIn();
    for (auto& [name, table] : m_Tables) {
        // Made last, when no more rows are added, so that places and rows share their indexes.
        for (const Row& row : table.rows) table.places.push_back(row.place);
    }
}

// Keys ------------------------------------------------------------------------------------------------------------

void TableCompiler::GiveKeys() {
    // Counting on from the previous row works within one table of one file; a change of either
    // starts anew, and the next row needs a number again.
    std::string previousFile, previousTable;
    std::int64_t previous = 0;
    for (const auto& source : m_Sources) {
        const auto found = m_Tables.find(source->table);
        if (found == m_Tables.end()) {
            Report(*source, "there is no table " + source->table);
            continue;
        }
        Table& table = found->second;
        if (source->file != previousFile || source->table != previousTable) previous = 0;
        previousFile = source->file;
        previousTable = source->table;

        std::string key = source->key.text, name;
        const engine::Type& type = table.info->key->type();
        if (source->key.kind != Kind::Word && source->key.kind != Kind::Text) {
            Report(*source, "a row begins with its key");
            continue;
        }
        // A row such as "_base" is only there to be copied with "like". It gets no key and no
        // record, so it doesn't reach the finished table.
        if (key.starts_with('_')) {
            table.named[key] = source.get();
            continue;
        }
        // "1001:matchstick" gives the key 1001 and a name. A following "lantern" is counted on to
        // 1002 with that name, and a following "-" to 1003 without one.
        if (type.kind == engine::Type::Kind::Int) {
            const engine::EnumTable* names = static_cast<const engine::IntType&>(type).names;
            std::int64_t number = 0;
            if (const auto colon = key.find(':'); colon != std::string::npos) {
                name = key.substr(colon + 1);
                key.erase(colon);
            }
            // In a table keyed by an enum, a member's name or a number is accepted. Counting on is
            // refused there, since the next number needn't be the member that was meant.
            if (names && names->Find(key)) {
                number = names->Find(key)->value;
            } else if (const auto given = ReadNumber<std::int64_t>(key)) {
                number = *given;
            } else {
                if (key != "-") name = key;
                if (names || !previous) {
                    Report(*source, names ? "there is no " + names->Name() + " " + key
                                          : "the first row of a section needs a number before its name");
                    continue;
                }
                number = previous + 1;
            }
            previous = number;
            key = std::to_string(number);
        } else {
            name = key;
        }
        // The second row with a key is dropped, while a second row with a name is only reported
        // and stays under its own key. The name goes on leading to the first row in keys.
        if (!table.taken.insert(key).second) {
            Report(*source, source->table + " has two rows " + key);
            continue;
        }
        if (!name.empty() && !table.keys.emplace(name, key).second) {
            Report(*source, source->table + " has two rows named " + name);
        }
        if (!name.empty()) table.named[name] = source.get();
        // emplace, so that a number doesn't replace an entry already made under the same word.
        table.named.emplace(key, source.get());
        const std::string shown = source->table + " " + (name.empty() || name == key ? key : key + ":" + name);
        // The record stays null until Fill makes it. Until then the row has just its key and
        // place, which is enough for others to refer to it.
        table.rows.push_back({source.get(), nullptr, key, {source->file, source->line, shown}});
    }
}

// A number from 1,000,000,000 to 1,999,999,999, moved up while it is taken; this fits an int. It
// comes from the origin, so the same source gives the same id in the next run unless ids collide.
// A text that replaces one copied by "like" has the same origin and gets the next free number.
// Written keys are taken before this is first called, so they keep their numbers.
int TableCompiler::MakeId(Table& table, const std::string& origin) {
    std::uint32_t id = 1'000'000'000 + static_cast<std::uint32_t>(engine::Crc32(origin)) % 1'000'000'000;
    while (!table.taken.insert(std::to_string(id)).second) ++id;
    return static_cast<int>(id);
}

// Columns ---------------------------------------------------------------------------------------------------------

void TableCompiler::Fill(Table& table, std::size_t index) {
    Row& row = table.rows[index];
    row.record = table.info->row->Make();
    const engine::Field& key = *table.info->key;
    const engine::Field* id = table.info->row->Find("Id");
    // Where Id isn't the key, it is the position in the table, beginning with 1.
    if (id && id != &key) static_cast<const engine::IntType&>(id->type()).Set(id->In(row.record.get()), index + 1);
    if (key.type().kind == engine::Type::Kind::Text) {
        *static_cast<std::string*>(key.In(row.record.get())) = row.key;
    } else {
        // Set fails if the column is too narrow for the number. The row stays in the table even
        // so, and the finding tells of it.
        const auto number = ReadNumber<std::int64_t>(row.key).value_or(0);
        if (!static_cast<const engine::IntType&>(key.type()).Set(key.In(row.record.get()), number)) {
            Report(*row.source, row.key + " is no possible key");
        }
    }
    // Filling may add rows to this very table: what the target points to is a copy.
    const Row filled = row;
    Target target{&table, &filled, nullptr, table.info->name + "/" + row.key, filled.source};
    Apply(target, *filled.source, 0);
}

// Fills the record from the columns of a source. Copied rows are applied first, so the row's own
// columns overwrite theirs, and of two "like" columns the later one wins. What is copied is the
// source and not the finished record: texts and rows written in place are made anew for this row,
// with ids from its own origin.
void TableCompiler::Apply(const Target& target, const SourceRow& source, int depth) {
    const engine::RecordType& type = *target.table->info->row;
    for (const SourceColumn& column : source.columns) {
        if (column.name != "like") continue;
        const auto found = target.table->named.find(column.value.text);
        if (found == target.table->named.end()) {
            // A row that copies itself, directly or in a circle, would go on forever. The limit
            // ends this after 20 levels and would also end an honest chain of that length.
            Report(source, "there is no row " + column.value.text + " to copy");
        } else if (depth > 20) {
            Report(source, column.value.text + " is like itself");
        } else {
            Apply(target, *found->second, depth + 1);
        }
    }
    const auto set = [&](const SourceColumn& column) {
        Target here = target;
        // isMore counts as 1 in the subtraction, so "Attack+" loses its last character and
        // "Attack" stays whole.
        const bool isMore = column.name.ends_with('+');  // "Attack+=1"
        here.field = type.Find(column.name.substr(0, column.name.size() - isMore));
        here.source = &source;
        here.origin += "/" + column.name;
        if (!here.field) {
            Report(source, target.table->info->name + " has no column " + column.name);
            return;
        }
        // Caught for each column, so that a bad value costs only its own column and the others are
        // still filled.
        try {
            void* value = here.field->In(target.row->record.get());
            if (isMore) {
                if (here.field->type().kind != engine::Type::Kind::Int) throw Error("can't be added to");
                const auto& number = static_cast<const engine::IntType&>(here.field->type());
                // Adds to what the record holds by now, so the "like" columns have to be applied
                // before: a copied Attack of 3 with "Attack+=1" becomes 4.
                number.Set(value, number.Get(value) + NumberOf(here, nullptr, column.value));
            } else {
                Set(here, here.field->type(), value, column.value);
            }
        } catch (const Error& error) {
            Report(source, column.name + ": " + error.what());
        }
    };
    // What a reference points to can depend on another column, so those come last.
    std::vector<const SourceColumn*> dependent;
    for (const SourceColumn& column : source.columns) {
        if (column.name == "like") continue;
        const engine::Field* field = type.Find(column.name);
        // TableOf reads the deciding column from the record. Were "by ItemType" resolved first, it
        // would still see the value from before this row set its ItemType.
        if (field && field->note.starts_with("by ")) {
            dependent.push_back(&column);
        } else {
            set(column);
        }
    }
    for (const SourceColumn* column : dependent) set(*column);
}

// Writes a source value into the memory of one column, list item or record field, calling itself
// for the inner values. The type says what the memory holds, so the two have to belong together. A
// value that doesn't suit throws, and Apply turns that into a finding.
void TableCompiler::Set(const Target& target, const engine::Type& type, void* value, const SourceValue& source) {
    using TypeKind = engine::Type::Kind;
    const auto takes = [&](const char* what) { throw Error(std::string("takes ") + what); };
    switch (type.kind) {
        case TypeKind::Bool: {
            const auto number = ReadNumber<int>(source.text);
            // Only a bare word will do; a number in quotes is a text and is refused. Numbers other
            // than 0 count as true.
            if (source.kind != Kind::Word || !number) takes("1 or 0");
            *static_cast<bool*>(value) = *number != 0;
            break;
        }
        case TypeKind::Int: {
            const auto& number = static_cast<const engine::IntType&>(type);
            if (!number.Set(value, NumberOf(target, number.names, source))) throw Error(source.text + " is too large");
            break;
        }
        case TypeKind::Float: {
            const auto number = ReadNumber<float>(source.text);
            if (source.kind != Kind::Word || !number) takes("a number");
            *static_cast<float*>(value) = *number;
            break;
        }
        case TypeKind::Text: {
            auto& text = *static_cast<std::string*>(value);
            std::string english, chinese;
            if (source.kind == Kind::Word) {
                // A bare word is tried as "Table.name" or "Enum.name" first. If the column leads
                // to a table, the word has to be a number or a name that NumberOf can resolve;
                // otherwise the word itself is the text.
                text = FindQualified(source.text);
                if (text.empty() && Tables::InfoOf(target.field->note)) {
                    text = std::to_string(NumberOf(target, nullptr, source));
                } else if (text.empty()) {
                    text = source.text;
                }
            } else if (source.kind != Kind::Text) {
                takes("a text");
            } else if (!SplitLanguages(source.text, english, chinese)) {
                // A text in one language is stored as it is, without a row in a text table.
                text = source.text;
            } else if (target.field->name == "English") {
                // In a text table itself, one value fills both language columns of the row. The
                // rows that AddText makes rely on this, as they have just an English column in
                // their source.
                text = english;
                *static_cast<std::string*>(target.table->info->row->Find("Schinese")->In(target.row->record.get())) =
                    chinese;
            } else {
                // Elsewhere a text in two languages becomes a row of a text table, and the column
                // holds its id in digits.
                text = std::to_string(AddText(target, source));
            }
            break;
        }
        case TypeKind::List: {
            const auto& list = static_cast<const engine::ListType&>(type);
            // A single value stands for a list of one, so a column with one item needs no list
            // around it.
            const std::vector<SourceValue> one = {source};
            const auto& items = source.kind == Kind::List ? source.items : one;
            std::size_t at = 0;
            list.Fill(value, items.size(), [&](void* item) {
                Target here = target;
                // The position becomes part of the origin, so the ids of two texts in one list
                // come from different words, such as ".../0" and ".../1".
                here.origin += "/" + std::to_string(at);
                Set(here, list.Item(), item, items[at++]);
            });
            break;
        }
        case TypeKind::Record: {
            const auto& fields = static_cast<const engine::RecordType&>(type).Fields();
            // Fields are given by position and none may be left out: a record with three fields
            // takes a list of exactly three values. They keep the outer column as their target, so
            // its note decides what names in them mean.
            if (source.kind != Kind::List || source.items.size() != fields.size()) {
                throw Error("takes a list of " + std::to_string(fields.size()) + " numbers");
            }
            for (std::size_t i = 0; i < fields.size(); ++i) {
                Set(target, fields[i].type(), fields[i].In(value), source.items[i]);
            }
            break;
        }
        default:
            throw Error("can't be written in a source");
    }
}

// Resolves a value to the number that is stored, adding a row or a text where one is written in
// place. For a word the order matters: a plain number, a member of the column's enum, a qualified
// name, and last a name in the table the column leads to.
std::int64_t TableCompiler::NumberOf(const Target& target, const engine::EnumTable* names, const SourceValue& source) {
    // Worked out from the record as it is now, which is why Apply leaves columns with a "by" note
    // for last.
    const std::string table = TableOf(*target.field, *target.table->info->row, target.row->record.get());
    if (source.kind == Kind::Row) {
        if (table.empty()) throw Error("points to no table, so no row can be written in place");
        return AddRow(target, table, *source.row);
    }
    if (source.kind == Kind::Text && target.field->note == "text") return AddText(target, source);
    if (source.kind != Kind::Word) throw Error("takes a number or a name");
    // A number is taken without looking for its row, so it may refer to a row that doesn't exist;
    // CheckTables reports those.
    if (const auto number = ReadNumber<std::int64_t>(source.text)) return *number;
    if (!names) names = EnumOf(target.field->note);
    if (names) {
        if (const auto* member = names->Find(source.text)) return member->value;
    }
    // Unqualified words give an empty string here, which is no number, and go on to the names of
    // the table.
    if (const auto number = ReadNumber<std::int64_t>(FindQualified(source.text))) return *number;
    if (!table.empty()) {
        const auto& keys = m_Tables.at(table).keys;
        const auto found = keys.find(source.text);
        // An unknown name and a key that isn't a number both fail here, as this column can only
        // hold a number.
        const auto number = ReadNumber<std::int64_t>(found == keys.end() ? std::string_view() : found->second);
        if (number) return *number;
        throw Error("there is no " + table + " named " + source.text);
    }
    throw Error(names ? "there is no " + names->Name() + " " + source.text : "takes a number, not " + source.text);
}

/// The key or number that "TbEnemy.usher" or "RaceType.Robert" stands for; empty for any other word.
std::string TableCompiler::FindQualified(const std::string& word) const {
    // The first dot divides the word. A word such as "1.5" passes through as well: "1" is neither
    // a table nor an enum, so the result is empty and the word keeps its plain meaning.
    const auto dot = word.find('.');
    if (dot == std::string::npos) return "";
    const std::string owner = word.substr(0, dot), name = word.substr(dot + 1);
    if (const auto table = m_Tables.find(owner); table != m_Tables.end()) {
        // Keys go before names, so "TbBuff.12" is the row with the key 12 even if another row is
        // named "12".
        if (table->second.taken.contains(name)) return name;
        const auto found = table->second.keys.find(name);
        // With a known table or enum in front, a wrong name is an error and isn't taken for plain
        // text.
        if (found == table->second.keys.end()) throw Error("there is no " + owner + " named " + name);
        return found->second;
    }
    if (const auto* names = EnumOf(owner)) {
        const auto* member = names->Find(name);
        if (!member) throw Error("there is no " + owner + " " + name);
        return std::to_string(member->value);
    }
    return "";
}

int TableCompiler::AddText(const Target& target, const SourceValue& source) {
    std::string english, chinese;
    // A column of text ids can't hold plain text, so a text in one language has nowhere to go.
    if (!SplitLanguages(source.text, english, chinese)) {
        throw Error("needs both languages, \"English | 中文\", not \"" + source.text + "\"");
    }
    Table& texts = m_Tables.at(TextTableOf(target.table->info->name));
    const int id = MakeId(texts, target.origin);
    // The text rows are filled by hand, so their source is that of the row that brings the text.
    auto text = std::make_unique<SourceRow>();
    text->table = texts.info->name;
    text->file = target.source->file;
    text->line = target.source->line;
    // Both languages stay in one value. Set divides them when Compile comes to fill this row.
    text->columns = {{"English", {Kind::Text, source.text, {}, nullptr}}};
    Place place{text->file, text->line, "text of " + target.row->place.row + ", " + target.field->name};
    // Only queued here, but the id is valid at once. The target's row is a copy, so this may be
    // the table that is being filled.
    texts.rows.push_back({text.get(), nullptr, std::to_string(id), std::move(place)});
    m_Sources.push_back(std::move(text));
    return id;
}

// Queues a row written inside a column's value and returns its id, which the column then holds.
// Its columns are filled later by the loop in Compile, so nothing in it can be read yet.
int TableCompiler::AddRow(const Target& target, const std::string& table, const SourceRow& source) {
    Table& rows = m_Tables.at(table);
    const int id = MakeId(rows, target.origin);
    Place place{source.file, source.line, table + " in " + target.row->place.row + ", " + target.field->name};
    // Noted before the row is added, so the current size is the index it will get. An index stays
    // right when the rows are moved by growth, where a pointer wouldn't.
    m_Nested.push_back({table, rows.rows.size(), target.table->info, target.row->record});
    rows.rows.push_back({&source, nullptr, std::to_string(id), std::move(place)});
    return id;
}

/// What follows from other rows and columns: the name of a row written in place, plain texts beside text ids, the
/// moment of a skill and the kind of creatures' abilities.
void TableCompiler::FillIn() {
    // A nested row is noted when the row around it is filled, so outer rows come before inner
    // ones, and a name passes down through several levels in one go. This has to come before the
    // "=" columns below, which read these ids.
    for (const Nested& row : m_Nested) {
        const Table& table = m_Tables.at(row.table);
        const engine::Field* name = table.info->row->Find("NameId");
        const engine::Field* outer = row.outerInfo->row->Find("NameId");
        if (!name || !outer) continue;
        int& id = *static_cast<int*>(name->In(table.rows[row.index].record.get()));
        if (id == 0) id = *static_cast<const int*>(outer->In(row.outer.get()));
    }
    // Ids of all text tables go into one map, as a text id doesn't say which table it belongs to.
    // The pointers lead into the records, which stay where they are.
    std::unordered_map<std::int64_t, const std::string*> english;
    for (const auto& [name, table] : m_Tables) {
        const engine::Field* text = table.info->row->Find("English");
        if (!text) continue;
        for (const Row& row : table.rows) {
            english[ReadNumber<std::int64_t>(row.key).value_or(0)] =
                static_cast<const std::string*>(text->In(row.record.get()));
        }
    }
    std::unordered_map<int, SkillTriggerType> moments;
    for (const Row& row : m_Tables.at("TbTrigger").rows) {
        const auto& trigger = *static_cast<const Trigger_Config*>(row.record.get());
        moments[trigger.Id] = trigger.TriggerType;
    }
    const auto takeMoment = [&](auto& skill) {
        const auto found = moments.find(skill.TriggerId);
        // A moment written in the skill itself is kept. Only None is replaced, by the TriggerType
        // of the trigger that the skill names.
        if (skill.SkillType == SkillTriggerType::None && found != moments.end()) skill.SkillType = found->second;
    };
    for (const Row& row : m_Tables.at("TbSkill").rows) takeMoment(*static_cast<Skill_Config*>(row.record.get()));
    for (const Row& row : m_Tables.at("TBMonsterSkill").rows) {
        auto& skill = *static_cast<MonsterSkill_Config*>(row.record.get());
        takeMoment(skill);
        // None stands for a kind that wasn't written. It is replaced here for the skills of
        // TBMonsterSkill only; those of TbSkill keep it.
        if (skill.SkillTypeEnums == SkillType::None) skill.SkillTypeEnums = SkillType::SoldierPassiveSkill;
    }
    for (const auto& [name, table] : m_Tables) {
        for (const engine::Field& field : table.info->row->Fields()) {
            // A note such as "=NameId" names the id column whose English text belongs in this one.
            // That column has to exist and hold an int, and this one has to be a text. Text that
            // was written by hand stays.
            if (!field.note.starts_with('=')) continue;
            const engine::Field* id = table.info->row->Find(field.note.substr(1));
            for (const Row& row : table.rows) {
                auto& text = *static_cast<std::string*>(field.In(row.record.get()));
                const auto found = english.find(*static_cast<const int*>(id->In(row.record.get())));
                if (text.empty() && found != english.end()) text = *found->second;
            }
        }
    }
}

// Files -----------------------------------------------------------------------------------------------------------

ByteBuf TableCompiler::Encode(const std::string& table) const {
    const Table& wanted = m_Tables.at(table);
    ByteBuf buf;
    // The number of rows goes first, then the records in the order of the table. Each needs its
    // record by now, so this is for use after Compile.
    buf.WriteSize(static_cast<int>(wanted.rows.size()));
    for (const Row& row : wanted.rows) buf.Write(*wanted.info->row, row.record.get());
    return buf;
}

std::shared_ptr<Tables> TableCompiler::Load() {
    auto tables = std::make_shared<Tables>();
    for (const Tables::Info& info : Tables::All()) {
        try {
            // The tables are made from the same bytes that WriteFiles writes, so checks see what
            // the game would read from them.
            tables->Read(info.name, Encode(info.name));
        } catch (const Error& error) {
            m_Findings.push_back({info.name, 0, error.what()});
            // A table that can't be read is replaced by one of 0 rows, so the others can still be
            // used. The problem is added on each call of Load.
            ByteBuf empty;
            empty.WriteSize(0);
            tables->Read(info.name, std::move(empty));
        }
    }
    return tables;
}

const std::vector<TableCompiler::Place>& TableCompiler::PlacesOf(const std::string& table) const {
    return m_Tables.at(table).places;
}

// Gives back the name unchanged if the table or the name is unknown, so a key passed in place of a
// name comes out as it went in.
std::string TableCompiler::KeyOf(const std::string& table, const std::string& name) const {
    const auto found = m_Tables.find(table);
    if (found == m_Tables.end()) return name;
    const auto key = found->second.keys.find(name);
    return key == found->second.keys.end() ? name : key->second;
}

void TableCompiler::WriteFiles(const std::string& folder) const {
    const std::string datas = Files::Join(folder, "Datas");
    std::string list;
    std::set<std::string> written;
    for (const Tables::Info& info : Tables::All()) {
        const ByteBuf buf = Encode(info.name);
        const std::string_view bytes(reinterpret_cast<const char*>(buf.Bytes.data()), buf.Bytes.size());
        // Kept as a signed number, so it can be negative in the file name and in the list alike.
        const int hash = engine::Crc32(bytes);
        const std::string path = Files::Join(datas, fmt::format("{}.{}.bytes", info.file, hash));
        // The name contains the checksum of the content, so a file that is already there is taken
        // to be the same and isn't written again.
        if (!Files::Exists(path)) Files::WriteWhole(path, bytes);
        written.insert(path);
        list += fmt::format(
            "  <FileVersion name=\"{0}.bytes\" file=\"{0}.bytes\" hashCode=\"{1}\" size=\"{2}\" "
            "nameWithoutExtension=\"{0}\" extension=\".bytes\"/>\n",
            info.file, hash, bytes.size() / 1024);
    }
    for (const std::string& path : Files::List(datas)) {
        // Removes every listed file that this run doesn't name, such as tables under an earlier
        // checksum. Nothing else can be kept in this folder. The paths have to be spelled as Join
        // makes them, or current files would go too.
        if (!written.contains(path)) Files::Delete(path);
    }
    // A checksum of the list, so it follows from the names, checksums and sizes of the tables, and
    // unchanged tables give the same version. The cast makes it print as eight hex digits without
    // a sign.
    const auto version = static_cast<std::uint32_t>(engine::Crc32(list));
    Files::WriteWhole(Files::Join(folder, "ConfigVersion.xml"),
                      fmt::format("<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<Root version=\"{:08x}\">\n{}</Root>\n",
                                  version, list));
}

}  // namespace config
