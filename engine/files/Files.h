#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The files and folders of the device, read and written within the call. Bytes travel as std::string.
///
/// Whatever can't be done throws `Error` with a text for people; the questions (`Exists`, `Size`) never throw.
class Files {
public:
    static bool Exists(const std::string& path);
    static bool FolderExists(const std::string& path);
    /// In bytes; -1 when there is no such file.
    static std::int64_t Size(const std::string& path);

    static std::string Read(const std::string& path);
    /// Replaces the file in place: for what may be lost. Missing folders are made.
    static void Write(const std::string& path, std::string_view bytes);
    static void Append(const std::string& path, std::string_view bytes);

    /// Replaces a file that matters. Whenever the program dies, the old content or the new one is there, whole; so it
    /// is when several programs write it at once.
    static void WriteWhole(const std::string& path, std::string_view bytes);
    /// Puts a finished side file in the place of another file. It doesn't wait for the disk, so a power cut may leave
    /// it damaged: for what is checked when it is used, and can be had again.
    static void ReplaceWith(const std::string& sideFile, const std::string& path);

    /// The parts of `WriteWhole`, in their order.
    enum class WriteStep { Create, Write, Flush, Rename, FlushFolder };
    /// Called before each of them; for tests. What it throws leaves everything as if the program had died there.
    static void BeforeEachStep(std::function<void(WriteStep)> hook);

    /// Moves a damaged file aside as "name.damaged", or ".damaged2" and so on, and returns where it is now.
    static std::string SetAside(const std::string& path);
    /// Puts a copy there; the file stays.
    static std::string CopyAside(const std::string& path);

    static void MakeFolder(const std::string& path);
    /// The files in a folder as full paths, sorted; with all below it if wanted. Empty for a missing folder.
    static std::vector<std::string> List(const std::string& folder, bool withSubfolders = false);
    static std::vector<std::string> ListFolders(const std::string& folder);
    static void Copy(const std::string& from, const std::string& to);
    /// Deletes a file, or a folder with all that is in it. Nothing there is no error.
    static void Delete(const std::string& path);

    /// "a" and "b" give "a/b"; an empty part is skipped, and a part that ends with a slash gets no second one.
    static std::string Join(std::string_view folder, std::string_view name);
    /// What stands before the last slash, or nothing.
    static std::string FolderOf(std::string_view path);
    /// What stands after the last slash.
    static std::string NameOf(std::string_view path);
};

/// The one place that decides which file names may come from data: downloaded lists, addresses, other players.
///
/// Such a name stays below the folder that it is joined to: it is relative, without "..", drive letter, backslash or
/// control characters.
bool IsSafeFileName(std::string_view name);

}  // namespace engine
