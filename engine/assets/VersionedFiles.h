#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace engine {

/// One file of a version list. It also travels as the tag of its download.
struct VersionedFile : Shared {
    /// With extension; shown while it is downloaded.
    std::string Name;
    /// Where it is read: in the package, or among the downloaded files.
    bool IsLoadReadOnly = true;

    /// By which other code asks for it.
    virtual const std::string& Key() const { return Name; }
    /// Its path with the hash in its name, as the package and the server have it. Another version is another file.
    virtual std::string HashedPath() const = 0;
    /// The CRC-32 of the file as it is sent, as a signed decimal number.
    virtual std::string Hash() const = 0;
    /// How many there are to download.
    virtual std::int64_t Bytes() const = 0;
    virtual std::string Group() const = 0;

    /// Where it lies on this device, by `IsLoadReadOnly`.
    std::string LocalPath() const;
    /// Where it lies when it was downloaded. The name is a hash, so none that a list gives it leads anywhere else, and
    /// each version of it is another file.
    std::string DownloadedPath() const;
    static std::string DownloadFolder();
};

/// What the files of a version list still lack.
struct FilesToUpdate {
    int count = 0;
    std::int64_t bytes = 0;
};

enum class VersionListState { Updated, NeedsUpdate };

/// Files that came with the program and may be replaced by newer ones from a server: one kind of them, such as the
/// tables.
///
/// A version list names them. One came with the package, a newer one is downloaded; a file that differs between them is
/// read among the downloaded files. Nothing that is damaged takes effect: a list or a file that isn't what it should be
/// counts as a failed download, and names that lead out of their folders spoil the whole list.
class VersionedFiles : public FrameworkComponent {
public:
    /// Downloads of one file after its first one.
    static constexpr int MostRetries = 3;
    /// No version list is longer, or names more files.
    static constexpr std::int64_t MostListBytes = 2 << 20;
    static constexpr std::size_t MostFiles = 10'000;

    using FilePtr = std::shared_ptr<VersionedFile>;
    struct List {
        std::string version;
        std::vector<FilePtr> files;
        std::string text = {};  ///< all of it, for what only its own kind reads

        FilePtr Find(const std::string& key) const;
    };

    /// The path of the version list in the package, among the downloaded files and on the server.
    virtual std::string ListPath() const = 0;
    /// Whether a downloaded file is a version list of this kind.
    bool IsList(const std::string& file) const;

    /// Reads both lists; the downloaded one is in force from then on. Fails when that one can't be read.
    Task<VersionListState> CheckVersionList();
    /// Without a connection: puts a list in force that was downloaded earlier. False when a file of that group is
    /// missing or damaged.
    Task<bool> UseDownloaded(std::string text, std::string group);
    /// Only what came with the program counts. Fails when that has no list.
    Task<> UsePackaged();
    const List& InForce() const { return m_InForce; }

protected:
    /// Throws for a text that is no list.
    virtual List Parse(const std::string& text) const = 0;
    /// Also throws for names that lead out of their folder, and for more of them than any game has.
    List ParseSafely(const std::string& text) const;
    /// Whether two lists are the same, so that not even their files need to be looked at.
    virtual bool AreSame(const List& packaged, const List& downloaded) const = 0;
    /// The package's list, or nothing when there is none. Fails when it is damaged.
    virtual Task<std::optional<List>> ReadPackaged();
    /// Whether the package holds this very version of a file.
    virtual bool IsPackaged(const VersionedFile& file) const;

    /// Compares the list in force with the files on this device.
    FilesToUpdate CheckFiles(const std::string& group);
    /// Downloads what the last `CheckFiles` found. Fails when one of the files can't be had.
    Task<> UpdateFiles(std::string group);

    FilePtr FindFile(const std::string& key) const { return m_InForce.Find(key); }

private:
    Task<List> ReadDownloaded();
    Task<> CopyFromPackage(FilePtr file);
    Task<> Download(FilePtr file);

    std::optional<List> m_Packaged;
    List m_InForce;
    std::vector<FilePtr> m_Missing;
};

}  // namespace engine
