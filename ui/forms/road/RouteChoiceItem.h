#pragma once

#include <map>

#include "config/rows/MainlineRows.h"
#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// What a `RouteChoiceItem` shows: a stop of a road.
struct RouteChoiceItemData : engine::Shared {
    /// `Select` is the one that comes next.
    enum class RouteChoiceStatus { None, Select, Passed, Ready };

    const config::Mainline_Config* MainlineConfig = nullptr;
    RouteChoiceStatus Status{};
    engine::Vector2 Pos;
};

/// A stop of a road: whoever waits there, or the sign of a shop or an event.
class RouteChoiceItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> m_BottomIconImage;
    engine::Ref<engine::Label> m_TxtTitle;
    engine::Ref<engine::Object> m_FlagGo, m_SelectBorder, m_HoverTipTriggerTf, Figure;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
    /// The flag on a passed stop jumps up and comes down again after so many seconds.
    engine::Task<> PlayFlagAnimation(float delay);

private:
    void ShowTitle();
    void ShowStatus();
    engine::Task<> ShowResource(std::shared_ptr<RouteChoiceItemData> data);

    std::shared_ptr<RouteChoiceItemData> _data;
    /// All that it has shown; one of them is seen.
    std::map<std::string, engine::Ref<engine::Object>> _resourceNameToEntity;
    engine::Ref<engine::Object> _entity;
};

}  // namespace forms
