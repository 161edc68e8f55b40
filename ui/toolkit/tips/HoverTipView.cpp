#include "ui/toolkit/tips/HoverTipView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Ui.h"
#include "ui/toolkit/lists/SpawnChildren.h"

namespace toolkit {

using engine::Object;
using engine::RectTransform;
using engine::Vector2;

static const engine::Part<HoverTipView> Known("HoverTipView", [](auto& part) {
    using View = HoverTipView;
    part("layoutStyle", &View::layoutStyle)("space", &View::space)("top", &View::top)("bottom", &View::bottom);
    part("distance", &View::distance)("primaryModalStyle2", &View::primaryModalStyle2)("Head", &View::Head);
    part("primaryTitleText", &View::primaryTitleText)("raceImg", &View::raceImg)("Rows", &View::Rows);
    part("primaryTextPrefab", &View::primaryTextPrefab)("Blocks", &View::Blocks)("itemPrefab", &View::itemPrefab);
});

void HoverTipView::HideTip() {
    Owner().SetActive(false);
}

void HoverTipView::SpawnList(HoverTipEntries spawnData, engine::Vector3 uiCanvasWs, float uiWidth, float lowest) {
    if (spawnData.empty()) return HideTip();
    lowest = std::max(lowest, bottom);
    HoverTipEntries primary, blocks;
    for (HoverTipDetailData& entry : spawnData) {
        const bool isPrimary = entry.Level == EHoverLevel::Primary;
        if (isPrimary && layoutStyle == LayoutStyle::Style2) {
            primary.push_back(std::move(entry));
        } else if (std::ranges::count(blocks, entry) == 0) {
            blocks.push_back(std::move(entry));
        }
    }
    std::ranges::stable_sort(blocks, {}, &HoverTipDetailData::Level);

    Owner().SetActive(true);
    HandlePrimaryText(primary);
    SpawnChildren(*Blocks, *itemPrefab, static_cast<int>(blocks.size()), [&](int index, Object& block) {
        block.Get<TitleAndContentHoverTipItem>()->CustomData(blocks[static_cast<std::size_t>(index)]);
    });
    engine::ArrangeNow(Owner());
    const Vector2 screen = RectTransform::On(engine::Get<engine::Ui>().Root()).Size();
    Place(Columns(screen.y - top - lowest), screen, Owner().World().Inverse().Point(uiCanvasWs).XY(), uiWidth, lowest);
}

void HoverTipView::HandlePrimaryText(const HoverTipEntries& primary) {
    primaryModalStyle2->SetActive(!primary.empty());
    if (primary.empty()) return;
    const HoverTipDetailData& first = primary.front();
    Head->SetActive(!first.Title.empty() || !first.RaceIcon.empty());
    primaryTitleText->SetText(TextOnPaper(first.Title));
    raceImg->Owner().Parent()->SetActive(!first.RaceIcon.empty());
    if (!first.RaceIcon.empty()) raceImg->Show(first.RaceIcon);
    SpawnChildren(*Rows, *primaryTextPrefab, static_cast<int>(primary.size()), [&](int index, Object& row) {
        const HoverTipDetailData& entry = primary[static_cast<std::size_t>(index)];
        const bool isAlone = primary.size() == 1 && entry.Content.empty();
        row.Get<PrimaryTextItem>()->SetText(index == 0 ? "" : entry.Title,
                                            isAlone ? entry.ExtraCardDes : entry.Content);
    });
}

std::vector<HoverTipView::Column> HoverTipView::Columns(float room) const {
    std::vector<Column> columns;
    const auto add = [&](Object& block, bool beginsColumn) {
        auto& area = RectTransform::On(block);
        if (beginsColumn || columns.back().height + space.y + area.Height() > room) columns.emplace_back();
        Column& column = columns.back();
        column.height += area.Height() + (column.blocks.empty() ? 0 : space.y);
        column.width = std::max(column.width, area.Width());
        column.blocks.push_back(&area);
    };
    if (primaryModalStyle2->IsActive()) add(*primaryModalStyle2, true);
    bool isFirst = true;
    for (const auto& block : Blocks->Children()) {
        if (block->IsActive()) add(*block, std::exchange(isFirst, false));
    }
    return columns;
}

void HoverTipView::Place(const std::vector<Column>& columns, Vector2 screen, Vector2 thing, float uiWidth,
                         float lowest) const {
    const Vector2 edge = screen / 2;
    thing = {std::clamp(thing.x, -edge.x, edge.x), std::clamp(thing.y, -edge.y, edge.y)};
    float highest = 0;
    for (const Column& column : columns) highest = std::max(highest, column.height);
    // Its lower end is level with the middle of the thing, as long as the upper one has room.
    const float lower = std::max(thing.y, -edge.y + lowest);
    const float upper = std::min(lower + highest, edge.y - top);

    const float inwards = thing.x < 0 ? 1 : -1;
    float used[] = {0, 0};  // beside the thing, towards the middle and away from it
    for (const Column& column : columns) {
        const auto endAt = [&](int side) {
            return thing.x + (side == 0 ? inwards : -inwards) * (uiWidth / 2 + distance + used[side] + column.width);
        };
        const int side = std::abs(endAt(0)) > edge.x && std::abs(endAt(1)) <= edge.x ? 1 : 0;
        const float end = endAt(side);
        const bool isRight = (side == 0) == (inwards > 0);
        float y = upper;
        for (RectTransform* block : column.blocks) {
            block->SetAnchoredPosition({isRight ? end - column.width : end, y});
            y -= block->Height() + space.y;
        }
        used[side] += column.width + space.x;
    }
}

}  // namespace toolkit
