#include "game/duel/GameLogic.h"

#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

void GameLogic::Init() {
    GameEnd();
    m_Scope = engine::Scope();
    PokerTimeScale = 1;
    GameInningData.Clear();
    CurrentGameProcessType = game::CurrentGameProcessType::None;
    player = std::make_unique<Player>();
    enemy = std::make_unique<Enemy>();
}

void GameLogic::GameEnd() {
    player = nullptr;
    enemy = nullptr;
    runtime::CustomGameEntry::Get<CardTable>().Clear();
    m_Scope.End();
    m_PartsOfTasks.clear();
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
