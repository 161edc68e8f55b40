#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/assets/VersionedFiles.h"
#include "engine/data/Record.h"

namespace engine {

/// An asset that was published after the program.
struct ResourceFile : VersionedFile {
    RECORD(ResourceFile);
    /// Its path as an asset.
    FIELD_OF_BASE("", Name);
    FIELD(std::int64_t, Length);
    FIELD(std::int32_t, HashCode);

    std::string HashedPath() const override;
    std::string Hash() const override { return std::to_string(HashCode); }
    std::int64_t Bytes() const override { return Length; }
    std::string Group() const override { return GroupName; }

    std::string GroupName;
};

/// What "ResourceList.json" holds: the newer assets by their groups. Assets that it doesn't name are those of the
/// package.
struct ResourceVersionList {
    using FilesByGroup = std::map<std::string, std::vector<ResourceFile>>;

    RECORD(ResourceVersionList);
    FIELD(std::int32_t, Version);
    FIELD(FilesByGroup, Groups);
};

/// Keeps the assets up to date in the updatable mode. What it downloads takes the place of the package's assets.
class ResourceUpdates : public VersionedFiles {
public:
    std::string ListPath() const override { return "ResourceList.json"; }
    /// Where the server has the list: packed, and named by its hash.
    static std::string PackedListPath(std::int32_t zipHashCode);

    /// Whether the list at hand is that of this version.
    bool HasVersionList(int internalResourceVersion) const;
    /// Fetches the list of that length and hash, unpacked and packed.
    Task<> UpdateVersionList(std::int32_t length, std::int32_t hashCode, std::int32_t zipLength,
                             std::int32_t zipHashCode);

    /// False when the list in force lacks a group of that name.
    bool HasResourceGroup(const std::string& group) const;
    FilesToUpdate CheckResources(const std::string& group) { return CheckFiles(group); }
    /// Fails when an asset can't be had; then none of the new ones is used.
    Task<> UpdateResources(std::string group);

protected:
    List Parse(const std::string& text) const override;
    bool AreSame(const List& packaged, const List& downloaded) const override;
    Task<std::optional<List>> ReadPackaged() override;
    bool IsPackaged(const VersionedFile& file) const override;
};

}  // namespace engine
