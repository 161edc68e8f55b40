#include "boot/updates/WholeVersion.h"

#include <map>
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
#include "engine/files/Program.h"

namespace boot {

using engine::Files;
using engine::Json;
using engine::Program;

namespace {

using Texts = std::map<std::string, std::string>;

constexpr const char *ProgramVersion = "ProgramVersion", *Lists = "Lists";

std::string Path() {
    return Files::Join(GameEntryMain::Resource().ReadWritePath(), "WholeVersion.json");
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

void WholeVersion::Keep() {
    Texts lists;
    std::set<std::string> needed;
    for (const engine::VersionedFiles* kind : Kinds()) {
        lists[kind->ListPath()] = kind->InForce().text;
        for (const auto& file : kind->InForce().files) needed.insert(file->DownloadedPath());
    }
    Json kept;
    kept.Set(ProgramVersion, Program::Version());
    kept.Set(Lists, engine::ToJson(lists));
    const std::string text = kept.Write();
    try {
        if (!Files::Exists(Path()) || Files::Read(Path()) != text) Files::WriteWhole(Path(), text);
        for (const std::string& file : Files::List(engine::VersionedFile::DownloadFolder())) {
            if (!needed.contains(file)) Files::Delete(file);
        }
    } catch (const engine::Error& why) {
        // This run has all that it needs, and the last whole version stays.
        engine::Log::Write(engine::LogLevel::Error, why.what());
    }
}

}  // namespace boot
