/*
 * Empties and copies folders. The copying methods first list what is in the source, then create
 * the target and copy file by file, overwriting what is there. They differ in what becomes of the
 * subfolders. A return of false means that the source is no folder; failures of the file system
 * itself are thrown as exceptions, and what was copied until then stays.
 */
#include "runtime/FolderUtils.h"

#include <algorithm>
#include <filesystem>
#include <vector>

namespace runtime {

namespace fs = std::filesystem;

namespace {

/// In a fixed order, and complete before anything is copied: the target may lie inside the source.
template <class Walk>
std::vector<fs::path> PathsIn(const std::string& folder, bool files) {
    std::vector<fs::path> paths;
    for (const auto& entry : Walk(folder)) {
        if (files ? entry.is_regular_file() : entry.is_directory()) paths.push_back(entry.path());
    }
    // The iterators promise no order; sorting makes it the same each time, which matters where two
    // files go to one target.
    std::sort(paths.begin(), paths.end());
    return paths;
}

std::vector<fs::path> FilesIn(const std::string& folder, FolderUtils::SearchOption option) {
    return option == FolderUtils::SearchOption::AllDirectories ? PathsIn<fs::recursive_directory_iterator>(folder, true)
                                                               : PathsIn<fs::directory_iterator>(folder, true);
}

void Copy(const fs::path& from, const fs::path& to) {
    fs::create_directories(to.parent_path());
    // copy_file reports an error when both paths are the same file, so that case is left out.
    // `exists` is asked first because there is nothing to compare with until the target is there.
    if (fs::exists(to) && fs::equivalent(from, to)) return;
    fs::copy_file(from, to, fs::copy_options::overwrite_existing);
}

}  // namespace

bool FolderUtils::ClearFolder(const std::string& path) {
    if (!fs::is_directory(path)) return false;
    // The entries are gathered first, so that nothing is removed from a folder while it is being
    // walked through.
    std::vector<fs::path> entries;
    for (const auto& entry : fs::directory_iterator(path)) entries.push_back(entry.path());
    for (const fs::path& entry : entries) fs::remove_all(entry);
    return true;
}

bool FolderUtils::CopyFolder(const std::string& srcPath, const std::string& tarPath) {
    if (!fs::is_directory(srcPath)) return false;
    const auto folders = PathsIn<fs::recursive_directory_iterator>(srcPath, false);
    const auto files = FilesIn(srcPath, SearchOption::AllDirectories);
    fs::create_directories(tarPath);
    // Folders are made on their own so that empty ones are copied too.
    for (const fs::path& folder : folders) fs::create_directories(tarPath / fs::relative(folder, srcPath));
    for (const fs::path& file : files) Copy(file, tarPath / fs::relative(file, srcPath));
    return true;
}

bool FolderUtils::CopyFiles(const std::string& sourceRootPath, const std::string& destRootPath,
                            SearchOption searchOption) {
    if (!fs::is_directory(sourceRootPath)) return false;
    const auto files = FilesIn(sourceRootPath, searchOption);
    fs::create_directories(destRootPath);
    // Only the file's name is kept, so subfolders are flattened. If "a/x.txt" and "b/x.txt" both
    // exist, the latter comes later in the order and is the one that remains.
    for (const fs::path& file : files) Copy(file, destRootPath / file.filename());
    return true;
}

bool FolderUtils::CopyFilesToRootPath(const std::string& sourceRootPath, const std::string& destRootPath,
                                      SearchOption searchOption) {
    if (!fs::is_directory(sourceRootPath)) return false;
    const auto files = FilesIn(sourceRootPath, searchOption);
    fs::create_directories(destRootPath);
    // Keeps the path below the source: "a/x.txt" stays "a/x.txt". Copy makes the folders that
    // files need, so empty ones don't appear in the target.
    for (const fs::path& file : files) Copy(file, destRootPath / fs::relative(file, sourceRootPath));
    return true;
}

}  // namespace runtime
