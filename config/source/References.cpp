#include "config/source/References.h"

#include <unordered_map>

#include "config/Enums.h"
#include "config/Tables.h"

namespace config {

std::string TableOf(const engine::Field& column, const engine::RecordType& type, const void* row) {
    if (Tables::InfoOf(column.note)) return column.note;
    if (!column.note.starts_with("by ")) return "";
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

const engine::EnumTable* EnumOf(const std::string& name) {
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
