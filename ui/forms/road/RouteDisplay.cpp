#include "ui/forms/road/RouteDisplay.h"

#include <algorithm>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Parts.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "ui/forms/road/WorldRouteItem.h"

namespace forms {

using engine::RectTransform;
using engine::Task;
using engine::Tween;
using game::UtilExtensionsSetSprite;
using game::Way;
using Display = RouteDisplay;

static const engine::Part<Display> Known("RouteDisplay", [](auto& part) {
    part("m_TopRouteItemList", &Display::m_TopRouteItemList)("m_BottomRouteItemList", &Display::m_BottomRouteItemList);
    part("m_WorldRouteItemList", &Display::m_WorldRouteItemList)("m_TopPathPoints", &Display::m_TopPathPoints);
    part("m_BottomPathPoints", &Display::m_BottomPathPoints)("m_TopRoadLine", &Display::m_TopRoadLine);
    part("m_BottomRoadLine", &Display::m_BottomRoadLine)("back", &Display::back)("front", &Display::front);
    part("m_TopRouteGo", &Display::m_TopRouteGo)("m_BottomRouteGo", &Display::m_BottomRouteGo);
    part("GoOn", &Display::GoOn)("GoBack", &Display::GoBack)("m_TxtTitle", &Display::m_TxtTitle);
    part("m_Btn_Cover", &Display::m_Btn_Cover)("Hero", &Display::Hero);
});

void Display::Created() {
    m_Btn_Cover->Clicked.Add(engine::On<&Display::Btn_CoverEvent>(this));
}

bool Display::IsTop() const {
    return Way().CurrentSelectedRoad == 0;
}

Task<> Display::Init(bool isInBattle, bool isChoiceRoute) {
    const int opening = ++m_Opening;
    const int next = Way().CurrentMainLineIdIndex;
    m_TopRouteGo->SetActive(IsTop());
    m_BottomRouteGo->SetActive(!IsTop());
    GoOn->SetActive(!isInBattle);
    GoBack->SetActive(isInBattle);
    m_HasGoneOn = false;
    UtilExtensionsSetSprite::SetSpriteByPrefix(*back, fmt::format("route_bg_{}", Way().WorldLevel));
    UtilExtensionsSetSprite::SetSpriteByPrefix(*front, fmt::format("route_front_{}", Way().WorldLevel));
    m_TxtTitle->SetText(WorldRouteItem::PlaceName());
    WorldRouteItem::ShowPlace(*m_WorldRouteItemList);
    Hero->ShowHeroOfRun();
    ShowHero(next - 1, false);
    FillRoad(next - 1, 0);
    co_await RefreshItemList(next - 1);
    if (opening != m_Opening) co_return;
    if (isChoiceRoute) {
        Btn_CoverEvent();
    } else {
        co_await RefreshItemList(next);
    }
}

/// The list of stops as it is while that one comes next.
Task<> Display::RefreshItemList(int showing) {
    constexpr int UntilItIsSeen = 10;  // frames
    std::vector<toolkit::CommonItemDataPtr> stops;
    const auto& ids = Way().SelectedMainlineIds;
    const PathPoints::Points& points = Points();
    for (int i = 0; i < std::ssize(ids); ++i) {
        const auto& stop = game::Tables().TBMainline->Get(ids[static_cast<std::size_t>(i)]);
        auto data = std::make_shared<RouteChoiceItemData>();
        data->MainlineConfig = &stop;
        data->Status = WorldRouteItem::StatusOf(i, showing);
        data->Pos = PathPoints::PlaceOf(points, stop, i);
        stops.push_back(toolkit::CommonItemData::Create(data));
    }
    for (int i = 0; i < std::ssize(points); ++i) {
        points[static_cast<std::size_t>(i)]->SetActive(i < std::ssize(ids));
    }
    toolkit::CommonItemList& list = IsTop() ? *m_TopRouteItemList : *m_BottomRouteItemList;
    list.ApplyData(std::move(stops), -1, true);
    const int opening = m_Opening;
    for (int i = 0; i < UntilItIsSeen; ++i) co_await engine::NextFrame();
    if (opening != m_Opening) co_return;
    for (int i = 0; i < list.GetItemCount(); ++i) {
        list.GetItem(i)->Owner().SetActive(i >= showing);
        if (i < std::ssize(points)) PathPoints::ShowWhole(*points[static_cast<std::size_t>(i)], i >= showing);
    }
    FillRoad(showing, 0.5f);
    ShowHero(showing, true);
}

/// The road is green as far as the hero has come.
void Display::FillRoad(int showing, float seconds) {
    const PathPoints::Points& points = Points();
    if (points.empty()) return;
    const engine::Ref<engine::Picture> road = IsTop() ? m_TopRoadLine : m_BottomRoadLine;
    const auto at = static_cast<std::size_t>(std::clamp<int>(showing, 0, static_cast<int>(std::ssize(points)) - 1));
    const engine::Rect& area = RectTransform::On(road->Owner()).Local();
    const float x = road->Owner().World().Inverse().Point(points[at]->WorldPosition()).x - area.x;
    Tween::Value(road, road->amount, x / (area.width > 0 ? area.width : 1), seconds,
                 [road](float amount) { road->amount = amount; });
}

/// He stands before the stop that comes next.
void Display::ShowHero(int showing, bool isOnHisWay) {
    constexpr float Before = 215, Higher = 40, Start = -700;
    const PathPoints::Points& points = Points();
    if (points.empty()) return;
    const auto at = static_cast<std::size_t>(std::clamp<int>(showing, 0, static_cast<int>(std::ssize(points)) - 1));
    const engine::Vector2 stop = RectTransform::On(*points[at]).AnchoredPosition();
    const engine::Vector3 place{showing < 1 ? Start : stop.x - Before, stop.y + Higher, 0};
    engine::Object& hero = Hero->Owner();
    Tween::KillAll(hero);
    if (!isOnHisWay) {
        hero.SetPosition(place);
        return;
    }
    const auto run = [this](bool runs) {
        if (engine::Animator* figure = Hero->Figure()) figure->SetBool("1_Run", runs);
    };
    run(true);
    Tween::Move(hero, place, 0.5f).OnEnd([run] { run(false); });
}

void Display::Btn_CoverEvent() {
    if (!std::exchange(m_HasGoneOn, true) && OnGoOn) OnGoOn();
}

}  // namespace forms
