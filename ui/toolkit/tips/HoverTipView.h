#pragma once

#include <memory>
#include <vector>

#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/tips/HoverTipItem.h"

namespace toolkit {

/// The panel of all tips. A first block tells of the thing itself; what it speaks of is explained in further blocks, in
/// columns beyond it. All stand beside the thing, towards the middle of the screen, and none leaves the screen or
/// covers the thing: columns for which there is no room go to its other side.
class HoverTipView : public engine::Component {
public:
    /// `Style1` gives each entry a block of its own.
    enum class LayoutStyle { Style1, Style2 };

    LayoutStyle layoutStyle = LayoutStyle::Style2;
    /// Between columns, and between the blocks of one.
    engine::Vector2 space{14, 14};
    /// Free above all tips and below them.
    float top = 10, bottom = 10;
    /// From the thing to its tip.
    float distance = 30;

    engine::Ref<engine::Object> primaryModalStyle2;  ///< the first block
    engine::Ref<engine::Object> Head;                ///< of it
    engine::Ref<engine::RichLabel> primaryTitleText;
    engine::Ref<engine::Picture> raceImg;  ///< its frame comes and goes with it
    engine::Ref<engine::Object> Rows;
    std::shared_ptr<engine::Template> primaryTextPrefab;  ///< `PrimaryTextItem`
    engine::Ref<engine::Object> Blocks;
    std::shared_ptr<engine::Template> itemPrefab;  ///< `TitleAndContentHoverTipItem`

    /// `uiCanvasWs`: the middle of the thing in the world of the screen's camera; `uiWidth`: how wide it is there;
    /// `lowest`: so much stays free below all blocks.
    void SpawnList(HoverTipEntries spawnData, engine::Vector3 uiCanvasWs, float uiWidth, float lowest = 0);
    void HideTip();

private:
    /// Blocks above one another.
    struct Column {
        float width = 0, height = 0;
        std::vector<engine::RectTransform*> blocks;
    };
    void HandlePrimaryText(const HoverTipEntries& primary);
    std::vector<Column> Columns(float room) const;
    void Place(const std::vector<Column>& columns, engine::Vector2 screen, engine::Vector2 thing, float uiWidth,
               float lowest) const;
};

}  // namespace toolkit
