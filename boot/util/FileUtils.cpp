/*
 * Collects the boot layer's helpers for files: reading the XML list of the tables, loading bytes
 * from an address, cleaning text, formatting sizes, and building paths for downloaded bundles. The
 * bundle paths build on each other, from the local folder to its Android subfolder to a file name
 * taken from an address, and asking for them creates the folders. The functions that create files
 * share one check of the parent folder. Failures are reported in different ways, by exception,
 * callback, log entry or return value, so look at each function before relying on it.
 */
#include "boot/util/FileUtils.h"

#include <algorithm>

#include <fmt/format.h>
#include <pugixml.hpp>

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/data/Text.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"
#include "engine/net/HttpClient.h"

namespace boot {

using engine::Files;
using engine::Program;

namespace {

constexpr const char* BundleFolder = "/Remote/Bundles";

/// The folder and the name that an address ends with, or nothing when that name would lead out of the folder.
std::string PathIn(const std::string& folder, const std::string& name) {
    if (engine::IsSafeFileName(name)) return folder + "/" + name;
    Logger::Error("A remote file has a name that can't be used: '" + name + "'");
    return {};
}

// True when the file's folder is there or has just been made. A path without a folder part passes
// as it is, and a missing folder is made only when isCreateDir allows it.
bool PrepareFolder(const std::string& filePath, bool isCreateDir) {
    const std::string folder = Files::FolderOf(filePath);
    if (folder.empty() || Files::FolderExists(folder)) return true;
    if (isCreateDir) {
        Files::MakeFolder(folder);
        return true;
    }
    Logger::Error("文件夹不存在 Path=" + folder);
    return false;
}

// Divides by 1024 once for each step, so 1536 with one step and "KB" gives "1.50 KB".
std::string Scaled(std::int64_t length, int steps, const char* unit) {
    float value = static_cast<float>(length);
    for (; steps > 0; --steps) value /= 1024;
    return fmt::format("{:.2f} {}", value, unit);
}

}  // namespace

FileUtils::ConfigInfos FileUtils::AnalyConfigXml(const std::string& xml, std::string& version) {
    // Cleared first, so that no early way out leaves the caller with an older version.
    version.clear();
    ConfigInfos infos;
    pugi::xml_document document;
    if (const auto result = document.load_buffer(xml.data(), xml.size()); !result) {
        throw engine::Error(fmt::format("解析配置文件出错，请检查！！errormessage:'{} (at byte {})'",
                                        result.description(), result.offset));
    }
    const pugi::xml_node root = document.child("Root");
    if (!root) {
        // Text that isn't XML throws above, but XML with another root only gives an empty result
        // and an empty version. The caller has to treat that as a failure itself, as
        // TableConfigComponent::Parse does.
        Logger::Error("Root node is null");
        return infos;
    }
    // The first attribute counts, whatever it is called. Without one the version is empty.
    version = root.first_attribute().value();
    for (const pugi::xml_node& node : root.children()) {
        std::string kind = node.name();
        // Element names match in any case, such as "FileVersion". The lambda takes an unsigned
        // char because tolower isn't defined for negative values.
        std::transform(kind.begin(), kind.end(), kind.begin(), [](unsigned char c) { return std::tolower(c); });
        if (kind != "fileversion") continue;
        auto info = std::make_shared<ConfigInfo>();
        info->Name = node.attribute("name").value();
        info->Path = node.attribute("file").value();
        info->HashCode = node.attribute("hashCode").value();
        info->Size = node.attribute("size").value();
        info->NameWithoutExtension = node.attribute("nameWithoutExtension").value();
        info->Extension = node.attribute("extension").value();
        // Copied before info is moved from, because both the map and the log message need it.
        const std::string key = info->Path;
        // The first entry with a path wins; a later one is logged and dropped.
        if (!infos.emplace(key, std::move(info)).second) Logger::Error("config filePath already exists:" + key);
    }
    return infos;
}

// Calls at most one of the two callbacks, and either may be left empty. An answer that isn't Ok
// goes to the failure callback and isn't thrown. The parameters are taken by value because they
// are still needed after the wait.
engine::Task<> FileUtils::LoadBytesCo(std::string fileUri, LoadBytesCallbacks loadBytesCallbacks,
                                      engine::Value userData) {
    const engine::Clock& clock = engine::Application::The().Clock();
    const double begun = clock.Time(engine::TimeKind::Real);
    engine::HttpRequest request = engine::HttpRequest::Get(fileUri);
    const engine::HttpAnswer answer = co_await engine::Ask(std::move(request));
    if (!answer.Ok()) {
        if (loadBytesCallbacks.failure) loadBytesCallbacks.failure(fileUri, answer.error, userData);
        co_return;
    }
    // Real time from before the request until the answer was there.
    const auto duration = static_cast<float>(clock.Time(engine::TimeKind::Real) - begun);
    if (loadBytesCallbacks.success) loadBytesCallbacks.success(fileUri, answer.bytes, duration, userData);
}

std::string FileUtils::BinToUtf8(std::string_view total) {
    // Drops the UTF-8 byte order mark, which would otherwise stand in front of the first character
    // that a parser sees.
    if (total.starts_with("\xEF\xBB\xBF")) total.remove_prefix(3);
    return engine::ValidUtf8(total);
}

std::string FileUtils::Md5ByPathName(const std::string& pathName) {
    try {
        return engine::Md5(Files::Read(pathName));
    } catch (const std::exception& why) {
        Logger::Error(std::string("to md5 fail,error:") + why.what());
        // No MD5 sum looks like this, so comparing it with a real one fails as it should. Two
        // unreadable files do compare as equal, though.
        return "Error";
    }
}

bool FileUtils::ExistsFile(const std::string& filePath) {
    return Files::Exists(filePath);
}

std::string FileUtils::GetLengthString(std::int64_t length) {
    if (length < 1024) return fmt::format("{} Bytes", length);
    // The unit is chosen before rounding, so 1048575 shows as "1024.00 KB" and 1048576 as "1.00
    // MB". Sizes from 1 GB up all stay in GB.
    if (length < 1 << 20) return Scaled(length, 1, "KB");
    if (length < 1 << 30) return Scaled(length, 2, "MB");
    return Scaled(length, 3, "GB");
}

std::string FileUtils::GetByteLengthString(std::int64_t byteLength) {
    if (byteLength < 1024) return fmt::format("{} Bytes", byteLength);
    static constexpr const char* units[] = {"KB", "MB", "GB", "TB", "PB", "EB"};
    // Takes another step as long as the size reaches the next unit. For 5 GB the shifts by 20 and
    // 30 leave 5120 and 5, the one by 40 leaves 0, so steps ends at 3 and picks "GB". The limit of
    // 6 keeps the index inside units and the shift at 60 or less.
    int steps = 1;
    while (steps < 6 && byteLength >> (10 * (steps + 1)) > 0) ++steps;
    return Scaled(byteLength, steps, units[steps - 1]);
}

std::string FileUtils::GetLocalFilePath() {
    const std::string folder = Program::PersistentFolder() + BundleFolder;
    // Done on each call, so callers can write into the folder at once.
    Files::MakeFolder(folder);
    return folder;
}

std::string FileUtils::GetLocalPathByUri(const std::string& uri) {
    // Empty for an empty address, and also when the name at its end is refused, so check the
    // result before using it as a path.
    return uri.empty() ? "" : PathIn(GetLocalFilePath(), Files::NameOf(uri));
}

std::string FileUtils::GetAssetBundleNameByUrl(const std::string& url) {
    return Files::NameOf(url);
}

std::string FileUtils::GetAssetBundleLocalFilePath() {
    const std::string folder = GetLocalFilePath() + "/Android";
    Files::MakeFolder(folder);
    return folder;
}

std::string FileUtils::GetAssetBundleLocalPathByUrl(const std::string& url) {
    return url.empty() ? "" : PathIn(GetAssetBundleLocalFilePath(), GetAssetBundleNameByUrl(url));
}

std::string FileUtils::GetLocalFileNameWithoutExtension(const std::string& uri) {
    // Goes through the local path, so a refused name comes out empty, and the folders are created
    // on the way.
    const std::string name = Files::NameOf(GetAssetBundleLocalPathByUrl(uri));
    // Only the last extension goes: "a.b.bundle" gives "a.b". Without a dot, rfind gives npos and
    // the whole name stays.
    return name.substr(0, name.rfind('.'));
}

bool FileUtils::CreateFile(const std::string& filePath, bool isCreateDir) {
    // A file that exists keeps its content and counts as success.
    if (Files::Exists(filePath)) return true;
    if (!PrepareFolder(filePath, isCreateDir)) return false;
    Files::Write(filePath, "");
    return true;
}

bool FileUtils::CreateFile(const std::string& filePath, const std::string& info, bool isCreateDir) {
    if (!Files::Exists(filePath) && !PrepareFolder(filePath, isCreateDir)) return false;
    // Adds a line to what the file already holds, unlike the overload without text, which leaves
    // an existing file alone.
    Files::Append(filePath, info + "\n");
    return true;
}

bool FileUtils::CreateFileByByte(const std::string& filePath, std::string_view info, bool isCreateDir) {
    if (!Files::Exists(filePath) && !PrepareFolder(filePath, isCreateDir)) return false;
    // The bytes go in as they are, without a line end, so binary data is fine here.
    Files::Write(filePath, info);
    return true;
}

std::vector<std::string> FileUtils::FindFiles(const std::string& path, bool subfolder) {
    std::vector<std::string> found = Files::List(path);
    if (!subfolder) return found;
    // The files of the folder itself come first, then those of each subfolder with everything
    // below it.
    for (const std::string& folder : Files::ListFolders(path)) {
        const std::vector<std::string> below = FindFiles(folder, true);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

std::string FileUtils::GetReadOnlyPlatformPath(const std::string& filePath) {
    // "!assets/" follows the data folder directly, with no slash between: "x" and "a.txt" give
    // "x!assets/a.txt".
    return Program::DataFolder() + "!assets/" + filePath;
}
std::string FileUtils::GetPersistentDataPlatformPath(const std::string& filePath) {
    return GetReadOnlyPlatformPath(filePath);
}

std::string FileUtils::GetPath(std::string path) {
    // Works on its own copy, so "a\b" becomes "a/b" only in the result.
    std::replace(path.begin(), path.end(), '\\', '/');
    return path;
}

}  // namespace boot
