/*
 * Builds the paths of sound files from a group's name and an asset's. The three methods differ
 * only in which ending they prefer, and SoundPath asks the resource component whether that file
 * exists.
 */
#include "runtime/AssetUtility.h"

#include "engine/assets/ResourceComponent.h"
#include "runtime/GameEntry.h"

namespace runtime {

namespace {

std::string SoundPath(const std::string& groupName, const std::string& assetName, const char* wanted,
                      const char* otherwise) {
    const std::string path = "Assets/Zorv/AssetsHotfix/" + groupName + "/Sounds/" + assetName;
    // Only the wanted file is looked for. With "Main", "Click" and ".wav" first, the path ends in
    // "Main/Sounds/Click.wav" if that exists, else in "Main/Sounds/Click.mp3", unchecked.
    return GameEntry::Resource().Exists(path + wanted) ? path + wanted : path + otherwise;
}

}  // namespace

std::string AssetUtility::Sound::GetMusicAsset(const std::string& groupName, const std::string& assetName) {
    return SoundPath(groupName, assetName, ".mp3", ".wav");
}

std::string AssetUtility::Sound::GetUISoundAsset(const std::string& groupName, const std::string& assetName) {
    return SoundPath(groupName, assetName, ".wav", ".mp3");
}

std::string AssetUtility::Sound::GetSoundAsset(const std::string& groupName, const std::string& assetName) {
    return SoundPath(groupName, assetName, ".wav", ".mp3");
}

}  // namespace runtime
