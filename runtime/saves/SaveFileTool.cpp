/*
 * Passes file operations on to `Files` and sets `IsInited` first in every call, even if the
 * operation then throws. Nothing is caught here, so callers must handle the errors themselves.
 * `CheckFilePath` and `ConvertBinaryToJson` hand back what they were given, unchanged.
 */
#include "runtime/saves/SaveFileTool.h"

#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

namespace runtime {

using engine::Files;

void SaveFileTool::SaveData(const std::string& filePath, std::string_view bytes) {
    IsInited = true;
    Files::WriteWhole(filePath, bytes);
}

bool SaveFileTool::Exist(const std::string& path, bool isDir) {
    IsInited = true;
    return isDir ? Files::FolderExists(path) : Files::Exists(path);
}

void SaveFileTool::Delete(const std::string& path) {
    IsInited = true;
    // Subfolders count as content too: a folder that holds just an empty one stays.
    if (Files::FolderExists(path) && (!Files::List(path).empty() || !Files::ListFolders(path).empty())) {
        engine::Log::Write(engine::LogLevel::Warning, "The folder '" + path + "' is not empty and stays");
        return;
    }
    Files::Delete(path);
}

void SaveFileTool::CreateDir(const std::string& path) {
    IsInited = true;
    Files::MakeFolder(path);
}

void SaveFileTool::DeleteDir(const std::string& path) {
    IsInited = true;
    // Unlike `Delete`, this doesn't look at what the folder holds; a path that is no folder is
    // left alone.
    if (Files::FolderExists(path)) Files::Delete(path);
}

std::string SaveFileTool::CheckFilePath(const std::string& path) {
    IsInited = true;
    return path;
}

std::string SaveFileTool::PersistentDataPathExtNs() {
    IsInited = true;
    return engine::Program::PersistentFolder();
}

std::string SaveFileTool::ConvertBinaryToJson(std::string_view bytes) {
    IsInited = true;
    return std::string(bytes);
}

}  // namespace runtime
