/*
 * Loads the configuration tables in a task while OnUpdate waits for the set of pending names to
 * become empty. OnEnter first sets up the event subscriptions and the input managers, then starts
 * Preload. Once the tables are there, the language and volumes are applied and the offline
 * opponents are fetched. If loading fails, the error is logged and shown, and the game stays in
 * this procedure.
 */
#include "game/flow/procedures/ProcedurePreload.h"

#include "boot/log/Logger.h"
#include "boot/procedures/BootProcedure.h"
#include "config/ConfigComponent.h"
#include "game/data/PvpEnemyServerDataManager.h"
#include "game/flow/procedures/ProcedureSDKInit.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/entry/GameProcedures.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/sound/SoundManager.h"
#include "runtime/time/AwaitableExtensions.h"
#include "ui/toolkit/focus/CustomControlManager.h"
#include "ui/toolkit/focus/KeyCodeManager.h"

namespace game {

using runtime::CustomGameEntry;
using runtime::GameConfig;
using runtime::GameEntry;

static const runtime::GameProcedures<ProcedurePreload> Known;

void ProcedurePreload::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    runtime::AwaitableExtensions::SubscribeEvent();
    CustomGameEntry::Get<toolkit::CustomControlManager>();  // keys and gamepads work every form
    CustomGameEntry::Get<toolkit::KeyCodeManager>();
    engine::Detach(Preload());
}

engine::Task<> ProcedurePreload::Preload() {
    std::string why;
    try {
        co_await PreloadConfig();
    } catch (const std::exception& error) {
        why = error.what();
    }
    // The settings are read only after the tables have loaded. On failure "Config" is still in the
    // set, so IsPreloadFinish stays false and OnUpdate doesn't move on.
    if (why.empty()) {
        ReadLocalSetting();
    } else {
        boot::Logger::Fatal<ProcedurePreload>(why);
        boot::BootProcedure::TellThatStartFailed(why);
    }
}

engine::Task<> ProcedurePreload::PreloadConfig() {
    // An empty set counts as finished, so the name must be in it before the first wait; otherwise
    // an update during loading would already change the state.
    m_LoadConfigFlag = {"Config"};
    boot::Logger::Info("开始加载数据表:" + SinceStart());
    co_await GameEntry::Config().LoadAllUserConfig();
    OnLoadConfigComplete(true, "Load Config Success");
}

void ProcedurePreload::OnLoadConfigComplete(bool, const std::string&) {
    // Reached only if LoadAllUserConfig didn't throw. This empties the set, and a later update
    // goes on to ProcedureSDKInit.
    m_LoadConfigFlag.erase("Config");
    boot::Logger::Info("结束加载数据表:" + SinceStart());
}

void ProcedurePreload::ReadLocalSetting() {
    const auto& settings = GameConfig::SettingData::Data();
    CustomGameEntry::GameConfig().TranslationLanguage(GameConfig::FirstLanguage());
    auto& sounds = CustomGameEntry::SoundManager();
    sounds.ChangeMusicVolume(settings.Music);
    sounds.ChangeSoundEffectVolume(settings.SoundEffect);
    CustomGameEntry::Get<PvpEnemyServerDataManager>().GetAllOffLinePvpData();
}

void ProcedurePreload::OnUpdate(const engine::FsmPtr& fsm, float, float) {
    if (IsPreloadFinish()) fsm->ChangeState<ProcedureSDKInit>();
}

}  // namespace game
