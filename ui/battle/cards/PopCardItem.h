#pragma once

#include <memory>

#include "engine/ui/Layouts.h"
#include "ui/battle/cards/CardItem.h"
#include "ui/toolkit/tips/HoverTipItem.h"

namespace battle {

/// A card that a tip speaks of, with its abilities below. It tells what the tip of the card itself does, but explains
/// no further words.
class PopCardItem : public toolkit::CardPreview {
public:
    engine::Ref<battle::CardItem> CardItem;
    engine::Ref<engine::Object> Rows;
    std::shared_ptr<engine::Template> primaryTextPrefab;  ///< `PrimaryTextItem`

    std::string RenderCard(int cardId) override;
};

}  // namespace battle
