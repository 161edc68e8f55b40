#include "game/duel/sides/Sides.h"

#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using runtime::CustomGameEntry;

bool Player::UsePalmingTimes() {
    if (CurrentPalmingTimes() < 1) return false;
    SetCurrentPalmingTimes(CurrentPalmingTimes() - 1);
    return true;
}

int Player::GetRealCardPoint() const {
    return CustomGameEntry::Get<PokerManager>().GetCurrentCardPointByCamp(CampType());
}

engine::Task<> Player::CheckShuffleAnim() const {
    const auto show = [] { return CustomGameEntry::Get<CardTable>().ShuffleAnim(); };
    return CustomGameEntry::Get<PokerManager>().GetPokerPileInfo(CampType())->DiscardToDraw(show);
}

int Player::InitPoint() const {
    const auto* hero = CustomGameEntry::Get<DataContainer>().BattleRoleData->HeroDataConfig;
    return hero ? hero->InitPoint : PokerManager::DefaultMaxPoint;
}

int Enemy::GetRealCardPoint() const {
    return CustomGameEntry::Get<PokerManager>().GetCurrentCardPointByCamp(CampType());
}

int Enemy::InitPoint() const {
    const auto* enemy = CustomGameEntry::Get<DataContainer>().MainLineData->EnemyConfig();
    return enemy ? enemy->InitPoint : PokerManager::DefaultMaxPoint;
}

}  // namespace game
