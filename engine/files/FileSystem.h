#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

/// Many small files in one: for caches, and for what is delivered in one piece. Made by `FileSystemComponent`.
///
/// Names are any texts; they never become paths. New files are written behind the others, so a program that dies while
/// writing loses that one at most. Every file is checked when it is read.
class FileSystem {
public:
    static constexpr int BlockSize = 4096;

    /// Reads what is there. Throws when it is no such file.
    explicit FileSystem(std::string fullPath);
    /// Makes an empty one in place of whatever is there. A file takes one block or more.
    FileSystem(std::string fullPath, int maxFileCount, int maxBlockCount);

    const std::string& FullPath() const { return m_FullPath; }
    int MaxFileCount() const { return m_MaxFiles; }
    /// Sorted.
    std::vector<std::string> FileNames() const;
    bool HasFile(const std::string& name) const { return m_Files.contains(name); }

    /// Nothing when there is none of that name, or it is damaged; it is forgotten then.
    std::optional<std::string> ReadFile(const std::string& name);
    /// Whether the file could be written, in place of one of its name if there is one.
    bool HasRoomFor(const std::string& name, std::size_t length) const;
    /// Replaces one of the same name. False when there is no room for it, or the disk refuses.
    bool WriteFile(const std::string& name, std::string_view bytes);

private:
    struct Place {
        std::int64_t start;
        std::uint32_t length, sum;
    };

    std::string Header() const;
    void Tidy();

    std::string m_FullPath;
    int m_MaxFiles = 0, m_MaxBlocks = 0;
    std::map<std::string, Place> m_Files;
    std::int64_t m_End = 0;  // of the last whole file in it
};

/// Owns the open file systems.
class FileSystemComponent : public FrameworkComponent {
public:
    FileSystem& CreateFileSystem(const std::string& fullPath, int maxFileCount, int maxBlockCount);
    /// Throws when there is none or it can't be read.
    FileSystem& LoadFileSystem(const std::string& fullPath);
    /// Closes it, and deletes its physical file if wanted.
    void DestroyFileSystem(FileSystem& fileSystem, bool deletePhysicalFile);

private:
    std::vector<std::unique_ptr<FileSystem>> m_Open;
};

}  // namespace engine
