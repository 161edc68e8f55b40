#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "boot/updates/ConfigInfo.h"
#include "engine/core/Flow.h"
#include "engine/core/Value.h"

namespace boot {

/// Exactly one of them is called; either may be empty.
struct LoadBytesCallbacks {
    std::function<void(const std::string& fileUri, const std::string& bytes, float duration,
                       const engine::Value& userData)>
        success;
    std::function<void(const std::string& fileUri, const std::string& errorMessage, const engine::Value& userData)>
        failure;
};

/// What the launch does with files: version lists, hashes, sizes as text, the places of downloaded bundles.
///
/// Names that come from an address become local paths only when they stay inside their folder; others are refused with
/// an error line and give an empty path.
class FileUtils {
public:
    using ConfigInfos = std::map<std::string, std::shared_ptr<ConfigInfo>>;

    /// The entries of a config version list by their path, and the list's version. Throws for text that is no XML.
    static ConfigInfos AnalyConfigXml(const std::string& xml, std::string& version);
    /// Reads a local file or a remote one; reports in a later frame. Its flow belongs to whoever starts it.
    static engine::Task<> LoadBytesCo(std::string fileUri, LoadBytesCallbacks loadBytesCallbacks,
                                      engine::Value userData = {});
    /// Without the mark that some editors put in front.
    static std::string BinToUtf8(std::string_view total);
    /// "Error", with an error line, when the file can't be read.
    static std::string Md5ByPathName(const std::string& pathName);
    static bool ExistsFile(const std::string& filePath);

    /// "1023 Bytes", "1.00 KB", "1.00 MB", and no unit above "GB".
    static std::string GetLengthString(std::int64_t length);
    /// The same up to "EB".
    static std::string GetByteLengthString(std::int64_t byteLength);

    // Bundles in the player's folder; both folders are made when missing
    static std::string GetLocalFilePath();
    static std::string GetLocalPathByUri(const std::string& uri);
    static std::string GetAssetBundleNameByUrl(const std::string& url);
    static std::string GetAssetBundleLocalFilePath();
    static std::string GetAssetBundleLocalPathByUrl(const std::string& url);
    static std::string GetLocalFileNameWithoutExtension(const std::string& uri);

    // False, with an error line, when the folder is missing and not to be made
    static bool CreateFile(const std::string& filePath, bool isCreateDir);
    static bool CreateFile(const std::string& filePath, const std::string& info, bool isCreateDir);
    static bool CreateFileByByte(const std::string& filePath, std::string_view info, bool isCreateDir);
    static std::vector<std::string> FindFiles(const std::string& path, bool subfolder);

    /// How a file inside a phone's package is addressed.
    static std::string GetReadOnlyPlatformPath(const std::string& filePath);
    static std::string GetPersistentDataPlatformPath(const std::string& filePath);
    static std::string GetPath(std::string path);
};

}  // namespace boot
