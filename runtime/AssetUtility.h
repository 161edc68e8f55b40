#pragma once

#include <string>

namespace runtime {

/// Where the game's assets lie; the launch's have an `AssetUtility` of their own.
struct AssetUtility {
    /// Music is a ".mp3" if there is one, all others a ".wav"; else it is the other one, whether that exists or not.
    struct Sound {
        static std::string GetMusicAsset(const std::string& groupName, const std::string& assetName);
        static std::string GetUISoundAsset(const std::string& groupName, const std::string& assetName);
        static std::string GetSoundAsset(const std::string& groupName, const std::string& assetName);
    };
};

}  // namespace runtime
