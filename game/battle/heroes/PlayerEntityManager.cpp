#include "game/battle/heroes/PlayerEntityManager.h"

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/HeroTables.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "game/Game.h"
#include "game/battle/behaviours/CommonApperanceBehaviour.h"
#include "game/battle/behaviours/MoveToPointBehaviour.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/CameraComponent.h"
#include "runtime/scene/EntityComponentExtension.h"
#include "runtime/sound/LastingSound.h"
#include "runtime/time/AwaitableExtensions.h"

namespace game {

using boot::Logger;
using engine::Delay;
using engine::Task;
using engine::Vector3;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

namespace groups = runtime::BusinessConstants::EntityGroupName;

constexpr int Steps = 30007;  // sound

Vector3 PointOf(PointType point, float aside = 0) {
    Vector3 place = Scenes().GetBattlePointPosition(point);
    place.x += aside;
    return place;
}

/// Shows somebody and waits until he has his figure. Whoever can't be shown is missing from then on.
template <class T>
Task<> Spawn(std::shared_ptr<CharacterData> data, Vector3 place, const char* group, engine::Shown<T>& slot) {
    data->Position = place;
    try {
        const auto entity = co_await runtime::AwaitableExtensions::ShowEntityAsync(
            GameEntry::Entity(), engine::EntityLogicType::Of<T>(), group, 1, data);
        if (entity) slot = entity->Owner().template Get<T>();
    } catch (const engine::Cancelled&) {
        throw;
    } catch (const std::exception& why) {
        Logger::Error(fmt::format("PlayerManager OnShowEntityFailure EntityId:{} EntityLogicType:{} ErrorMessage:{}",
                                  data->Id(), engine::SimpleNameOf(typeid(T)), why.what()));
    }
    const engine::Shown<T> who = slot;
    if (!who) co_return;
    const auto hasCome = [who] { return !who || who->LoadComplete(); };
    co_await engine::Until(hasCome);
    if (!who) co_return;
    auto event = engine::ReferencePool::Acquire<PlayerLoadCompleteEventArgs>();
    event->CampType = data->CampType;
    event->EntityLogic = who.Get();
    GameEntry::Event().Fire(nullptr, std::move(event));
}

/// He runs, and is heard.
Task<> Run(Character* who, Vector3 to, float seconds) {
    auto* legs = who ? who->Find<MoveToPointBehaviour>() : nullptr;
    if (!legs) co_return;
    const runtime::LastingSound steps(Steps);
    co_await legs->MoveToWithAnimation(to, seconds, false);
}

int NewId() {
    return runtime::EntityComponentExtension::GenEntityId();
}

}  // namespace

Character* PlayerEntityManager::GetPlayerRole(CampType campType) const {
    switch (campType) {
        case CampType::Player:
            return CharacterEntityLogic();
        case CampType::Enemy:
            return CharacterEnemyEntityLogic();
        case CampType::Npc:
            return CharacterNpcEntityLogic();
        default:
            return nullptr;
    }
}

int PlayerEntityManager::GetRoleCurHpByCampType(CampType campType) const {
    const Character* hero = GetPlayerRole(campType);
    return hero && hero->Data() ? hero->Data()->CurHp() : 0;
}

int PlayerEntityManager::GetRoleGoldByCampType(CampType campType) const {
    if (campType == CampType::Player) return Hero().Gold;
    const CharacterEnemy* enemy = campType == CampType::Enemy ? CharacterEnemyEntityLogic() : nullptr;
    return enemy ? enemy->Gold : 0;
}

bool PlayerEntityManager::CheckPhantom(CampType campType) const {
    const Character* hero = GetPlayerRole(campType);
    return hero && hero->PhantomFigure();
}

// They come

Task<> PlayerEntityManager::SpawnPlayerEntity() {
    const auto& run = Hero();
    if (!run.HeroDataConfig) co_return;
    auto data = std::make_shared<CharacterPlayerData>(NewId(), *run.HeroDataConfig, run.MaxHp, run.CurrentCurHp());
    co_await Spawn(std::move(data), PointOf(PointType::CharacterPoint_Player, -3), groups::Player, m_Player);
}

Task<> PlayerEntityManager::SpawnEnemyEntity() {
    const auto* enemy = Way().EnemyConfig();
    if (!enemy) co_return;
    auto data = std::make_shared<CharacterEnemyData>(NewId(), *enemy);
    co_await Spawn(std::move(data), PointOf(PointType::CharacterPoint_Enemy, 4), groups::Enemy, m_Enemy);
}

Task<> PlayerEntityManager::GenerateCharacters() {
    if (!m_SceneLoaded) {
        Logger::Error("PlayerManager SpawnEntity _sceneLoaded is false");
        co_return;
    }
    if (Scenes().InnerPvp()) {
        co_await ComeInAfterTheWay();
    } else {
        co_await BothComeIn();
    }
}

