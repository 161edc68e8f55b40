#include "ui/forms/road/WorldRouteItem.h"

#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "engine/motion/Tween.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/entry/GameEntry.h"

namespace forms {

using config::MainlineType;
using engine::Tween;
using game::Way;
using runtime::GameEntry;
using Status = RouteChoiceItemData::RouteChoiceStatus;

static const engine::Part<WorldRouteItem> Known("WorldRouteItem", [](auto& part) {
    using Item = WorldRouteItem;
    part("m_IconImage", &Item::m_IconImage)("m_lineGo", &Item::m_lineGo)("m_SelectBorder", &Item::m_SelectBorder);
});

namespace {

std::string IconOf(MainlineType type) {
    switch (type) {
        case MainlineType::Boss:
            return "route_icon_boss_s";
        case MainlineType::Event:
            return "route_icon_shijian_s";
        case MainlineType::JYMonster:
            return "route_icon_jingying_s";
        case MainlineType::Monster:
            return "route_icon_putong_s";
        case MainlineType::Shop:
        case MainlineType::WorkShop:
            return "route_icon_shangdian_s";
        default:
            return "";
    }
}

}  // namespace

void WorldRouteItem::BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) {
    constexpr float Faded = 0.45f;
    CommonItem::BindData(currentIndex, itemData);
    const auto data = itemData ? itemData->GetData<WorldRouteItemData>() : nullptr;
    if (!data) return;
    const bool isPassed = data->Status == Status::Passed, isNext = data->Status == Status::Select;
    game::UtilExtensionsSetSprite::SetSpriteByPrefix(
        *m_IconImage, IconOf(data->MainlineConfig->MainlineType) + (isPassed ? "_gray" : ""));
    m_IconImage->color.a = isPassed ? Faded : 1;
    m_lineGo->SetActive(!data->IsLast);
    m_SelectBorder->SetActive(isNext);
    Tween::KillAll(m_SelectBorder);
    m_SelectBorder->SetScale({1, 1, 1});
    if (isNext) Tween::Scale(m_SelectBorder, 1.1f, 0.2f).Yoyo();
}

Status WorldRouteItem::StatusOf(int index, int next) {
    if (index == next) return Status::Select;
    return index < next ? Status::Passed : Status::Ready;
}

void WorldRouteItem::ShowPlace(toolkit::CommonItemList& list) {
    const auto& ids = Way().CurrentMainLineIdsForWorld;
    std::vector<toolkit::CommonItemDataPtr> stops;
    for (int i = 0; i < std::ssize(ids); ++i) {
        auto data = std::make_shared<WorldRouteItemData>();
        data->MainlineConfig = &game::Tables().TBMainline->Get(ids[static_cast<std::size_t>(i)]);
        data->Status = StatusOf(i, Way().CurrentMainlLineWorldIndex);
        data->IsLast = i + 1 == std::ssize(ids);
        stops.push_back(toolkit::CommonItemData::Create(data));
    }
    list.ApplyData(std::move(stops), -1, true);
}

std::string WorldRouteItem::PlaceName() {
    constexpr const char* Place = "20085";
    return GameEntry::Localization().GetFormatStr(Place, {std::to_string(Way().WorldLevel)});
}

}  // namespace forms
