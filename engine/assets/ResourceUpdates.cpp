/*
 * Adapts the version lists to assets: one JSON list names them by groups, and packaged files are
 * compared by size and checksum. UpdateVersionList only stores a new list; CheckVersionList or
 * UseDownloaded of the base class puts it in force. After that CheckResources finds what is
 * missing, and UpdateResources downloads a group and enters its files into the asset index, which
 * until then keeps its former entries for them.
 */
#include "engine/assets/ResourceUpdates.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/net/DownloadComponent.h"

namespace engine {

// Puts the hash before the extension: "ui/a.png" with the hash 17 becomes "ui/a.17.png". Without
// an extension it goes to the end.
std::string ResourceFile::HashedPath() const {
    const std::string extension(ExtensionOf(Name));
    return fmt::format("{}.{}{}", Name.substr(0, Name.size() - extension.size()), HashCode, extension);
}

std::string ResourceUpdates::PackedListPath(std::int32_t zipHashCode) {
    return fmt::format("ResourceList.{}.zip", zipHashCode);
}

VersionedFiles::List ResourceUpdates::Parse(const std::string& text) const {
    const auto read = FromJson<ResourceVersionList>(Json::Parse(text, ListPath()));
    List list{std::to_string(read.Version), {}};
    for (const auto& [group, files] : read.Groups) {
        for (const ResourceFile& each : files) {
            // The record is local, so each file is copied to the heap, where lists share it. Its
            // group is known only from the key of the map.
            auto file = std::make_shared<ResourceFile>(each);
            file->GroupName = group;
            list.files.push_back(std::move(file));
        }
    }
    return list;
}

bool ResourceUpdates::AreSame(const List& packaged, const List& downloaded) const {
    // ReadPackaged gives the version "", which no parsed list has, as its version is a printed
    // number. A downloaded list therefore always differs, and CheckFiles looks at its files one by
    // one.
    return packaged.version == downloaded.version;
}

/// The package needs no list: its assets are compared themselves.
Task<std::optional<VersionedFiles::List>> ResourceUpdates::ReadPackaged() {
    std::optional<List> none = List();
    co_return none;
}

bool ResourceUpdates::IsPackaged(const VersionedFile& file) const {
    const AssetIndex::Entry* entry = engine::Get<ResourceComponent>().Index().Find(file.Name);
    // The size is compared first, so that only files of the right length are read whole for their
    // checksum.
    return entry && !entry->make && Files::Size(entry->file) == file.Bytes() &&
           std::to_string(Crc32(Files::Read(entry->file))) == file.Hash();
}

bool ResourceUpdates::HasVersionList(int internalResourceVersion) const {
    const std::string path = Files::Join(engine::Get<ResourceComponent>().ReadWritePath(), ListPath());
    // IsList goes before Parse, which would throw for a damaged list; here that just means false.
    return Files::Exists(path) && IsList(path) &&
           Parse(Files::Read(path)).version == std::to_string(internalResourceVersion);
}

Task<> ResourceUpdates::UpdateVersionList(std::int32_t length, std::int32_t hashCode, std::int32_t zipLength,
                                          std::int32_t zipHashCode) {
    const auto& resources = engine::Get<ResourceComponent>();
    const std::string path = Files::Join(resources.ReadWritePath(), ListPath()), packed = path + ".zip";
    DownloadRules rules;
    rules.mostBytes = std::min<std::int64_t>(zipLength, MostListBytes);
    rules.isShort = true;
    rules.check = [zipLength, zipHashCode](const std::string& file) {
        return Files::Size(file) == zipLength && Crc32(Files::Read(file)) == zipHashCode;
    };
    const std::string address = resources.UpdatePrefixUri + "/" + PackedListPath(zipHashCode);
    co_await engine::Get<DownloadComponent>().DownloadAsync(packed, address, {}, std::move(rules));
    const std::string bytes = Files::Read(packed);
    Files::Delete(packed);
    std::string text;
    try {
        // The limit stays between 0 and MostListBytes, whatever length the caller names. With a
        // length of -1 it is 0, and the size test below then fails.
        text = Unpack(bytes, std::clamp<std::int64_t>(length, 0, MostListBytes));
        if (static_cast<std::int32_t>(text.size()) != length || Crc32(text) != hashCode) {
            throw Error("The list of the resources is not what it should be");
        }
        // Called only for what it throws; the parsed list is dropped.
        ParseSafely(text);
    } catch (const Error& why) {
        throw NetworkError(HttpOutcome::ProtocolError, why.what());  // it came just as the server has it
    }
    // Written only after all tests, so a failed update leaves the earlier list in its place.
    Files::Write(path, text);
}

bool ResourceUpdates::HasResourceGroup(const std::string& group) const {
    const std::string& text = InForce().text;  // the package has no list
    return text.empty() || Json::Parse(text)["Groups"].Find(group);
}

Task<> ResourceUpdates::UpdateResources(std::string group) {
    co_await UpdateFiles(group);
    for (const FilePtr& file : InForce().files) {
        // CheckFiles has set IsLoadReadOnly, and files with it keep their entry in the index. The
        // loop goes over the whole list instead of the missing files, so those downloaded in an
        // earlier run are entered too.
        if (file->IsLoadReadOnly || file->Group() != group) continue;
        engine::Get<ResourceComponent>().Index().AddFile(file->Name, file->LocalPath());
    }
}

}  // namespace engine
