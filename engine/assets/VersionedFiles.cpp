/*
 * Decides for each file of a version list whether it is read from the package or among the
 * downloads, and fetches what is missing. CheckVersionList, UseDownloaded and UsePackaged choose
 * the list in force. CheckFiles then sets IsLoadReadOnly in its files and fills m_Missing, from
 * which UpdateFiles downloads one group. That order matters: without a CheckFiles before it,
 * UpdateFiles has nothing to go by. Lists share their file objects by pointer, so a changed flag
 * shows in each copy of a list.
 */
#include "engine/assets/VersionedFiles.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"
#include "engine/net/DownloadComponent.h"

namespace engine {

namespace {

/// By how much a file may be longer than its list says, since some lists count in kilobytes.
constexpr std::int64_t Leeway = 1 << 20;

std::int64_t ListedBytes(const VersionedFile& file) {
    // Sizes below 1 count as 1 and huge ones as 2^40. Even 10,000 files of that size add up to
    // about 1.1e16, which the 64-bit sum in CheckFiles can hold.
    return std::clamp<std::int64_t>(file.Bytes(), 1, 1ll << 40);
}

std::string Downloaded(const std::string& path) {
    return Files::Join(engine::Get<ResourceComponent>().ReadWritePath(), path);
}

bool IsIntact(const VersionedFile& file, const std::string& path) {
    return Files::Exists(path) && std::to_string(Crc32(Files::Read(path))) == file.Hash();
}

}  // namespace

std::string VersionedFile::LocalPath() const {
    if (!IsLoadReadOnly) return DownloadedPath();
    return Files::Join(engine::Get<ResourceComponent>().ReadOnlyPath(), HashedPath());
}

std::string VersionedFile::DownloadedPath() const {
    return Files::Join(DownloadFolder(), Md5(HashedPath() + " " + Hash()));
}

std::string VersionedFile::DownloadFolder() {
    return Downloaded("Files");
}

VersionedFiles::FilePtr VersionedFiles::List::Find(const std::string& key) const {
    // A linear search; where a key occurs twice, the first file wins.
    const auto found = std::ranges::find_if(files, [&key](const FilePtr& file) { return file->Key() == key; });
    return found == files.end() ? nullptr : *found;
}

VersionedFiles::List VersionedFiles::ParseSafely(const std::string& text) const {
    List list = Parse(text);
    list.text = text;
    if (list.files.size() > MostFiles) throw Error("a version list names too many files");
    for (const auto& file : list.files) {
        const std::string path = file->HashedPath();
        // HashedPath is tested rather than Name, as it is what gets joined to the package's folder
        // and to the server's address.
        if (!IsSafeFileName(path)) throw Error("a version list names the file '" + path + "'");
    }
    return list;
}

bool VersionedFiles::IsList(const std::string& file) const {
    try {
        ParseSafely(Files::Read(file));
        return true;
    } catch (const std::exception& why) {
        Log::Write(LogLevel::Warning, Files::NameOf(ListPath()) + ": " + why.what());
        return false;
    }
}

Task<std::optional<VersionedFiles::List>> VersionedFiles::ReadPackaged() {
    // The package may be an archive: only the client can read it.
    const std::string path = Files::Join(engine::Get<ResourceComponent>().ReadOnlyPath(), ListPath());
    HttpRequest request = HttpRequest::Get(Program::AddressOf(path));
    const HttpAnswer answer = co_await Ask(std::move(request));
    // Any answer that isn't Ok counts as "no list", whatever its cause; only a list that arrives
    // and can't be parsed throws.
    if (!answer.Ok()) co_return std::nullopt;
    std::optional<List> list = ParseSafely(answer.bytes);
    co_return list;
}

Task<VersionedFiles::List> VersionedFiles::ReadDownloaded() {
    const std::string uri = Program::AddressOf(Downloaded(ListPath()));
    HttpRequest request = HttpRequest::Get(uri);
    const HttpAnswer answer = co_await Ask(std::move(request));
    if (!answer.Ok()) {
        throw Error(fmt::format("Updatable version list '{}' is invalid, error message is '{}'.", uri,
                                answer.error.empty() ? "<Empty>" : answer.error));
    }
    List list = ParseSafely(answer.bytes);
    co_return list;
}

bool VersionedFiles::IsPackaged(const VersionedFile& file) const {
    const FilePtr packaged = m_Packaged ? m_Packaged->Find(file.Key()) : nullptr;
    return packaged && packaged->Hash() == file.Hash();
}

Task<> VersionedFiles::UsePackaged() {
    m_Packaged = co_await ReadPackaged();
    if (!m_Packaged) throw Error("The package has no " + ListPath());
    m_InForce = *m_Packaged;
}

Task<bool> VersionedFiles::UseDownloaded(std::string text, std::string group) {
    try {
        m_Packaged = co_await ReadPackaged();
        // ParseSafely throws before the assignment, so a bad text leaves the former list in force.
        // When the result is false because files are missing, the new list is in force all the
        // same and m_Missing is filled.
        m_InForce = ParseSafely(text);
        co_return CheckFiles(group).count == 0;
    } catch (const Error& why) {
        Log::Write(LogLevel::Warning, why.what());
        co_return false;
    }
}

Task<VersionListState> VersionedFiles::CheckVersionList() {
    m_Packaged = co_await ReadPackaged();
    // If the downloaded list can't be read, this throws and the list in force stays, though
    // m_Packaged is already read anew.
    m_InForce = co_await ReadDownloaded();
    if (!m_Packaged || !AreSame(*m_Packaged, m_InForce)) co_return VersionListState::NeedsUpdate;
    std::vector<Task<>> copies;
    for (const FilePtr& file : m_InForce.files) copies.push_back(CopyFromPackage(file));
    // A copy logs its own Error instead of passing it on, so one that fails doesn't change the
    // state that is returned.
    co_await AllEnd(std::move(copies));
    co_return VersionListState::Updated;
}

/// The first copy of an unchanged file. One that can't be made is only missed.
Task<> VersionedFiles::CopyFromPackage(FilePtr file) {
    // The file comes as a pointer by value, so it lives on while this coroutine waits, even if
    // another list is put in force.
    const std::string copy = file->DownloadedPath();
    if (Files::Exists(copy)) co_return;
    const std::string package = engine::Get<ResourceComponent>().ReadOnlyPath();
    HttpRequest request = HttpRequest::Get(Program::AddressOf(Files::Join(package, file->HashedPath())));
    const HttpAnswer answer = co_await Ask(std::move(request));
    std::string error = answer.error;
    try {
        if (answer.Ok()) Files::Write(copy, answer.bytes);
    } catch (const Error& why) {
        error = why.what();
    }
    if (!error.empty()) {
        Log::Write(LogLevel::Error, "DownloadOneFromReadOnly failure ！！ errormessage: " + error);
    }
}

FilesToUpdate VersionedFiles::CheckFiles(const std::string& group) {
    m_Missing.clear();
    FilesToUpdate needed;
    const bool isPackaged = m_Packaged && AreSame(*m_Packaged, m_InForce);
    for (const FilePtr& file : m_InForce.files) {
        // LocalPath goes by this flag, so it must be set before IsIntact is asked. When both lists
        // are the same, all files count as packaged and none is opened.
        file->IsLoadReadOnly = isPackaged || IsPackaged(*file);
        if (file->IsLoadReadOnly || IsIntact(*file, file->LocalPath())) continue;
        // Missing files of all groups are kept, but only those of the asked group are counted.
        // With two missing in "a" and one in "b", CheckFiles("b") gives a count of 1 and leaves
        // three in m_Missing, so UpdateFiles can serve either group.
        m_Missing.push_back(file);
        if (file->Group() != group) continue;
        ++needed.count;
        needed.bytes += ListedBytes(*file);
    }
    return needed;
}

Task<> VersionedFiles::UpdateFiles(std::string group) {
    std::vector<Task<>> downloads;
    for (const FilePtr& file : m_Missing) {
        // The tasks are gathered first and awaited after the loop, as each Download takes its file
        // out of m_Missing when it ends.
        if (file->Group() == group) downloads.push_back(Download(file));
    }
    try {
        co_await AllOrFirstError(std::move(downloads));
    } catch (const Error& why) {
        Log::Write(LogLevel::Error, std::string("update config failure ！！ errormessage: ") + why.what());
        throw;
    }
}

Task<> VersionedFiles::Download(FilePtr file) {
    const std::string address = engine::Get<ResourceComponent>().UpdatePrefixUri + "/" + file->HashedPath();
    // The lambda holds the file by pointer, so the test can still read its hash however long the
    // download takes.
    DownloadRules rules([file](const std::string& path) { return IsIntact(*file, path); });
    // A file listed with 300 bytes may have up to 1,048,876, for lists that count in larger units;
    // the checksum decides in the end.
    rules.mostBytes = ListedBytes(*file) + Leeway;
    rules.mostRetries = MostRetries;
    co_await engine::Get<DownloadComponent>().DownloadAsync(file->LocalPath(), address, file, std::move(rules));
    // Reached only when the download succeeded. After a failure in the group, a second UpdateFiles
    // therefore asks just for the files that are still missing.
    std::erase(m_Missing, file);
}

}  // namespace engine
