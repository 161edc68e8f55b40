/*
 * Downloads what the version lists say is missing or old, and shows the player how far it has
 * come. `Work` adds up the sizes, asks for consent, runs the three updates together and then
 * changes to `ProcedureLoadAssembly`. Meanwhile the download events keep `m_UpdateInfoDatas`, one
 * entry for each file begun, from which `RefreshProgress` takes its sum. The event handlers are
 * bound to this object, so they are subscribed in `Work` and taken off in `OnLeave`.
 */
#include "boot/procedures/ProcedureUpdateResources.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "boot/launch/GameEntryMain.h"
#include "boot/launch/LaunchTexts.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/log/Logger.h"
#include "boot/procedures/ProcedureLoadAssembly.h"
#include "boot/updates/AssembliesComponent.h"
#include "boot/updates/TableConfigComponent.h"
#include "boot/updates/WholeVersion.h"
#include "boot/util/FileUtils.h"
#include "engine/assets/ResourceUpdates.h"

namespace boot {

using engine::On;

engine::Task<> ProcedureUpdateResources::Work() {
    auto& events = GameEntryMain::Event();
    // Subscribed before any update starts: a file whose start event is missed gets no entry, and
    // its later events would be ignored.
    events.Subscribe<engine::DownloadStarted>(On<&ProcedureUpdateResources::OnDownloadStart>(this));
    events.Subscribe<engine::DownloadProgress>(On<&ProcedureUpdateResources::OnDownloadUpdate>(this));
    events.Subscribe<engine::DownloadSucceeded>(On<&ProcedureUpdateResources::OnDownloadSuccess>(this));
    events.Subscribe<engine::DownloadFailed>(On<&ProcedureUpdateResources::OnDownloadFailure>(this));
    // Entries left from an earlier round would count towards the new sum.
    m_UpdateInfoDatas.clear();
    m_LastUpdateTime = 0;
    if (UIInitRootForm* screens = UIExtension::ZorvUIInitRootForm()) screens->OnOpenLoadingForm(true);

    auto& resources = engine::Get<engine::ResourceUpdates>();
    const std::string group = ZorvSettingsUtils::ZorvGlobalSettings().BaseAssetsRootName;
    // Checked before the group is used below; the throw ends the flow with a dialog.
    if (!resources.HasResourceGroup(group)) throw engine::Error("has no resource group '" + group + "',");
    auto& configs = GameEntryMain::TableConfig();
    auto& modules = GameEntryMain::Assemblies();
    const engine::FilesToUpdate newConfigs = configs.CheckConfigVersion(),
                                newResources = resources.CheckResources(group),
                                newModules = modules.CheckAssemblies(group);
    // The total serves both the question to the player and as the full length of the progress bar.
    m_UpdateTotalZipLength = newConfigs.bytes + newResources.bytes + newModules.bytes;
    // Nothing to fetch, nothing to ask: with a total of 0 the player sees no dialog.
    if (m_UpdateTotalZipLength > 0) co_await NoticeUpdate();

    // What is up to date already is only taken into use.
    std::vector<engine::Task<>> updates;
    if (newResources.count > 0) Logger::Info("Start update resource group " + group + " ");
    updates.push_back(Tell("resources", newResources, resources.UpdateResources(group)));
    if (newConfigs.count > 0) Logger::Info("Start update config ");
    updates.push_back(Tell("config", newConfigs, configs.UpdateConfigs()));
    updates.push_back(Tell("Assemblies", newModules, modules.UpdateAssemblies(group)));
    // All three must succeed before the game is entered; the first error leaves the flow here, so
    // neither `Try` nor the change of state is reached.
    co_await engine::AllOrFirstError(std::move(updates));
    // The prefix is empty when `ProcedureCheckVersion` found no server or cleared it for a version
    // given up. Only a complete set of files from the server is put on trial.
    const bool hasServer = !GameEntryMain::Resource().UpdatePrefixUri.empty();
    if (hasServer) WholeVersion::Try();
    ProcedureOwner()->ChangeState<ProcedureLoadAssembly>();
}

engine::Task<> ProcedureUpdateResources::NoticeUpdate() {
    const std::string size = FileUtils::GetLengthString(m_UpdateTotalZipLength);
    Logger::Info("有" + size + "更新");
    const std::string question = LaunchTexts::Say("更新文件大小{}，建议你在WIFI环境下进行下载，是否现在更新？", size);
    const auto dialog = QuitDialog("提示", question, "确定");
    // Joins the button to the flow: the click completes the source, and the wait below ends. The
    // callback holds its own copy. Cancel keeps what `QuitDialog` gave it and ends the program.
    engine::Source<> agreed;
    dialog->OnClickConfirm = [agreed](const engine::Value&) mutable { agreed.Complete(); };
    OpenDialog(dialog);
    // The updates are created only after this returns, so nothing is downloaded without the
    // player's consent.
    co_await agreed.Wait();
}

engine::Task<> ProcedureUpdateResources::Tell(std::string kind, engine::FilesToUpdate needed, engine::Task<> update) {
    try {
        co_await update;
    } catch (const engine::Error&) {
        Logger::Error("Update " + kind + " complete with errors.");
        // Only logged here; rethrown so that `AllOrFirstError` and then `Guard` learn of it.
        throw;
    }
    // An update with no files to fetch still runs, but says nothing of its success.
    if (needed.count > 0) Logger::Info("Update " + kind + " complete with no errors.");
}

std::shared_ptr<DialogParams> ProcedureUpdateResources::TellNetworkFailure(const std::string& why) const {
    // The case is recognised by this exact text within the message; every other network error is
    // told as a lost connection.
    const bool isMissing = why.find("HTTP/1.1 404 Not Found") != std::string::npos;
    const std::string message = LaunchTexts::Say(isMissing ? "当前资源路径不存在，请联系技术人员检查后重新进入"
                                                           : "当前网络不可用，请检查是否连接可用wifi或移动网络");
    return QuitDialog("", message, "确认");
}

void ProcedureUpdateResources::OnDownloadStart(const engine::Value&,
                                               const std::shared_ptr<engine::DownloadStarted>& event) {
    const auto* file = event->tag.Find<engine::VersionedFile>();
    // Downloads whose tag holds no `VersionedFile` aren't part of this update and are left out of
    // the sum.
    if (!file) return;
    // Called before the entry is added, so for a new file it finds nothing and returns. Only a
    // name that is already in the list gets the warning there.
    OnUpdateCompleteOne(file->Name, 0, UpdateStateType::Start);
    m_UpdateInfoDatas.push_back({file->Name, 0});
}

void ProcedureUpdateResources::OnDownloadUpdate(const engine::Value&,
                                                const std::shared_ptr<engine::DownloadProgress>& event) {
    if (const auto* file = event->tag.Find<engine::VersionedFile>()) {
        OnUpdateCompleteOne(file->Name, event->length, UpdateStateType::Change);
    }
}

void ProcedureUpdateResources::OnDownloadSuccess(const engine::Value&,
                                                 const std::shared_ptr<engine::DownloadSucceeded>& event) {
    if (const auto* file = event->tag.Find<engine::VersionedFile>()) {
        // The entry stays after success with its final length; were it removed, the bar would jump
        // back by the size of the file.
        OnUpdateCompleteOne(file->Name, event->length, UpdateStateType::Success);
    }
}

void ProcedureUpdateResources::OnDownloadFailure(const engine::Value&,
                                                 const std::shared_ptr<engine::DownloadFailed>& event) {
    const auto* file = event->tag.Find<engine::VersionedFile>();
    if (!file) return;
    if (event->tag.Is<engine::ResourceFile>()) {
        const std::string line =
            fmt::format("Update resource '{}' failure from '{}' with error message '{}', retry count '{}'.", file->Name,
                        event->address, event->message, event->retry);
        // A failure that will be followed by another try is only information; the last one is an
        // error.
        event->isLast ? Logger::Error(line) : Logger::Info(line);
    }
    // Failures of all versioned files come here, not just those of the resource files logged
    // above.
    OnUpdateCompleteOne(file->Name, 0, UpdateStateType::Failure);
}

void ProcedureUpdateResources::OnUpdateCompleteOne(const std::string& name, std::int64_t length,
                                                   UpdateStateType state) {
    const auto found = std::ranges::find(m_UpdateInfoDatas, name, &UpdateInfoData::Name);
    // No entry means that the file was never begun or has failed since; then neither log nor
    // screen changes.
    if (found == m_UpdateInfoDatas.end()) return;
    if (state == UpdateStateType::Start) Logger::Warning("Update '" + name + "' is invalid.");
    if (state == UpdateStateType::Success) Logger::Warning("Update '" + name + "' is success.");
    if (state == UpdateStateType::Failure) {
        Logger::Warning("Update '" + name + "' is failure.");
        // `found` is invalid from here on, so the branch must not touch it again. The bytes of the
        // failed try leave the sum with it.
        m_UpdateInfoDatas.erase(found);  // its next try begins from nothing
    } else {
        // Replaces the length and doesn't add to it, since events bring the amount so far: after
        // 100 and then 250 the entry holds 250.
        found->Length = length;
    }
    RefreshProgress();
}

/// So that the player sees when nothing comes any more.
void ProcedureUpdateResources::OnUpdate(const engine::FsmPtr&, float, float) {
    // Finished files keep their entries, so this holds from the first start until the state is
    // left, unless failures empty the list or the procedure has failed.
    const bool isFetching = !m_UpdateInfoDatas.empty() && !HasFailed();
    // Download events refresh the display themselves; this covers the time between them, when a
    // stalled download would leave an old speed on the screen.
    if (isFetching && engine::Application::The().Clock().Time() - m_LastUpdateTime > 1) RefreshProgress();
}

// Works everything out anew from the entries at each call. The screen is refreshed every time, the
// log line at most about once a second.
void ProcedureUpdateResources::RefreshProgress() {
    std::int64_t done = 0;
    for (const UpdateInfoData& each : m_UpdateInfoDatas) done += each.Length;
    const float speed = GameEntryMain::Download().CurrentSpeed();
    const auto wholeSpeed = static_cast<std::int64_t>(speed);
    const double now = engine::Application::The().Clock().Time();
    // The time is moved only here, so frequent progress events can't put the log line off for
    // ever.
    if (now - m_LastUpdateTime > 1) {
        m_LastUpdateTime = now;
        // At speed 0 the time left is given as 0, which avoids a division by zero. With 25,000,000
        // bytes to go at 200,000 a second, `left` is 125, written as 02:05.
        const auto left = static_cast<std::int64_t>(speed > 0 ? (m_UpdateTotalZipLength - done) / speed : 0);
        Logger::Info(fmt::format("剩余时间 {:02}:{:02}({}/s)", left / 60 % 60, left % 60,
                                 FileUtils::GetLengthString(wholeSpeed)));
    }
    const std::string tips = LaunchTexts::Say("{}/{}  当前下载速度每秒{}", FileUtils::GetByteLengthString(done),
                                              FileUtils::GetByteLengthString(m_UpdateTotalZipLength),
                                              FileUtils::GetByteLengthString(wholeSpeed));
    // The screens may be gone, and then only the log tells of the progress.
    if (UIInitRootForm* screens = UIExtension::ZorvUIInitRootForm()) {
        screens->OnRefreshLoadingProgress(done, m_UpdateTotalZipLength, tips);
    }
}

// Mirrors the four subscriptions in `Work`: each pair must name the same event and method. A
// handler left behind would be called on this object after its state has ended.
void ProcedureUpdateResources::OnLeave(const engine::FsmPtr& fsm, bool isShutdown) {
    auto& events = GameEntryMain::Event();
    events.Unsubscribe<engine::DownloadStarted>(On<&ProcedureUpdateResources::OnDownloadStart>(this));
    events.Unsubscribe<engine::DownloadProgress>(On<&ProcedureUpdateResources::OnDownloadUpdate>(this));
    events.Unsubscribe<engine::DownloadSucceeded>(On<&ProcedureUpdateResources::OnDownloadSuccess>(this));
    events.Unsubscribe<engine::DownloadFailed>(On<&ProcedureUpdateResources::OnDownloadFailure>(this));
    BootProcedure::OnLeave(fsm, isShutdown);
}

}  // namespace boot
