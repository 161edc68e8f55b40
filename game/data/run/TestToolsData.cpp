/*
 * Answers what a developer has wished for in TestToolsComponent, so that other code can put it in
 * place of saved or usual values. The getters look the component up on each call and mostly ask a
 * gate before they read a value. Without a wish the answer is 0, an empty list or an empty
 * optional, and callers go on with their own data. Lists of ids and cards also need the switch
 * UseLocalData; plain numbers don't.
 */
#include "game/data/run/TestToolsData.h"

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "engine/core/Application.h"
#include "game/Game.h"
#include "game/util/Collections.h"
#include "runtime/entry/TestToolsComponent.h"

namespace game {

using runtime::TestToolsComponent;

namespace {

/// Null where there is nobody to wish.
const TestToolsComponent* Wishes() {
    return engine::Find<TestToolsComponent>();
}

/// Those that also need the main switch.
const TestToolsComponent* LocalWishes() {
    const auto* wishes = Wishes();
    return wishes && wishes->UseLocalData ? wishes : nullptr;
}

/// Each id once, without empty places.
template <class List>
std::vector<int> Chosen(const List& ids) {
    // Merging with an empty list serves only to drop repeats: 0, 4, 4, 7 leaves 4 and 7.
    std::vector<int> chosen = Util::MergedAndDistinctList<int>({ids.begin(), ids.end()}, {});
    std::erase(chosen, 0);
    return chosen;
}

using Gate = bool (TestToolsComponent::*)() const;

int NumberOf(Gate gate, int TestToolsComponent::*wish) {
    const auto* wishes = Wishes();
    // The caller can't tell a wish for 0 from no wish.
    return wishes && (wishes->*gate)() ? wishes->*wish : 0;
}

std::vector<int> IdsOf(Gate gate, std::vector<int> TestToolsComponent::*wish) {
    const auto* wishes = LocalWishes();
    // A list with nothing but zeros comes out empty and so counts as no wish.
    return wishes && (wishes->*gate)() ? Chosen(wishes->*wish) : std::vector<int>();
}

}  // namespace

config::MainlineType TestToolsData::GetMainlineType() {
    const auto* wishes = LocalWishes();
    return wishes && wishes->CanUseMainLineId() ? wishes->MainLineType : config::MainlineType::None;
}

int TestToolsData::GetMainLineTypeId() {
    const auto* wishes = Wishes();
    // This needs the gate but not the main switch, unlike GetMainlineType.
    return wishes && wishes->CanUseMainLineId() ? wishes->MainLineTypeId : 0;
}

std::vector<const config::CardData_Config*> TestToolsData::GetTestToolsCardByCamp(CampType campType) {
    using Tools = TestToolsComponent;
    const auto* wishes = LocalWishes();
    // Camps other than these two have no wishes for cards.
    if (!wishes || (campType != CampType::Player && campType != CampType::Enemy)) return {};
    const bool isPlayer = campType == CampType::Player;
    const auto& cards = *Tables().TbCard;
    // The chosen kind decides alone: if its gate is shut, the result is empty and the other kind
    // of list isn't tried.
    if (wishes->testToolsAddCardType == runtime::TestToolsAddCardType::CardId) {
        const Gate gate = isPlayer ? &Tools::CanUsePlayerCardIdList : &Tools::CanUseEnemyCardIdList;
        if (!(wishes->*gate)()) return {};
        return cards.GetCardDataConfigByCardIds(isPlayer ? wishes->playerCardIdList : wishes->enemyCardIdList);
    }
    const Gate gate = isPlayer ? &Tools::CanUsePlayerCardSetList : &Tools::CanUseEnemyCardSetList;
    if (!(wishes->*gate)()) return {};
    return cards.GetCardDataConfigByCardSetList(isPlayer ? wishes->playerCardSetList : wishes->enemyCardSetList);
}

std::vector<int> TestToolsData::GetEnemySkillListIds() {
    return IdsOf(&TestToolsComponent::CanUseEnemySkillIds, &TestToolsComponent::EnemySkillIds);
}

std::optional<std::vector<int>> TestToolsData::GetPlayerPotionConfigList() {
    const auto* wishes = LocalWishes();
    if (!wishes || !wishes->CanUsePlayerPotionIds()) return {};
    // Zeros and repeats stay, unlike in Chosen, because the position is the slot: 5, 0, 5 fills
    // slots 0 and 2. The optional keeps an empty wish, a hero without potions, apart from no wish.
    return std::vector<int>(wishes->PlayerPotionIds.begin(), wishes->PlayerPotionIds.end());
}

std::vector<int> TestToolsData::GetRemainsDicByCamp(CampType campType) {
    if (campType == CampType::Player)
        return IdsOf(&TestToolsComponent::CanUsePlayerRemainsIdList, &TestToolsComponent::playerRemainsIdList);
    if (campType == CampType::Enemy)
        return IdsOf(&TestToolsComponent::CanUseEnemyRemainsIdList, &TestToolsComponent::enemyRemainsIdList);
    return {};
}

std::vector<int> TestToolsData::GetPlayerBossListIds() {
    return IdsOf(&TestToolsComponent::CanUsePlayerBossSkill, &TestToolsComponent::playerBossSkillId);
}

int TestToolsData::GetPlayerCoin() {
    return NumberOf(&TestToolsComponent::CanUsePlayerInitGold, &TestToolsComponent::PlayerInitCoin);
}
int TestToolsData::GetPlayerDiamond() {
    return NumberOf(&TestToolsComponent::CanUsePlayerInitDiamond, &TestToolsComponent::PlayerInitDiamond);
}
int TestToolsData::GetPlayerMaxHp() {
    return NumberOf(&TestToolsComponent::CanUsePlayerInitHpMax, &TestToolsComponent::PlayerInitHpMax);
}
int TestToolsData::GetPlayerInitFuel() {
    return NumberOf(&TestToolsComponent::CanUsePlayerInitFuel, &TestToolsComponent::PlayerInitFuel);
}
int TestToolsData::GetEnemyMaxHp() {
    return NumberOf(&TestToolsComponent::CanUseEnemyInitHpMax, &TestToolsComponent::EnemyInitHpMax);
}
int TestToolsData::GetEnemyInitCoin() {
    return NumberOf(&TestToolsComponent::CanUseEnemyInitCoin, &TestToolsComponent::EnemyInitCoin);
}

std::optional<float> TestToolsData::GetRatio(config::RatioType ratioType, CampType campType) {
    const auto* wishes = Wishes();
    // The cast carries the number over as it is, so both enumerations must number the sides alike.
    const auto side = static_cast<runtime::TestToolsCampType>(campType);
    float ratio = 1;
    // The call fills ratio through a reference, and its result tells whether there is a wish; a
    // wished ratio of 0 therefore still counts.
    if (!wishes || !wishes->GetRatioTypeValueByType(ratioType, side, ratio)) return {};
    return ratio;
}

int TestToolsData::GetPlayerEventId() {
    const auto* wishes = Wishes();
    return wishes ? wishes->GetPlayerEventId() : 0;
}

bool TestToolsData::CanUseShuffle() {
    const auto* wishes = Wishes();
    // Here the answer without the component is yes, so shuffling goes on as usual unless a
    // developer turns it off.
    return !wishes || wishes->CanUseShuffle();
}

}  // namespace game
