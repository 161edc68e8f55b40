#include "boot/updates/WholeVersion.h"

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "boot/launch/GameEntryMain.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/updates/AssembliesComponent.h"
#include "boot/updates/TableConfigComponent.h"
#include "engine/assets/ResourceUpdates.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Record.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"

namespace boot {

using engine::Files;
using engine::Json;
using engine::Program;

namespace {

using Texts = std::map<std::string, std::string>;

constexpr const char *ProgramVersion = "ProgramVersion", *Lists = "Lists";

/// A player may close the game while it loads, or his phone may do so. But he shouldn't have to look at a version for
/// long that shows him nothing.
constexpr int MostStarts = 3;

std::string Path() {
    return Files::Join(GameEntryMain::Resource().ReadWritePath(), "WholeVersion.json");
}
std::string TriedPath() {
    return Files::Join(GameEntryMain::Resource().ReadWritePath(), "TriedVersion.json");
}

std::vector<engine::VersionedFiles*> Kinds() {
    return {&GameEntryMain::TableConfig(), &engine::Get<engine::ResourceUpdates>(), &GameEntryMain::Assemblies()};
}

/// By their paths; none when there is no whole version for this program.
Texts ReadLists() {
    if (!Files::Exists(Path())) return {};
    try {
        const Json kept = Json::Parse(Files::Read(Path()), Path());
        if (kept[ProgramVersion].AsText() == Program::Version()) return engine::FromJson<Texts>(kept[Lists]);
    } catch (const engine::Error& why) {
        engine::Log::Write(engine::LogLevel::Warning, why.what());
    }
    return {};
}

Texts ListsInForce() {
    Texts lists;
    for (const engine::VersionedFiles* kind : Kinds()) lists[kind->ListPath()] = kind->InForce().text;
    return lists;
}

/// The version in force, as it is kept.
std::string InForce() {
    Json kept;
    kept.Set(ProgramVersion, Program::Version());
    kept.Set(Lists, engine::ToJson(ListsInForce()));
    return kept.Write();
}

/// The version that no start has come to the menu with yet.
struct Tried {
    RECORD(Tried);
    FIELD(std::string, Version);  ///< its sum
    FIELD(int, Starts);
};

/// How often the version in force was tried; none when it is no such version.
std::optional<int> Starts() {
    if (!Files::Exists(TriedPath())) return std::nullopt;
    try {
        const auto tried = engine::FromJson<Tried>(Json::Parse(Files::Read(TriedPath()), TriedPath()));
        if (tried.Version == engine::Md5(InForce())) return tried.Starts;
    } catch (const engine::Error& why) {
        engine::Log::Write(engine::LogLevel::Warning, why.what());
    }
    return std::nullopt;
}

void SetStarts(int starts) {
    try {
        Files::WriteWhole(TriedPath(), engine::ToJson(Tried{engine::Md5(InForce()), starts}).Write());
    } catch (const engine::Error& why) {
        engine::Log::Write(engine::LogLevel::Error, why.what());
    }
}

}  // namespace

engine::Task<> WholeVersion::Use() {
    const Texts lists = ReadLists();
    const std::string group = ZorvSettingsUtils::ZorvGlobalSettings().BaseAssetsRootName;
    bool isWhole = true;
    for (engine::VersionedFiles* kind : Kinds()) {
        const auto list = lists.find(kind->ListPath());
        isWhole = isWhole && list != lists.end();
        if (isWhole) isWhole = co_await kind->UseDownloaded(list->second, group);
    }
    if (isWhole) co_return;
    for (engine::VersionedFiles* kind : Kinds()) co_await kind->UsePackaged();
}

void WholeVersion::Try() {
    if (ReadLists() != ListsInForce()) SetStarts(Starts().value_or(0) + 1);
}

bool WholeVersion::Rest() {
    const int starts = Starts().value_or(0);
    if (starts > 0) SetStarts(starts - 1);
    return starts > 0;
}

void WholeVersion::Keep() {
    if (!Starts()) return;
    std::set<std::string> needed;
    for (const engine::VersionedFiles* kind : Kinds()) {
        for (const auto& file : kind->InForce().files) needed.insert(file->DownloadedPath());
    }
    try {
        Files::WriteWhole(Path(), InForce());
        Files::Delete(TriedPath());
        for (const std::string& file : Files::List(engine::VersionedFile::DownloadFolder())) {
            if (!needed.contains(file)) Files::Delete(file);
        }
    } catch (const engine::Error& why) {
        // This run has all that it needs, and the last whole version stays.
        engine::Log::Write(engine::LogLevel::Error, why.what());
    }
}

bool WholeVersion::GiveUp() {
    if (!Starts()) return false;
    SetStarts(MostStarts);
    return true;
}

bool WholeVersion::IsGivenUp() {
    return Starts().value_or(0) >= MostStarts;
}

}  // namespace boot
