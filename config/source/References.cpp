/*
 * Works out which rows a row points to, and finds rows and enums by their names, led by the notes
 * on the columns instead of code for each table. ReferencesOf asks TableOf which table a column
 * leads to and pairs it with the keys in the value; RowIndex then tells whether there is a row
 * under such a key. The index holds pointers into the tables it was built from, so those have to
 * outlive it.
 */
#include "config/source/References.h"

#include <unordered_map>

#include "config/Enums.h"
#include "config/source/TablePrinter.h"

namespace config {

std::string TableOf(const engine::Field& column, const engine::RecordType& type, const void* row) {
    if (Tables::InfoOf(column.note)) return column.note;
    if (!column.note.starts_with("by ")) return "";
    // The column named after "by " has to exist in the record, hold an integer and be filled
    // before the call. With "by ItemType" and a Potion in the row, the result is "TBPotion".
    const engine::Field* kind = type.Find(column.note.substr(3));
    const auto value = static_cast<const engine::IntType&>(kind->type()).Get(kind->In(row));
    if (kind->name == "ItemType") {
        switch (static_cast<ItemType>(value)) {
            case ItemType::Potion:
                return "TBPotion";
            case ItemType::Remains:
                return "TbRemains";
            case ItemType::Card:
                return "TbCard";
            case ItemType::Skill:
                return "TbSkill";
            case ItemType::None:
                return "";
        }
    }
    // A deciding column of any other name is read as a MainlineType. Kinds can share a table: both
    // a Boss and a Tutor lead to TbEnemy.
    switch (static_cast<MainlineType>(value)) {
        case MainlineType::Boss:
        case MainlineType::JYMonster:
        case MainlineType::Monster:
        case MainlineType::Tutor:
            return "TbEnemy";
        case MainlineType::Event:
            return "TBEvent";
        case MainlineType::Shop:
        case MainlineType::WorkShop:
            return "TBShop";
        case MainlineType::None:
            break;
    }
    return "";
}

std::vector<Reference> ReferencesOf(const engine::RecordType& type, const void* row) {
    using Kind = engine::Type::Kind;
    std::vector<Reference> all;
    for (const engine::Field& column : type.Fields()) {
        // RowIndex keeps the texts of all text tables together under "text", so that note is
        // passed on as it stands.
        const std::string table = column.note == "text" ? column.note : TableOf(column, type, row);
        if (table.empty()) continue;
        bool isInList = false;  // where a 0 isn't "none", but a row that nobody finds
        // A std::function, because it calls itself for the items of a list. Values other than
        // lists, texts and integers are passed over.
        const std::function<void(const engine::Type&, const void*)> add = [&](const auto& kind, const void* value) {
            if (kind.kind == Kind::List) {
                const auto& list = static_cast<const engine::ListType&>(kind);
                isInList = true;
                list.Each(value, [&](const void* item) { add(list.Item(), item); });
            } else if (kind.kind == Kind::Text) {  // as cards name their creatures
                all.push_back({column.name, table, *static_cast<const std::string*>(value)});
            } else if (kind.kind == Kind::Int) {
                const std::int64_t id = static_cast<const engine::IntType&>(kind).Get(value);
                // A 0 alone in a column gives no reference, while a list of 0 and 5 gives the keys
                // "0" and "5".
                if (id != 0 || isInList) all.push_back({column.name, table, std::to_string(id)});
            }
        };
        add(column.type(), column.In(row));
    }
    return all;
}

RowIndex::RowIndex(const Tables& tables) {
    for (const Tables::Info& info : Tables::All()) {
        const TableBase& table = *tables.Find(info.name);
        const bool isText = info.row->Find("English");
        for (std::size_t i = 0; i < table.Count(); ++i) {
            const std::string key = KeyOf(info, table.RowAt(i));
            // emplace keeps the first row under a key. If two text tables share an id, "text"
            // leads to the row of the table that comes first in Tables::All(), and CheckText
            // relies on that to notice the other.
            m_Rows[info.name].emplace(key, table.RowAt(i));
            if (isText) m_Rows["text"].emplace(key, table.RowAt(i));
        }
    }
}

const void* RowIndex::Find(const std::string& table, const std::string& key) const {
    // Tables get their entry with their first row, so an empty table and an unknown one both end
    // here.
    const auto rows = m_Rows.find(table);
    if (rows == m_Rows.end()) return nullptr;
    const auto row = rows->second.find(key);
    return row == rows->second.end() ? nullptr : row->second;
}

const engine::EnumTable* EnumOf(const std::string& name) {
    // Built on the first call and kept. The values in the list only choose the NamesOf of their
    // type; the key is the name that the enum table itself carries.
    static const auto all = [] {
        std::unordered_map<std::string, const engine::EnumTable*> enums;
        for (const engine::EnumTable* names :
             {&NamesOf(ChangeType()),       &NamesOf(StackType()),        &NamesOf(DurationType()),
              &NamesOf(TargetType()),       &NamesOf(TargetRangeType()),  &NamesOf(TargetSelectType()),
              &NamesOf(RaceType()),         &NamesOf(RatioType()),        &NamesOf(EffectType()),
              &NamesOf(Attributes()),       &NamesOf(SkillType()),        &NamesOf(SkillTriggerType()),
              &NamesOf(MutationType()),     &NamesOf(SoldierAnimation()), &NamesOf(ResourceType()),
              &NamesOf(ItemType()),         &NamesOf(BodyType()),         &NamesOf(MainlineType()),
              &NamesOf(MainlineTypeName()), &NamesOf(EventType()),        &NamesOf(AchievementCondition())}) {
            enums[names->Name()] = names;
        }
        return enums;
    }();
    const auto found = all.find(name);
    return found == all.end() ? nullptr : found->second;
}

}  // namespace config
