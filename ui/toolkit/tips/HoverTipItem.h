#pragma once

#include "engine/ui/Label.h"
#include "ui/toolkit/tips/HoverTipDetailData.h"

/// What tips are put together of.
namespace toolkit {

/// A text as a tip shows it: in the language's way, and with the usual colours in tones that can be read on paper.
std::string TextOnPaper(const std::string& text);

/// A line of a tip: an ability, a price, an effect. Without any text it takes no room.
class PrimaryTextItem : public engine::Component {
public:
    engine::Ref<engine::RichLabel> titleText, contentText;

    void SetText(const std::string& title, const std::string& content);
};

/// Where a tip can show a card; the layer that knows cards fills it.
class CardPreview : public engine::Component {
public:
    /// Returns the card's name.
    virtual std::string RenderCard(int cardId) = 0;
};

/// A block that explains one term, or shows a card that an ability speaks of.
class TitleAndContentHoverTipItem : public engine::Component {
public:
    engine::Ref<engine::RichLabel> titleNameText, tipText;
    engine::Ref<CardPreview> popCardItem;  // may be missing

    void CustomData(const HoverTipDetailData& data);
};

}  // namespace toolkit
