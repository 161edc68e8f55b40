#pragma once

#include <string>

namespace runtime {

/// Clears and copies folders. False when the source folder is missing; other errors of the file system are thrown.
/// Copies overwrite existing files, and make the folders they need.
struct FolderUtils {
    enum class SearchOption { TopDirectoryOnly, AllDirectories };

    /// Deletes all that the folder holds; the folder itself stays.
    static bool ClearFolder(const std::string& path);
    static bool CopyFolder(const std::string& srcPath, const std::string& tarPath);
    /// Puts all files side by side: of two with one name, the later copy stays.
    static bool CopyFiles(const std::string& sourceRootPath, const std::string& destRootPath,
                          SearchOption searchOption = SearchOption::AllDirectories);
    /// Keeps the sub-folders.
    static bool CopyFilesToRootPath(const std::string& sourceRootPath, const std::string& destRootPath,
                                    SearchOption searchOption = SearchOption::AllDirectories);
};

}  // namespace runtime
