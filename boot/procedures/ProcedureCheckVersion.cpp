/*
 * Brings the version lists for configs, resources and assemblies up to date before
 * `ProcedureUpdateResources` works out which files are needed. With a reachable server, `Work`
 * runs three checks together, each of which downloads a small file through `Download` and then has
 * the list read. Without one, or when the newest version was given up, `WholeVersion::Use` takes
 * the place of the server's lists. Network errors are rethrown with a text meant for the player,
 * which `TellNetworkFailure` shows unchanged.
 */
#include "boot/procedures/ProcedureCheckVersion.h"

#include <optional>

#include <fmt/format.h>

#include "boot/forms/UIExtension.h"
#include "boot/forms/UIInitRootForm.h"
#include "boot/launch/GameEntryMain.h"
#include "boot/launch/LaunchTexts.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/procedures/ProcedureUpdateResources.h"
#include "boot/updates/AssembliesComponent.h"
#include "boot/updates/TableConfigComponent.h"
#include "boot/updates/WholeVersion.h"
#include "engine/assets/ResourceUpdates.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/net/Address.h"

namespace boot {

using engine::Files;
using engine::Log;
using engine::LogLevel;
using engine::Program;

namespace {

// Serves twice: as the test of a fresh download and to read the accepted file. An engine error
// from reading or parsing gives an empty result instead of a failed launch, so that the download
// can be tried again.
std::optional<VersionInfo> ReadVersionInfo(const std::string& file) {
    try {
        return engine::FromJson<VersionInfo>(engine::Json::Parse(Files::Read(file), Files::NameOf(file)));
    } catch (const engine::Error&) {
        Log::Write(LogLevel::Error, "Parse VersionInfo failure.");
        return std::nullopt;
    }
}

}  // namespace

engine::Task<> ProcedureCheckVersion::Work() {
    const std::string server = ZorvSettingsUtils::GetResDownLoadPath("");
    if (engine::IsReachable(server)) {
        if (UIInitRootForm* screens = UIExtension::ZorvUIInitRootForm()) {
            screens->OnRefreshLoadingProgress(0, 1, LaunchTexts::Say("加载中..."));  // a slow server takes a while
        }
        // Set before the checks, which need the server. `ProcedureUpdateResources` later reads it
        // too: an empty prefix means that no server was used.
        GameEntryMain::Resource().UpdatePrefixUri = server;
        std::vector<engine::Task<>> checks;
        checks.push_back(CheckFiles(ResourcesType::Config, GameEntryMain::TableConfig()));
        checks.push_back(CheckResources());
        checks.push_back(CheckFiles(ResourcesType::Assemblies, GameEntryMain::Assemblies()));
        // The first check to fail ends the wait, and its error goes through `Guard` to the dialog.
        co_await engine::AllOrFirstError(std::move(checks));
        // Asked only now, after the checks have brought in the newest lists, since it is the
        // newest version that may have been given up.
        if (WholeVersion::IsGivenUp()) {
            Log::Write(LogLevel::Warning, "The game can't start on the newest version: it goes on without");
            // Without the prefix the next procedure doesn't call `WholeVersion::Try` for a version
            // that isn't the server's newest.
            GameEntryMain::Resource().UpdatePrefixUri.clear();
            co_await WholeVersion::Use();
        }
    } else {
        Log::Write(LogLevel::Info, "The device is not connected to the network");
        co_await WholeVersion::Use();
    }
    ProcedureOwner()->ChangeState<ProcedureUpdateResources>();
}

engine::Task<> ProcedureCheckVersion::CheckFiles(ResourcesType type, engine::VersionedFiles& files) {
    // Somebody else's server may answer with a page of its own: then it is asked again.
    engine::DownloadCheck check = [&files](const std::string& file) { return files.IsList(file); };
    // The test holds `files` by reference, so the component must outlive the download. The list is
    // read only after the download has passed the test.
    co_await Download(type, files.ListPath(), std::move(check));
    co_await files.CheckVersionList();
}

engine::Task<> ProcedureCheckVersion::CheckResources() {
    const std::string name = ZorvSettingsUtils::ZorvGlobalSettings().ResourceVersionFileName;
    engine::DownloadCheck check = [](const std::string& file) { return ReadVersionInfo(file).has_value(); };
    co_await Download(ResourcesType::Resources, name, std::move(check));
    // The download was accepted by the same reader, so a value is expected. Should the file have
    // become unreadable since, `value()` throws and `Guard` reports it.
    const VersionInfo info = ReadVersionInfo(Files::Join(GameEntryMain::Resource().ReadWritePath(), name)).value();
    Log::Write(LogLevel::Info,
               fmt::format("Latest game version is '{} ({})', local game version is '{} ({})'.", info.LatestGameVersion,
                           info.InternalGameVersion, Program::Version(), Program::InternalVersion()));
    // Any difference counts, not just an older program: with 1.3.0 as the latest, a forced update
    // stops 1.2.0 and 1.4.0 alike. Without the force flag a difference is only logged.
    if (info.ForceUpdateGame && info.LatestGameVersion != Program::Version()) {
        AskForNewGame();
        // Nothing ever completes this source, so the check stays unfinished, `Work` can't reach
        // its change of state, and the dialog remains the only way on.
        co_await engine::Source<>().Wait();  // this program goes no further
    }
    auto& updates = engine::Get<engine::ResourceUpdates>();
    // The resource list itself is fetched only when the one at hand isn't of the server's version;
    // the check below runs in both cases.
    if (!updates.HasVersionList(info.InternalResourceVersion)) co_await UpdateResourceList(info);
    co_await updates.CheckVersionList();
}

// `info` is taken by value, so the coroutine has its own copy while it is suspended.
engine::Task<> ProcedureCheckVersion::UpdateResourceList(VersionInfo info) {
    try {
        co_await engine::Get<engine::ResourceUpdates>().UpdateVersionList(
            info.VersionListLength, info.VersionListHashCode, info.VersionListZipLength, info.VersionListZipHashCode);
    } catch (const engine::NetworkError& why) {
        Log::Write(LogLevel::Warning, fmt::format("Update latest version list from '{}' failure, error message '{}'.",
                                                  GameEntryMain::Resource().UpdatePrefixUri, why.what()));
        // The outcome is kept, and with it the type that leads `Fail` to `TellNetworkFailure`;
        // only the text is changed, from the technical one, now in the log, to one for the player.
        throw engine::NetworkError(why.outcome,
                                   LaunchTexts::Say("对比版本号错误: '{}'", LaunchTexts::Tell(why.outcome)));
    }
}

// `path` and `check` are taken by value because the coroutine may outlive the caller's arguments.
engine::Task<> ProcedureCheckVersion::Download(ResourcesType type, std::string path, engine::DownloadCheck check) {
    const std::string local = Files::Join(GameEntryMain::Resource().ReadWritePath(), path);
    const std::string address = ZorvSettingsUtils::GetResDownLoadPath(path);
    const auto tag = std::make_shared<CheckData>(type);
    engine::DownloadRules rules(std::move(check));
    // A version file is small, so a limit on its bytes stops an answer that can't be one.
    rules.mostBytes = engine::VersionedFiles::MostListBytes;
    // With six retries a file is asked for at most seven times before the error comes out.
    rules.mostRetries = MostRetries;
    rules.pauseMilliseconds = 0;
    rules.isShort = true;
    try {
        co_await GameEntryMain::Download().DownloadAsync(local, address, tag, std::move(rules));
    } catch (const engine::NetworkError& why) {
        Log::Write(LogLevel::Warning, fmt::format("'{}' can't be had: {}", address, why.what()));
        throw engine::NetworkError(
            why.outcome,
            LaunchTexts::Say("下载失败！请检查网络并重启游戏！！ ErrorMessage: '{}'", LaunchTexts::Tell(why.outcome)));
    }
}

std::shared_ptr<DialogParams> ProcedureCheckVersion::TellNetworkFailure(const std::string& why) const {
    // `why` was already put into the player's language where it was thrown, so the usual frame
    // about a failed start is left off.
    return QuitDialog("提示", why, "确定");
}

void ProcedureCheckVersion::AskForNewGame() {
    const std::string message = LaunchTexts::Say("游戏发布新版本啦，请更新游戏！");
    const auto dialog = QuitDialog("提示", message, "前往更新", "退出游戏");
    // Only the confirm button is replaced, and it opens the address without quitting; cancel still
    // ends the program.
    dialog->OnClickConfirm = [](const engine::Value&) { Program::OpenAddress(ZorvSettingsUtils::GetAppUpdateUrl()); };
    OpenDialog(dialog);
}

}  // namespace boot
