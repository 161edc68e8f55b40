#pragma once

#include <string>

namespace boot {

enum class ButtonSoundAssetType { Hotfix, Packed };
enum class ButtonSoundType { Down, Up, Click, Enter, Exit, Drag };

/// One sound of a button: what it answers, and where the sound comes from.
struct ButtonSoundCell {
    boot::ButtonSoundAssetType ButtonSoundAssetType = boot::ButtonSoundAssetType::Hotfix;
    boot::ButtonSoundType ButtonSoundType = boot::ButtonSoundType::Click;
    std::string ButtonUISoundName = "click";
    std::string ButtonUISoundAssetGroup = "BusinessAssets";
};

}  // namespace boot
