#include "support/DuelScene.h"

#include "game/battle/effects/EffectManager.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "runtime/entry/GameEntry.h"
#include "support/LoadedGame.h"

namespace tests {

using namespace game;
using engine::Application;
using engine::Task;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

std::vector<ISceneManager*> SceneManagers() {
    return {&CustomGameEntry::Get<EffectManager>(),  &CustomGameEntry::Get<GameTaskManager>(),
            &CustomGameEntry::Get<TriggerManager>(), &CustomGameEntry::Get<SkillManager>(),
            &CustomGameEntry::Get<BuffManager>(),    &CustomGameEntry::Get<SoldierManager>(),
            &CustomGameEntry::Get<PlayerEntityManager>()};
}

}  // namespace

DuelScene::DuelScene(int heroId, int enemyId) {
    LoadGame();
    Run().BattleRoleData->InitMainLineRole(heroId);
    Run().MainLineData->EnemyId = enemyId;
}

DuelScene::~DuelScene() {
    for (ISceneManager* manager : SceneManagers()) manager->OnLeaveScene();
}

void DuelScene::Begin() {
    for (ISceneManager* manager : SceneManagers()) manager->OnEnterScene();
    Duel().Init();
    Cards().EnterBattleInitPlayerPokerPile();
    Cards().InitEnemyPokerPile();
    auto& heroes = CustomGameEntry::Get<PlayerEntityManager>();
    Await(heroes.SpawnPlayerEntity());
    Await(heroes.SpawnEnemyEntity());
}

CharacterPlayer& DuelScene::Hero() const {
    return *CustomGameEntry::Get<PlayerEntityManager>().CharacterEntityLogic();
}

CharacterEnemy& DuelScene::Enemy() const {
    return *CustomGameEntry::Get<PlayerEntityManager>().CharacterEnemyEntityLogic();
}

Pokers DuelScene::Deal(CampType side, const std::vector<int>& cardIds) {
    const Pokers cards = PokerPile::CreateNewPokersNotAdd(cardIds, false, side);
    Cards().GetPokerPileInfo(side)->HandPile->AddPokers(cards);
    for (const auto& card : cards) Await(CustomGameEntry::Get<SoldierManager>().SpawnEntity(card, {}));
    return cards;
}

void DuelScene::Raise(config::SkillTriggerType moment, ObserverRef about, engine::Value userData) {
    Await(TriggerManager::FireAndWait(moment, about, std::move(userData)));
}

void DuelScene::Await(const Task<>& task) {
    Application::The().FrameUntil([&] { return task.Done(); }, 60 * 600);
    const Task<> rest = CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
    Application::The().FrameUntil([&] { return rest.Done(); }, 60 * 600);
}

void DuelScene::Send(boot::EventId event) const {
    GameEntry::Messenger().SendEvent(event);
}

}  // namespace tests
