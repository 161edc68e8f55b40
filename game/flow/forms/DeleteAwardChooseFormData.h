#pragma once

#include "config/Enums.h"
#include "engine/core/Value.h"

namespace game {

/// What the form in which the player has to give up potions or relics, `EUIFormId::UIDeleteAwardChooseForm`, is opened
/// with.
class DeleteAwardChooseFormData : public engine::Shared {
public:
    config::ItemType ItemType;
    int SelectCount;
    /// He may keep everything and go back.
    bool MayGoBack = false;
    /// The answer: he did.
    bool HasGoneBack = false;

    DeleteAwardChooseFormData(config::ItemType itemType, int selectCount)
        : ItemType(itemType), SelectCount(selectCount) {}
};

}  // namespace game
