#include "game/Game.h"

#include "config/ConfigComponent.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using runtime::CustomGameEntry;

const config::Tables& Tables() {
    return *runtime::GameEntry::Config().Tables;
}
DataContainer& Run() {
    return CustomGameEntry::Get<DataContainer>();
}
BattleRoleData& Hero() {
    return *Run().BattleRoleData;
}
MainLineData& Way() {
    return *Run().MainLineData;
}
SceneManager& Scenes() {
    return CustomGameEntry::Get<SceneManager>();
}
GameLogic& Duel() {
    return CustomGameEntry::Get<GameLogic>();
}
CardTable& Table() {
    return CustomGameEntry::Get<CardTable>();
}
PokerManager& Cards() {
    return CustomGameEntry::Get<PokerManager>();
}
PlayerEntityManager& Heroes() {
    return CustomGameEntry::Get<PlayerEntityManager>();
}

}  // namespace game
