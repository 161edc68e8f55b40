/*
 * Opens the main menu and then polls for ways out of it. Show prepares the saved data, opens the
 * menu's form, and lifts the curtain only after that has worked. A failure up to then is shown as
 * a dead end instead. A logout comes in through a callback that sets LoginOutTrigger, which is
 * acted on in an update.
 */
#include "game/flow/procedures/ProcedureMainScene.h"

#include "boot/updates/WholeVersion.h"
#include "game/Game.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/DamagedSaves.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameProcedures.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/time/AwaitableExtensions.h"

namespace game {

using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::UIExtension;

static const runtime::GameProcedures<ProcedureMainScene> Known;

void ProcedureMainScene::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    // The callback holds a bare pointer to this procedure, so OnLeave has to clear it.
    CustomGameEntry::LoginManager().LeaveMainScene = [this] { LoginOutTrigger = true; };
    const engine::Scope::Use inside(WhileCurrent());
    engine::Detach(Show());
}

void ProcedureMainScene::OnLeave(const engine::FsmPtr& fsm, bool isShutdown) {
    ProcedureBase::OnLeave(fsm, isShutdown);
    CustomGameEntry::LoginManager().LeaveMainScene = nullptr;
}

engine::Task<> ProcedureMainScene::Show() {
    std::string why;
    try {
        Run().InitPersistenceData(false);
        co_await runtime::AwaitableExtensions::OpenUIFormAsync(EUIFormId::UIDomainForm);
    } catch (const std::exception& error) {
        why = error.what();
    }
    if (!why.empty()) {
        co_await TellDeadEnd(why);
        co_return;
    }
    // Reached only when the menu's form has opened; a version that fails before this point isn't
    // kept.
    boot::WholeVersion::Keep();
    co_await CustomGameEntry::Get<CustomUIManager>().CloseUILoadingFormAndDoAnim(boot::FadeAnimType::Fade);
    Cards().InitPlayerPokerPile();
    UIExtension::OpenUI(EUIFormId::UIShowEffectForm);
    DamagedSaves::Tell();
}

void ProcedureMainScene::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    // FollowLoginOut gets its turn only in updates in which FollowSceneRequest returns true.
    if (FollowSceneRequest(fsm, boot::FadeAnimType::Move)) FollowLoginOut(fsm);
}

}  // namespace game
