#pragma once

#include <string>

namespace engine {

/// What the program knows about itself and the machine it runs on: folders, platform, version.
///
/// Folders are full paths without a slash at their end. Set them before the first component asks.
class Program {
public:
    /// Where the player's own files are kept: saves, settings, downloads. `--save-folder` sets it.
    /// Without a set folder a headless run gets an empty one of its own, which goes when the program ends, so that no
    /// test ever touches a player's files.
    static const std::string& PersistentFolder();
    static void SetPersistentFolder(const std::string& path);

    /// The folder "content" beside the program or above it. Assets lie in it under their own paths, "Assets/…".
    static const std::string& DataFolder();
    static void SetDataFolder(const std::string& path);

    /// The packaged files that are read as plain files: version lists, tables. Never written to. It may lie inside a
    /// package on some platforms, so read it through its address.
    static std::string ReadOnlyFolder();

    /// The address under which the HTTP client loads a local path. What is an address already stays as it is.
    static std::string AddressOf(const std::string& path);

    /// Shows a web page in the player's browser. Other addresses are refused with a log line.
    static void OpenAddress(const std::string& address);

    /// "Linux", "Windows", "MacOS", "IOS", "Android" or "Switch".
    static const std::string& Platform();
    /// For tests, and for tools that prepare files for another platform.
    static void SetPlatform(const std::string& name);

    /// The same for every run on this device, and of no use to find the device by. It stands for the player where a
    /// store has no account of his: never log it.
    static const std::string& DeviceIdentifier();

    /// Starts the program anew, with the same words on its command line, when this run has ended.
    static void StartAgainAtEnd(char** words);

    /// The language that the system speaks with this player, such as "en" or "zh"; empty when nobody knows. A headless
    /// run never knows, so that it is the same everywhere.
    static std::string SystemLanguage();
    /// For tests; an empty one is the real one again.
    static void SetSystemLanguage(const std::string& language);

    static std::string Version();
    /// Counts up with every published program.
    static int InternalVersion();
};

}  // namespace engine
