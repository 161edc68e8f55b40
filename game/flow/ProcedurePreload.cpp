#include "game/flow/ProcedurePreload.h"

#include <fmt/format.h>

#include "boot/Launch.h"
#include "boot/Logger.h"
#include "boot/procedures/BootProcedure.h"
#include "config/ConfigComponent.h"
#include "engine/core/Application.h"
#include "runtime/AwaitableExtensions.h"
#include "runtime/CustomGameEntry.h"
#include "runtime/GameEntry.h"
#include "runtime/GameProcedures.h"
#include "ui/toolkit/CustomControlManager.h"

namespace game {

using runtime::GameEntry;

static const runtime::GameProcedures<ProcedurePreload> Known;

namespace {

std::string SinceStart() {
    return fmt::format("{}", static_cast<float>(engine::Application::The().Clock().Time(engine::TimeKind::Real)));
}

}  // namespace

void ProcedurePreload::OnEnter(const engine::FsmPtr& fsm) {
    ProcedureBase::OnEnter(fsm);
    runtime::AwaitableExtensions::SubscribeEvent();
    runtime::CustomGameEntry::Get<toolkit::CustomControlManager>();  // keys and gamepads work every form
    engine::Detach(Preload());
}

engine::Task<> ProcedurePreload::Preload() {
    std::string why;
    try {
        co_await PreloadConfig();
    } catch (const std::exception& error) {
        why = error.what();
    }
    if (why.empty()) {
        ReadLocalSetting();
    } else {
        boot::Logger::Fatal<ProcedurePreload>(why);
        boot::BootProcedure::TellThatStartFailed(why);
    }
}

engine::Task<> ProcedurePreload::PreloadConfig() {
    m_LoadConfigFlag = {"Config"};
    boot::Logger::Info("开始加载数据表:" + SinceStart());
    co_await GameEntry::Config().LoadAllUserConfig();
    OnLoadConfigComplete(true, "Load Config Success");
}

void ProcedurePreload::OnLoadConfigComplete(bool, const std::string&) {
    m_LoadConfigFlag.erase("Config");
    boot::Logger::Info("结束加载数据表:" + SinceStart());
}

/// stands in for the player's settings: only the language that the program was started with counts.
void ProcedurePreload::ReadLocalSetting() {
    if (const auto language = boot::Launch::Language()) GameEntry::Localization().Language = *language;
}

}  // namespace game
