#pragma once

#include <functional>
#include <memory>

#include "config/rows/ItemRows.h"
#include "engine/core/Value.h"
#include "game/duel/cards/Poker.h"

namespace game {

/// What the form that makes one card of two, `EUIFormId::UIComposeForm`, is opened with.
class UIComposeFormData : public engine::Shared {
public:
    /// The workshop; null for a single fusion that costs nothing.
    const config::Shop_Config* ShopConfig;
    std::function<void(const std::shared_ptr<Poker>& made)> OnConfirmAction;
    /// Those made already. A workshop doesn't read it, but keeps count by itself: `Trade::PinsLeft`.
    int ComposeCardCount;

    explicit UIComposeFormData(const config::Shop_Config* shopConfig = nullptr,
                               std::function<void(const std::shared_ptr<Poker>&)> onConfirmAction = nullptr,
                               int composeCardCount = 0)
        : ShopConfig(shopConfig), OnConfirmAction(std::move(onConfirmAction)), ComposeCardCount(composeCardCount) {}
};

}  // namespace game
