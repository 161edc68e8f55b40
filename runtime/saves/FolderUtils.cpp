#include "runtime/saves/FolderUtils.h"

#include <filesystem>
#include <vector>

#include "engine/files/Files.h"

namespace runtime {

using engine::Files;

namespace {

/// The list of files is complete before anything is copied: the target may lie inside the source.
template <class Place>
bool CopyTo(const std::string& target, const std::string& source, FolderUtils::SearchOption option, Place placeOf) {
    if (!Files::FolderExists(source)) return false;
    const auto files = Files::List(source, option == FolderUtils::SearchOption::AllDirectories);
    Files::MakeFolder(target);
    for (const std::string& file : files) Files::Copy(file, Files::Join(target, placeOf(file)));
    return true;
}

}  // namespace

bool FolderUtils::ClearFolder(const std::string& path) {
    if (!Files::FolderExists(path)) return false;
    std::vector<std::string> entries;
    for (const auto& entry : std::filesystem::directory_iterator(path)) entries.push_back(entry.path().string());
    for (const std::string& entry : entries) Files::Delete(entry);
    return true;
}

bool FolderUtils::CopyFolder(const std::string& srcPath, const std::string& tarPath) {
    const std::vector<std::string> folders = Files::ListFolders(srcPath);
    if (!CopyFiles(srcPath, tarPath, SearchOption::TopDirectoryOnly)) return false;
    for (const std::string& folder : folders) CopyFolder(folder, Files::Join(tarPath, Files::NameOf(folder)));
    return true;
}

bool FolderUtils::CopyFiles(const std::string& sourceRootPath, const std::string& destRootPath,
                            SearchOption searchOption) {
    return CopyTo(destRootPath, sourceRootPath, searchOption, &Files::NameOf);
}

bool FolderUtils::CopyFilesToRootPath(const std::string& sourceRootPath, const std::string& destRootPath,
                                      SearchOption searchOption) {
    return CopyTo(destRootPath, sourceRootPath, searchOption, [&](const std::string& file) {
        return std::filesystem::relative(file, sourceRootPath).generic_string();
    });
}

}  // namespace runtime
