/*
 * Clears away what is left of a game, asks for a login and waits for leave to play. On a mobile
 * SDK the login form is opened; elsewhere the SDK logs in directly, and its callback sends
 * EVENT_LOGIN_SUCC. That event leads to LoginSuccess, which asks the anti-addiction check, and
 * only a yes sets IsLogin. OnUpdate picks up that flag and goes on to the preload of the main
 * scene.
 */
#include "game/flow/procedures/ProcedureLogin.h"

#include "boot/log/Logger.h"
#include "boot/updates/WholeVersion.h"
#include "engine/entity/EntityComponent.h"
#include "engine/sound/SoundComponent.h"
#include "game/flow/procedures/BusinessProcedureBase.h"
#include "game/flow/procedures/PreloadProcedures.h"
#include "online/AntiAddictionManager.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/entry/GameProcedures.h"
#include "runtime/time/AwaitableExtensions.h"

namespace game {

using runtime::CustomGameEntry;
using runtime::EventName;
using runtime::GameEntry;

static const runtime::GameProcedures<ProcedureLogin> Known;

void ProcedureLogin::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    // Registered before any login is asked for, so that a success reported at once still finds its
    // listener.
    GameEntry::Messenger().RegisterEvent(EventName::EVENT_LOGIN_SUCC, engine::On<&ProcedureLogin::LoginSuccess>(this));

    BusinessProcedureBase::CloseAllForms();
    GameEntry::Entity().HideAllLoadingEntities();
    GameEntry::Entity().HideAllLoadedEntities();
    engine::Application::The().Clock().SetSpeed(1);
    GameEntry::Sound().StopAllLoading();
    GameEntry::Sound().StopAllLoaded();
    // Nobody waits for this: the login is asked for while the scenes may still be unloading.
    engine::Detach(BusinessProcedureBase::UnloadAllScene());

    boot::Logger::Info("开始登录:" + SinceStart());
    if (CustomGameEntry::SDKManager().IsMobileSDK()) {
        const engine::Scope::Use inside(WhileCurrent());
        engine::Detach(ShowLogin());
    } else {
        CustomGameEntry::LoginManager().OnlySDKLogin(
            [](const engine::Json&) { GameEntry::Messenger().SendEvent(EventName::EVENT_LOGIN_SUCC); }, nullptr);
    }
}

engine::Task<> ProcedureLogin::ShowLogin() {
    std::string why;
    try {
        co_await runtime::AwaitableExtensions::OpenUIFormAsync(runtime::EUIFormId::UILoginForm);
    } catch (const std::exception& error) {
        why = error.what();
    }
    // When the form can't open, the player is told why, and the return keeps m_IsOnTrial from
    // being set.
    if (!why.empty()) {
        co_await BusinessProcedureBase::TellDeadEnd(why);
        co_return;
    }
    constexpr int Stands = 2000;  // milliseconds: a version that can't show its title has fallen by then
    // Counted in unscaled time, so the speed of the game's clock doesn't stretch or shorten the
    // two seconds.
    co_await engine::Delay(Stands, engine::TimeKind::Unscaled);
    m_IsOnTrial = boot::WholeVersion::Rest();
}

engine::Value ProcedureLogin::LoginSuccess(const engine::Value& sender) {
    // The answer comes through a callback, so it only sets a flag; the change of state is left to
    // OnUpdate, which has the state machine at hand.
    CustomGameEntry::AntiAddictionManager().InitAndShowLoginTips([this](bool mayPlay) {
        if (mayPlay) IsLogin = true;
    });
    return sender;
}

void ProcedureLogin::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    if (!IsLogin) return;
    // Taken back before leaving. The menu can lead here again, and a flag left true would skip the
    // next login.
    IsLogin = false;
    // The exchange reads and clears the mark in one step, so one Rest leads to at most one Try.
    if (std::exchange(m_IsOnTrial, false)) boot::WholeVersion::Try();
    fsm->ChangeState<ProcedurePreloadMainSceneRecource>();
}

void ProcedureLogin::OnLeave(const engine::FsmPtr& fsm, bool isShutdown) {
    ProcedureBase::OnLeave(fsm, isShutdown);
    GameEntry::Messenger().UnRegisterEvent(EventName::EVENT_LOGIN_SUCC,
                                           engine::On<&ProcedureLogin::LoginSuccess>(this));
}

}  // namespace game
