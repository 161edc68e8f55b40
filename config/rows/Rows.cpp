/*
 * Turns the numbered columns of config rows into compact lists, leaving out the places that are
 * unused, and makes rows at run time from property records. Skill ids, buff changes and the
 * options of events and dialogues all go through such a filter, so a position in a result isn't
 * the number of the column it came from. Most of these lists are built anew on each call. Those of
 * a buff are stored in the row by PostInit(), which has to run after the columns are filled and
 * before the two getters for them are of use.
 */
#include <array>

#include "config/ComposedRows.h"
#include "config/rows/BuffRows.h"
#include "config/rows/CardRows.h"
#include "config/rows/EnemyRows.h"
#include "config/rows/EventRows.h"
#include "config/rows/HeroRows.h"
#include "config/rows/ItemRows.h"
#include "config/rows/MainlineRows.h"
#include "config/rows/MonsterRows.h"

namespace config {

namespace {

// Keeps order and duplicates: {0, 12, 0, 12} gives {12, 12}, and all zeros give an empty list.
std::vector<int> WithoutZeros(std::initializer_list<int> ids) {
    std::vector<int> used;
    std::copy_if(ids.begin(), ids.end(), std::back_inserter(used), [](int id) { return id != 0; });
    return used;
}

}  // namespace

std::vector<int> CardData_Config::GetSkillIds() const {
    return WithoutZeros({CardSkill1, CardSkill2});
}
std::vector<int> MonsterData_Config::GetSkillIds() const {
    return WithoutZeros({Skill1, Skill2, Skill3, Skill4});
}
std::vector<int> EnemyData_Config::GetSkillIds() const {
    return WithoutZeros({Skill1, Skill2, Skill3, Skill4});
}
std::vector<int> IHeroConfig::GetSkillIds() const {
    return WithoutZeros({Skill1, Skill2});
}
std::vector<int> Potion_Config::GetSkillIds() const {
    return WithoutZeros({Skill1, Skill2});
}
std::vector<int> Remains_Config::GetSkillIds() const {
    return WithoutZeros({Skill1, Skill2});
}

// Pairs each skill with the mutation column of the same number before the gaps close, which the
// plain id list can't tell afterwards. With Skill1 = 0 and Skill2 = 7 the first pair is 7 with
// MutationType2.
std::vector<std::pair<int, MutationType>> MonsterData_Config::GetSkillIdAndMutationTypes() const {
    std::vector<std::pair<int, config::MutationType>> skills;
    for (const auto& [id, mutation] : {std::pair(Skill1, MutationType1), std::pair(Skill2, MutationType2),
                                       std::pair(Skill3, MutationType3), std::pair(Skill4, MutationType4)}) {
        // The id alone decides; a mutation beside skill 0 is dropped. The cast doesn't check that
        // the number is a member of the enum.
        if (id) skills.emplace_back(id, static_cast<config::MutationType>(mutation));
    }
    return skills;
}

// Rows made while the game runs -------------------------------------------------------------------------------------

CardData_Config CardData_Config::SpawnComposeData(std::shared_ptr<CardDataProperty> property) {
    // The columns are read through the pointer before it is moved into the row below, so this has
    // to come first. The property must not be null.
    auto row = ComposeRow<CardData_Config>(*property);
    row.IsCompose = true;
    row.CardSerData = std::move(property);
    return row;
}

MonsterData_Config MonsterData_Config::SpawnComposeData(std::shared_ptr<MonsterDataProperty> property) {
    auto row = ComposeRow<MonsterData_Config>(*property);
    row.IsCompose = true;
    row.MonsterSerData = std::move(property);
    return row;
}

EnemyData_Config EnemyData_Config::SpawnPvpData(std::shared_ptr<EnemyPvpDataProperty> property) {
    auto row = ComposeRow<EnemyData_Config>(*property);
    row.IsPvp = true;
    row.EnemyPvpPvpData = std::move(property);
    return row;
}

// Buffs and effects -------------------------------------------------------------------------------------------------

void BuffData_Config::PostInit() {
    // Only the attribute decides whether a change is used; amount and ratio beside None are
    // ignored. The entries are copies, so a column changed later doesn't reach them.
    const auto list = [](std::initializer_list<AttributesAndMulti> changes) {
        std::vector<AttributesAndMulti> used;
        std::copy_if(changes.begin(), changes.end(), std::back_inserter(used),
                     [](const AttributesAndMulti& change) { return change.Attributes != Attributes::None; });
        return used;
    };
    // Assigning replaces the old lists, so a second run doesn't double them.
    _fixedAttributesAndMultis = list({{FixedAttributeChange, FixedChange, ChangeRatioType, ChangeRatio}});
    _floatAttributesAndMultis = list({{Attribute1, AttributeAmount1, Amount1RatioType, Amount1Ratio},
                                      {Attribute2, AttributeAmount2, Amount2RatioType, Amount2Ratio},
                                      {Attribute3, AttributeAmount3, Amount3RatioType, Amount3Ratio}});
}

// Reads the columns themselves, so it doesn't depend on PostInit(). A kind used twice is listed
// twice, the fixed change's first.
std::vector<RatioType> BuffData_Config::GetEffectRatioTypes() const {
    std::vector<RatioType> kinds;
    for (const RatioType kind : {ChangeRatioType, Amount1RatioType, Amount2RatioType, Amount3RatioType}) {
        if (kind != RatioType::None) kinds.push_back(kind);
    }
    return kinds;
}

// Any number but 1 gives the second target.
TargetSpec BuffData_Config::Target(int number) const {
    if (number == 1) return {TargetType1, TargetRange1, TargetAmount1, TargetSelect1, Target1Race};
    return {TargetType2, TargetRange2, TargetAmount2, TargetSelect2, Target2Race};
}

// These rows have no race columns, so Race keeps its default, None.
TargetSpec Effects_Config::Target(int number) const {
    if (number == 1) return {TargetType1, TargetRange1, TargetAmount1, TargetSelect1};
    return {TargetType2, TargetRange2, TargetAmount2, TargetSelect2};
}

// Events, dialogues, nodes ------------------------------------------------------------------------------------------

std::vector<EventSelectionData> EventData_Config::GetSelectionDatas() const {
    std::vector<EventSelectionData> options;
// The values are matched to the fields of EventSelectionData by position, and many are plain ints,
// so a swapped pair would still compile. EventType is the page's and the same for all options; the
// last 0 is BuffId, which events don't have.
#define OPTION(n)                                                                                                 \
    if (SelectionText##n##Id) {                                                                                   \
        options.push_back({SelectionText##n##Id, SelectionText##n, JumpTo##n, Weight##n, CostType##n, EventType,  \
                           CostAmount##n, ItemGet##n, LootPool##n, LootCount##n, SelectCount##n, UpgradeSkill##n, \
                           TextId##n, 0});                                                                        \
    }
    // With labels only on options 1 and 3, the list has two entries and option 3 is at index 1.
    OPTION(1)
    OPTION(2)
    OPTION(3)
    OPTION(4)
#undef OPTION
    return options;
}

std::vector<EventSelectionData> DialogData_Config::GetSelectionDatas() const {
    std::vector<EventSelectionData> options;
// Unlike in events, a label text without an id is enough to offer the option. The zeros stand for
// Weight, LootCount, SelectCount and UpgradeSkill, for which dialogues have no columns.
#define OPTION(n)                                                                                        \
    if (SelectionText##n##Id || !SelectionText##n.empty()) {                                             \
        options.push_back({SelectionText##n##Id, SelectionText##n, JumpTo##n, 0, CostType##n, EventType, \
                           CostAmount##n, ItemGet##n, LootPool##n, 0, 0, 0, TextId##n, Buff##n});        \
    }
    OPTION(1)
    OPTION(2)
    OPTION(3)
    OPTION(4)
#undef OPTION
    return options;
}

// Looks at the MainlineType column alone; TypeName has no say.
bool Mainline_Config::IsBattleMainline() const {
    using enum config::MainlineType;
    return MainlineType == Boss || MainlineType == JYMonster || MainlineType == Monster;
}

}  // namespace config
