#pragma once

#include <memory>

#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/tips/HoverTipItem.h"

namespace battle {

/// A card that a tip speaks of, with its abilities below. It tells what the tip of the card itself does, but explains
/// no further words.
class PopCardItem : public toolkit::CardPreview {
public:
    /// The creature alone stands in for the face of its card.
    engine::Ref<engine::Picture> cardItem;
    engine::Ref<engine::Object> Rows;
    std::shared_ptr<engine::Template> primaryTextPrefab;  ///< `PrimaryTextItem`

    std::string RenderCard(int cardId) override;
};

}  // namespace battle
