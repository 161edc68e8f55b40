#include "game/duel/sides/Sides.h"

#include "game/Game.h"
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
    return Cards().GetCurrentCardPointByCamp(CampType());
}

engine::Task<> Player::CheckShuffleAnim() const {
    const auto show = [] { return CustomGameEntry::Get<CardTable>().ShuffleAnim(); };
    return Cards().GetPokerPileInfo(CampType())->DiscardToDraw(show);
}

int Player::InitPoint() const {
    const auto* hero = Hero().HeroDataConfig;
    return hero ? hero->InitPoint : PokerManager::DefaultMaxPoint;
}

int Enemy::GetRealCardPoint() const {
    return Cards().GetCurrentCardPointByCamp(CampType());
}

int Enemy::InitPoint() const {
    const auto* enemy = Way().EnemyConfig();
    return enemy ? enemy->InitPoint : PokerManager::DefaultMaxPoint;
}

}  // namespace game
