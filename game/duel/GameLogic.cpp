#include "game/duel/GameLogic.h"

namespace game {

void GameLogic::Init() {
    GameInningData.Clear();
    CurrentGameProcessType = game::CurrentGameProcessType::None;
    player = std::make_unique<Player>();
    enemy = std::make_unique<Enemy>();
}

void GameLogic::GameEnd() {
    player = nullptr;
    enemy = nullptr;
}

LogicEntityBase* GameLogic::GetEntityBase(CampType campType) const {
    if (campType == CampType::Enemy) return enemy.get();
    return player.get();
}

void GameLogic::CycleStart() {
    if (!CheckValid()) return;
    player->CycleStart();
    enemy->CycleStart();
}

}  // namespace game
