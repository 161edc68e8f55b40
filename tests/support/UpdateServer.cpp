/*
 * Turns an Offer into the contents of an update server and serves them through TestServer. A new
 * Offer begins with the packaged lists; tables and modules rewrite their list at once and add a
 * file, while assets are just collected. Constructing the server builds the asset list from them
 * and copies it all into one map from path to bytes, so later changes to the Offer don't reach a
 * running server. A request is put to the offer's trouble first, then looked up in that map, and
 * is 404 if neither knows it.
 */
#include "support/UpdateServer.h"

#include <fmt/format.h>

#include <memory>
#include <mutex>

#include "boot/updates/AssemblyInfo.h"
#include "boot/updates/VersionInfo.h"
#include "engine/assets/ResourceUpdates.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"

using engine::Crc32;

namespace {

std::string Packaged(const std::string& path) {
    return engine::Files::Read(engine::Program::ReadOnlyFolder() + "/" + path);
}

/// Everything that the server has, by its path below the folder of the platform.
TestServer::Files AllOf(const Offer& offer) {
    // The version grows with the number of assets: none gives 1, two give 3.
    engine::ResourceVersionList list;
    list.Version = static_cast<std::int32_t>(offer.assets.size()) + 1;
    auto& group = list.Groups["BaseAssets"];
    TestServer::Files all = offer.files;
    for (const auto& [path, bytes] : offer.assets) {
        engine::ResourceFile& file = group.emplace_back();
        file.Name = path;
        file.Length = static_cast<std::int64_t>(bytes.size());
        file.HashCode = Crc32(bytes);
        // The path is asked for after name, length and checksum are set, so that it fits the entry
        // that goes into the list.
        all["/" + file.HashedPath()] = bytes;
    }
    // The list is written out once. The lengths and checksums below are taken from these same two
    // strings, so they describe exactly the bytes that are served.
    const std::string resources = engine::ToJson(list).Write(), packed = engine::Pack(resources);
    boot::VersionInfo info;
    info.LatestGameVersion = "9.9";
    info.InternalResourceVersion = list.Version;
    info.VersionListLength = static_cast<std::int32_t>(resources.size());
    info.VersionListHashCode = Crc32(resources);
    info.VersionListZipLength = static_cast<std::int32_t>(packed.size());
    info.VersionListZipHashCode = Crc32(packed);
    all["/" + engine::ResourceUpdates::PackedListPath(info.VersionListZipHashCode)] = packed;
    // A version text of the offer's own replaces the made one, but the packed list stays available
    // under its path. These fixed paths also win over equal ones in the offer's files.
    all["/ResourceVersion.txt"] = offer.version.empty() ? engine::ToJson(info).Write() : offer.version;
    all["/TableConfig/ConfigVersion.xml"] = offer.configs;
    all["/TolvaneAssemblies/AssembliesVersion.dat"] = offer.modules;
    return all;
}

// The state is shared because a std::function must be copyable and a mutex is not. The files don't
// change after this point, so the server's threads read them without the lock; the counts do need
// it.
std::function<TestServer::Answer(const TestServer::Request&)> Serve(const Offer& offer) {
    struct State {
        TestServer::Files files;
        std::map<std::string, int> asked;
        std::mutex lock;
    };
    const auto state = std::make_shared<State>();
    state->files = AllOf(offer);
    return [state, trouble = offer.trouble](const TestServer::Request& request) -> TestServer::Answer {
        const std::string root = "/Default0/" + engine::Program::Platform();
        // A path outside the platform's folder becomes empty. It is still counted and still shown
        // to trouble.
        const std::string path = request.path.starts_with(root) ? request.path.substr(root.size()) : "";
        std::unique_lock hold(state->lock);
        // The count is taken before it is raised: the first request for a path gives 0, the second
        // 1.
        const int count = state->asked[path]++;
        // Trouble runs without the lock, so a slow one doesn't hold up other requests. It may
        // therefore run on several threads at once.
        hold.unlock();
        if (const auto answer = trouble ? trouble(path, count) : std::nullopt) return *answer;
        const auto found = state->files.find(path);
        if (found == state->files.end()) return {.status = 404};
        return {.body = found->second};
    };
}

}  // namespace

Offer::Offer()
    : configs(Packaged("TableConfig/ConfigVersion.xml")),
      modules(Packaged("TolvaneAssemblies/AssembliesVersion.dat")) {}

// The table must already be in the packaged list, since its entry is changed and none is added.
void Offer::AddTable(const std::string& name, const std::string& bytes) {
    const std::string hash = std::to_string(Crc32(bytes));
    std::size_t begin = configs.find("file=\"" + name + ".bytes\"");
    // The search moves forward from the file name, so hashCode has to come before size in the
    // entry. The size is in whole kilobytes: 3000 bytes give 2, and less than 1024 give 0.
    for (const auto& [attribute, value] :
         {std::pair("hashCode=\"", hash), std::pair("size=\"", std::to_string(bytes.size() / 1024))}) {
        begin = configs.find(attribute, begin) + std::string_view(attribute).size();
        configs.replace(begin, configs.find('"', begin) - begin, value);
    }
    // The search begins at the root element so that the version in an XML declaration isn't hit.
    // The 9 is the length of version=" with its quote, so "1.0" would become "newer 1.0".
    configs.insert(configs.find("version=\"", configs.find("<Root")) + 9, "newer ");
    files[fmt::format("/TableConfig/Datas/{}.{}.bytes", name, hash)] = bytes;
}

// The list is written anew and names this module alone, followed by an empty second list. The
// file's path carries the checksum of the unpacked bytes, though the packed ones are what is sent.
void Offer::AddModule(const std::string& name, const std::string& bytes) {
    const std::string packed = engine::Pack(bytes);
    boot::AssemblyInfo info;
    info.Name = name;
    info.GroupName = "BaseAssets";
    info.HashCode = Crc32(bytes);
    info.Length = static_cast<std::int64_t>(bytes.size());
    info.CompressedHashCode = Crc32(packed);
    info.CompressedLength = static_cast<std::int64_t>(packed.size());
    modules = engine::ToJson(std::vector{info}).Write() + boot::AssemblyFileData::GetSeparator() + "[]";
    files[fmt::format("/TolvaneAssemblies/{}.{}.bytes", name, info.HashCode)] = packed;
}

// The resource list is made from these when the server starts; the same path again replaces the
// bytes.
void Offer::AddAsset(const std::string& path, const std::string& bytes) {
    assets[path] = bytes;
}

UpdateServer::UpdateServer(const Offer& offer) : TestServer(Serve(offer)) {}
