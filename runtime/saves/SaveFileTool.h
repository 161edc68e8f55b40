#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/data/Record.h"
#include "runtime/saves/ObjectStream.h"

namespace runtime {

/// Files of the player that are no saved values, by their full paths: pictures of merged cards, folders of copies.
///
/// What can't be written throws `engine::Error`, and the file before is still there.
class SaveFileTool {
public:
    static inline const std::string MountName = "NsSaveData";
    static inline bool IsInited = false;

    static void SaveData(const std::string& filePath, std::string_view bytes);
    /// As text: a basic value as one reads it, anything else as JSON.
    template <class T>
    requires(!std::is_convertible_v<T, std::string_view>) static void SaveData(const std::string& filePath,
                                                                               const T& data) {
        SaveData(filePath, std::string_view(ConvertJsonToBinary(data)));
    }
    static bool Exist(const std::string& path, bool isDir = false);
    /// A file or an empty folder. A folder with something in it stays: `DeleteDir` takes it away.
    static void Delete(const std::string& path);
    static void CreateDir(const std::string& path);
    static void DeleteDir(const std::string& path);
    static std::string CheckFilePath(const std::string& path);
    static std::string PersistentDataPathExtNs();

    template <class T>
    static constexpr bool IsBasicType() {
        return ObjectStream::IsBasicType<T>();
    }
    template <class T>
    static std::string ConvertJsonToBinary(const T& data) {
        IsInited = true;
        return engine::ToJson(data).Write();
    }
    static std::string ConvertBinaryToJson(std::string_view bytes);
    /// For consoles, whose saves must be fetched first. Elsewhere it does nothing and never calls back.
    static void LoadSaveData(const std::string&, const std::function<void()>&) { IsInited = true; }
};

}  // namespace runtime
