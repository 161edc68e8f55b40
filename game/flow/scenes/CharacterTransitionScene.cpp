/*
 * Plays the opening of a run along one of two paths that both end in Finish. Play binds the hero,
 * starts the timeline and lets LoadChat bring in the boss and the talk. Skip sets _isSkip and
 * starts SkipToEndOfTimeline, which puts everyone in place and plays only the last dialogue. The
 * flag is the link between the two: the first path looks at it after its waits and gives way.
 */
#include "game/flow/scenes/CharacterTransitionScene.h"

#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/flow/SceneManager.h"
#include "game/flow/forms/PlotDialogue.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/scene/EntityComponentExtension.h"

namespace game {

using engine::Task;
using runtime::EUIFormId;
using runtime::UIExtension;

static const engine::Part<CharacterTransitionScene> Known("CharacterTransitionScene", [](auto& part) {
    using Scene = CharacterTransitionScene;
    part("Timeline", &Scene::Timeline).Optional();
    part("DrovelPlayerInScene", &Scene::DrovelPlayerInScene)("Player", &Scene::Player);
    part("playerTargetTf", &Scene::playerTargetTf)("npcStartTf", &Scene::npcStartTf);
    part("npcTargetTf", &Scene::npcTargetTf);
});

namespace {

constexpr int IntroStyle = 1;

}  // namespace

void CharacterTransitionScene::Started() {
    const engine::Scope::Use inside(WhileAlive());
    Detach(Play());
}

Task<> CharacterTransitionScene::Play() {
    _isSkip = false;
    co_await BindHero();
    // A skip may come while the hero is still being bound; the timeline must not start after that.
    if (Timeline && !_isSkip) Timeline->Play();
    co_await LoadChat();
}

/// Whoever asks first, he comes once.
Task<> CharacterTransitionScene::SpawnBoss(const engine::Object& from) {
    constexpr float Size = 1.25f;  // heroes are twice as large as soldiers already
    // The task is kept, not just its result, so a second caller waits for the same boss instead of
    // spawning another. His start is the one the first caller gave.
    if (!m_Boss) {
        m_Boss = Heroes().SpawnNpcEntityByEnemyId(Tables().TbBaseConfig->Get("boss_id").IntValue, from.WorldPosition(),
                                                  npcTargetTf->WorldPosition(), Size);
    }
    return m_Boss;
}

Task<> CharacterTransitionScene::LoadChat() {
    co_await engine::Delay(5000);
    // The check is repeated after each wait, because a skip may come during any of them. Without
    // it both paths would go on, and Finish would run twice.
    if (_isSkip) co_return;
    co_await SpawnBoss(*npcStartTf);
    if (_isSkip) co_return;
    co_await engine::Delay(800);
    if (_isSkip) co_return;
    const Task<bool> talk =
        PlotDialogue::Play(DialogueData(Tables().TbBaseConfig->Get("start_dialog").IntValue, IntroStyle));
    co_await talk;
    if (_isSkip) co_return;
    // The player may no longer skip once the talk is over, so the form for it goes before the
    // scene does.
    if (UIExtension::HasUIForm(EUIFormId::UITransitionSceneSkipForm)) {
        UIExtension::CloseUI(EUIFormId::UITransitionSceneSkipForm);
    }
    Finish();
}

void CharacterTransitionScene::Skip() {
    // The timeline is tested first, so without one a skip does nothing and the flag stays false.
    // The exchange lets only the first skip through.
    if (!Timeline || std::exchange(_isSkip, true)) return;
    const engine::Scope::Use inside(WhileAlive());
    Detach(SkipToEndOfTimeline());
}

Task<> CharacterTransitionScene::SkipToEndOfTimeline() {
    Timeline->Stop();
    Player->SetWorldPosition(playerTargetTf->WorldPosition());
    // If he isn't there yet, he starts at his goal and has no way to walk. If he has been asked
    // for already, this changes nothing. The talk doesn't wait for him.
    Detach(SpawnBoss(*npcTargetTf));
    const Task<bool> talk =
        PlotDialogue::Play(DialogueData(Tables().TbBaseConfig->Get("start_dialog_last_id").IntValue, IntroStyle));
    co_await talk;
    Finish();
}

void CharacterTransitionScene::Finish() {
    // Null if no boss is there, as may happen when a skip didn't wait for him.
    if (CharacterNpc* boss = Heroes().CharacterNpcEntityLogic()) {
        boss->Owner().SetScale({1, 1, 1});
        runtime::EntityComponentExtension::HideEntity(runtime::GameEntry::Entity(), *boss);
    }
    Scenes().GotoMainline(false);
}

}  // namespace game
