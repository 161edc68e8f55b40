#pragma once

#include "config/rows/MainlineRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/forms/road/RouteChoiceItem.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// What a `WorldRouteItem` shows.
struct WorldRouteItemData : engine::Shared {
    const config::Mainline_Config* MainlineConfig = nullptr;
    RouteChoiceItemData::RouteChoiceStatus Status{};
    bool IsLast = false;
};

/// A small sign for each stop of the present place, all of its roads after one another.
class WorldRouteItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> m_IconImage;
    engine::Ref<engine::Object> m_lineGo, m_SelectBorder;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    void OnPointerEnter(engine::PointerEvent&) override {}

    /// Fills a list with all of them.
    static void ShowPlace(toolkit::CommonItemList& list);
    /// "Place 1"
    static std::string PlaceName();
    /// How a stop stands when that one comes next.
    static RouteChoiceItemData::RouteChoiceStatus StatusOf(int index, int next);
};

}  // namespace forms
