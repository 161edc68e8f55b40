/*
 * Reads the version list of the module files, looks up entries in the list in force, and loads the
 * bytes behind them. The list's text has two JSON halves: Parse turns the first into file records
 * for the base class, and the second is parsed from the kept text whenever a part of the merged
 * file is looked up. A load goes from a name to its record, from there to a request for the local
 * file, and then through unpacking. The lookups work on InForce(), so a list has to be put in
 * force before they find anything.
 */
#include "boot/updates/AssembliesComponent.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/log/Logger.h"
#include "boot/util/FileUtils.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"
#include "engine/net/HttpClient.h"

namespace boot {

namespace {

/// The modules, and the parts of the merged file.
std::pair<engine::Json, engine::Json> Halves(const std::string& text) {
    const std::string separator = AssemblyFileData::GetSeparator();
    const std::size_t end = text.find(separator);
    if (end == std::string::npos) throw engine::Error("The resolved format is not correct.");
    // The second half ends at the next separator or at the end of the text. Without another
    // separator, find gives npos, and npos - begin is still more than what is left, so substr
    // takes the rest.
    const std::size_t begin = end + separator.size();
    return {engine::Json::Parse(text.substr(0, end)),
            engine::Json::Parse(text.substr(begin, text.find(separator, begin) - begin))};
}

}  // namespace

std::string AssembliesComponent::ListPath() const {
    const auto& settings = ZorvSettingsUtils::ZorvTolvaneSettings();
    return engine::Files::Join(settings.TolvaneAssemblyPath, settings.AssembliesVersionTextFileName);
}

engine::Task<> AssembliesComponent::InitAssembliesVersion() {
    Logger::Debug("InitAssembliesVersion");
    return UsePackaged();
}

engine::Task<std::optional<engine::VersionedFiles::List>> AssembliesComponent::ReadPackaged() {
    const std::string path = ListPath();
    std::optional<List> list;
    try {
        list = co_await VersionedFiles::ReadPackaged();
    } catch (const engine::Error& why) {
        // The same error goes on to the caller, with a hint added on what to do about it.
        throw engine::Error(why.what() + std::string(" Please reset build assets."));
    }
    if (!list) {
        Logger::Warning("The package has no " + path);
        // From here on the list exists but is empty, so the caller sees a package with no modules
        // instead of one without a list.
        list.emplace();
    }
    co_return list;
}

engine::VersionedFiles::List AssembliesComponent::Parse(const std::string& text) const {
    // Only the files are filled in, not the list's version: AreSame compares these lists by the
    // names and hash codes of their files.
    List list;
    for (AssemblyInfo& info : engine::FromJson<std::vector<AssemblyInfo>>(Halves(FileUtils::BinToUtf8(text)).first)) {
        list.files.push_back(std::make_shared<AssemblyInfo>(std::move(info)));
    }
    return list;
}

std::shared_ptr<AssemblyInfo> AssembliesComponent::FindAssemblyInfoByName(const std::string& assemblyName) const {
    // The cast holds because Parse puts nothing but AssemblyInfo in the list. A null result stays
    // null.
    return std::static_pointer_cast<AssemblyInfo>(FindFile(assemblyName));
}

std::vector<std::shared_ptr<AssemblyInfo>> AssembliesComponent::GetHotUpdateAssemblies(
    const std::string& groupName) const {
    std::vector<std::shared_ptr<AssemblyInfo>> found;
    for (const FilePtr& file : InForce().files) {
        if (file->Group() == groupName) found.push_back(std::static_pointer_cast<AssemblyInfo>(file));
    }
    return found;
}

std::optional<AssemblyFileData> AssembliesComponent::FindAssemblyFileDataByName(const std::string& fileName) const {
    // Halves throws on a text without a separator, so an empty one is answered here as having no
    // parts.
    if (InForce().text.empty()) return std::nullopt;
    const auto parts = engine::FromJson<std::vector<AssemblyFileData>>(Halves(InForce().text).second);
    const auto found = std::ranges::find(parts, fileName, &AssemblyFileData::Name);
    return found == parts.end() ? std::nullopt : std::optional(*found);
}

// The coroutine holds its own share of the record, which therefore outlives the wait even if
// another list comes into force meanwhile. It must not be null.
engine::Task<std::string> AssembliesComponent::Load(std::shared_ptr<AssemblyInfo> info) const {
    const std::string uri = engine::Program::AddressOf(info->LocalPath());
    engine::HttpRequest request = engine::HttpRequest::Get(uri);
    const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));
    if (!answer.Ok()) {
        throw engine::Error(fmt::format("Load assembly '{}' is invalid, error message is '{}'.", uri,
                                        answer.error.empty() ? "<Empty>" : answer.error));
    }
    // The file is stored packed, so callers get the bytes of the module itself.
    co_return engine::Unpack(answer.bytes);
}

engine::Task<AssembliesComponent::Modules> AssembliesComponent::LoadHotUpdateAssembliesByGroupName(
    std::string groupName) const {
    std::vector<std::pair<std::string, engine::Task<std::string>>> loads;
    for (const std::string& name : ZorvSettingsUtils::GetHotUpdateAssemblies(groupName)) {
        if (const auto info = FindAssemblyInfoByName(name)) loads.emplace_back(name, Load(info));
    }
    Modules modules;
    // Awaiting in the order of the names keeps the result in that order. A load that fails throws
    // here, and the caller gets no partial result.
    for (const auto& each : loads) {
        std::string bytes = co_await each.second;
        modules.emplace_back(each.first, std::move(bytes));
    }
    co_return modules;
}

engine::Task<AssembliesComponent::Modules> AssembliesComponent::LoadMetadataForAOTAssembly() const {
    Modules modules;
    const std::vector<std::string> names = ZorvSettingsUtils::ZorvTolvaneSettings().AOTMetaAssemblies;
    // Without names the merged file isn't needed, so its absence is an error only after this line.
    if (names.empty()) co_return modules;
    const std::string merged = AssemblyFileData::GetMergedFileName();
    const auto info = FindAssemblyInfoByName(merged);
    if (!info) throw engine::Error("File not find! 文件名为" + merged);
    const std::string bytes = co_await Load(info);
    for (const std::string& name : names) {
        const auto part = FindAssemblyFileDataByName(name);
        // A name without a part is passed over, but a part whose positions don't fit the file
        // fails the whole call.
        if (!part) continue;
        const auto length = static_cast<std::int64_t>(bytes.size());
        // The positions count in the unpacked bytes, and EndPosition is inclusive. With 100 bytes,
        // 90 to 99 is the last valid part of ten bytes, cut with a length of 99 - 90 + 1, while an
        // end of 100 is refused.
        if (part->StartPosition < 0 || part->EndPosition < part->StartPosition || part->EndPosition >= length) {
            throw engine::Error(merged + " has no such bytes for " + name);
        }
        modules.emplace_back(name, bytes.substr(part->StartPosition, part->EndPosition - part->StartPosition + 1));
    }
    co_return modules;
}

}  // namespace boot