Task<> PlayerEntityManager::BothComeIn() {
    const Task<> player = SpawnPlayerEntity(), enemy = SpawnEnemyEntity();
    co_await player;
    co_await enemy;
    if (!m_Player || !m_Enemy) co_return;
    const Task<> comes = Run(m_Player.Get(), PointOf(PointType::CharacterPoint_Player), 0.7f);
    co_await Run(m_Enemy.Get(), PointOf(PointType::CharacterPoint_Enemy), 0.7f);
    co_await comes;
}

/// The road goes by while he runs on the spot; then the other one comes.
Task<> PlayerEntityManager::ComeInAfterTheWay() {
    constexpr float seconds = 1.5f;  // of each of the three parts of the way
    co_await SpawnPlayerEntity();
    const auto& cards = Run().PvpEnemyData->EnemyComposePokerDataList();
    const engine::Value list = std::make_shared<engine::Boxed<std::vector<ComposePokerSerData>>>(cards);
    Detach(CustomGameEntry::Get<CustomUIManager>().GenerateComposeUnitPic(list));
    const Vector3 home = PointOf(PointType::CharacterPoint_Player);
    const engine::Shown<CharacterPlayer> hero = m_Player;
    if (hero) {
        const runtime::LastingSound steps(Steps);
        Detach(hero->Find<SoldierAnimationBehaviour>()->PlayAnimation("1_Run", 2 * seconds, true, 1));
        if (auto* place = Scenes().BattleScene()) place->MoveBgAnim(3 * seconds);
        co_await hero->Find<MoveToPointBehaviour>()->MoveTo(home + Vector3{7, 0, 0}, seconds);
        if (hero) hero->Find<SoldierAnimationBehaviour>()->SetAnimationSpeed(0.7f);
        co_await Delay(static_cast<int>(seconds * 1000));
        if (hero) co_await hero->Find<MoveToPointBehaviour>()->MoveTo(home, seconds);
    }
    co_await SpawnEnemyEntity();
    co_await Run(m_Enemy.Get(), PointOf(PointType::CharacterPoint_Enemy), 0.7f);
}

// The hero goes on

Task<> PlayerEntityManager::DoMoveToBossEndPoint() {
    return Run(m_Player.Get(), PointOf(PointType::CharacterPoint_Player_Boss_End), 1.5f);
}

Task<> PlayerEntityManager::PlayerMoveToNext() {
    if (!m_Player) co_return;
    Vector3 off = m_Player->Owner().WorldPosition();
    const engine::Rect seen = runtime::CameraComponent::Sight();
    off.x = seen.x + seen.width + 0.5f;
    co_await Run(m_Player.Get(), off, 2);
}

// Somebody comes by

Task<> PlayerEntityManager::SpawnNpcEntityByEnemyId(int enemyId, Vector3 npcStartPos, Vector3 npcEndPos, float scale) {
    const auto* enemy = Tables().TbEnemy->GetOrDefault(enemyId);
    if (!enemy) {
        Logger::Error("EnemyDataConfig is null");
        co_return;
    }
    auto data = std::make_shared<CharacterNpcData>(NewId(), *enemy, npcStartPos, npcEndPos, scale);
    co_await Spawn(std::move(data), npcStartPos, groups::Enemy, m_Npc);
    co_await Delay(100);
    co_await ShowNpcAnim(true);
}

Task<> PlayerEntityManager::ShowNpcAnim(bool isShow) {
    const engine::Shown<CharacterNpc> npc = m_Npc;
    auto* look = npc ? npc->Find<CommonApperanceBehaviour>() : nullptr;
    if (!look) co_return;
    if (isShow) {
        co_await look->ToEntity();
        co_await look->DrovelSpriteAlpha(1, 0.7f);
        co_return;
    }
    co_await look->ToShadow();
    co_await look->DrovelSpriteAlpha(0, 0.5f);
    if (npc) npc->Die();
}

void PlayerEntityManager::RemoveEntity(CampType campType) {
    if (campType == CampType::Player) {
        m_Player = {};
    } else {
        m_Enemy = {};
    }
}

void PlayerEntityManager::SetActiveCharacter(CampType campType, bool active) {
    Character* hero = GetPlayerRole(campType);
    if (!hero) return;
    hero->Owner().SetActive(active);
    auto* look = active ? hero->Find<CommonApperanceBehaviour>() : nullptr;
    if (!look) return;
    Detach(look->ToEffectUnDisappear());
    // His hit points come when he nearly stands there.
    const engine::Ref<engine::CanvasGroup> panel = hero->Panel().Owner().Get<engine::CanvasGroup>();
    panel->opacity = 0;
    const auto show = [panel](float opacity) { panel->opacity = opacity; };
    engine::Tween::Value(panel, 0.0f, 1, 0.15f, show).Delay(0.45f).ForShow();
}

void PlayerEntityManager::OnEnterScene() {
    OnLeaveScene();
    m_SceneLoaded = true;
}

void PlayerEntityManager::OnLeaveScene() {
    m_Player = {};
    m_Enemy = {};
    m_Npc = {};
    m_SceneLoaded = false;
}

}  // namespace game
