#include "support/DuelScene.h"

#include "config/ConfigComponent.h"
#include "config/source/TableCompiler.h"
#include "engine/ui/Layouts.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/CombatStatisticsManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "online/LoginManager.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/LoadedGame.h"

namespace tests {

using namespace game;
using engine::Application;
using engine::Task;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

std::vector<ISceneManager*> SceneManagers() {
    return {&CustomGameEntry::Get<EffectManager>(),
            &CustomGameEntry::Get<GameTaskManager>(),
            &CustomGameEntry::Get<TriggerManager>(),
            &CustomGameEntry::Get<SkillManager>(),
            &CustomGameEntry::Get<BuffManager>(),
            &CustomGameEntry::Get<SoldierManager>(),
            &Heroes(),
            &CustomGameEntry::Get<GameBattleLogic>(),
            &CustomGameEntry::Get<CombatStatisticsManager>()};
}

}  // namespace

DuelScene::DuelScene(std::string_view moreRows) {
    LoadGame();
    config::TableCompiler compiler;
    compiler.ReadFolder(BRIMTAL_TABLES);
    compiler.Read("test", moreRows);
    compiler.Compile();
    GameEntry::Config().Tables = compiler.Load();
    for (const config::Finding& finding : compiler.Problems()) throw engine::Error(finding.Line());
    GameEntry::Config().LocalizationParseData();
    SetOut(DefaultHero, DefaultEnemy);
}

DuelScene::DuelScene(int heroId, int enemyId) {
    LoadGame();
    SetOut(heroId, enemyId);
}

void DuelScene::SetOut(int heroId, int enemyId) {
    m_Place = &engine::Get<engine::Layouts>().Make("BattleScene", nullptr);
    runtime::GameConfig::SettingData::Data().IsTutorIsFinished = true;
    CustomGameEntry::Get<online::LoginManager>();  // knows the player's id, which is in keys
    game::Hero().InitMainLineRole(heroId);
    m_Stop.MainlineType = config::MainlineType::Monster;
    m_Stop.TypeId = enemyId;
    game::Way().SelectedMainlineConfig = &m_Stop;
}

void DuelScene::SetOut(int heroId, const config::Mainline_Config& stop) {
    Leave();
    game::Run().ResetGameData(false);
    game::Hero().InitMainLineRole(heroId);
    m_Stop = stop;
    game::Way().SelectedMainlineConfig = &m_Stop;
}

void DuelScene::Leave() {
    Duel().GameEnd();
    for (ISceneManager* manager : SceneManagers()) manager->OnLeaveScene();
    GameEntry::Entity().HideAllLoadedEntities();
}

DuelScene::~DuelScene() {
    for (ISceneManager* manager : SceneManagers()) manager->OnLeaveScene();
}

void DuelScene::EnterScene() {
    for (ISceneManager* manager : SceneManagers()) manager->OnEnterScene();
}

void DuelScene::Begin() {
    EnterScene();
    Duel().Init();
    Cards().EnterBattleInitPlayerPokerPile();
    Cards().InitEnemyPokerPile();
    Await(Heroes().GenerateCharacters());
}

CharacterPlayer& DuelScene::Hero() const {
    return *Heroes().CharacterEntityLogic();
}

CharacterEnemy& DuelScene::Enemy() const {
    return *Heroes().CharacterEnemyEntityLogic();
}

Pokers DuelScene::Stack(PokerPile& pile, const std::vector<int>& cardIds) {
    const bool isEnemys = engine::NameOf(pile.GetName()).starts_with("Enemy");
    const Pokers cards =
        PokerPile::CreateNewPokersNotAdd(cardIds, false, isEnemys ? CampType::Enemy : CampType::Player);
    pile.InitPokers(cards);
    return cards;
}

Pokers DuelScene::Deal(CampType side, const std::vector<int>& cardIds) {
    const Pokers cards = PokerPile::CreateNewPokersNotAdd(cardIds, false, side);
    Cards().GetPokerPileInfo(side)->HandPile->AddPokers(cards);
    CardItemDatas items;
    for (const auto& card : cards) items.push_back({card});
    Await(side == CampType::Player ? Table().PlayerHand.Spawn(items) : Table().EnemyHand.Spawn(items));
    return cards;
}

void DuelScene::Raise(config::SkillTriggerType moment, ObserverRef about, engine::Value userData) {
    Await(TriggerManager::FireAndWait(moment, about, std::move(userData)));
}

void DuelScene::Await(const Task<bool>& phase) {
    Application::The().FrameUntil([&] { return phase.Done(); }, 60 * 600);
    Await(Task<>(CustomGameEntry::Get<GameTaskManager>().WaitTaskDone()));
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
