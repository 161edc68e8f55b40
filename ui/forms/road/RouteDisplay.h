#pragma once

#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "ui/forms/road/RouteChoiceOuterItem.h"

namespace forms {

/// The road that the player has chosen, and how far he has come on it. A click anywhere goes on to the next stop; with
/// the first one it goes on by itself.
class RouteDisplay : public engine::Component {
public:
    engine::Ref<toolkit::CommonItemList> m_TopRouteItemList, m_BottomRouteItemList, m_WorldRouteItemList;
    PathPoints::Points m_TopPathPoints, m_BottomPathPoints;
    engine::Ref<engine::Picture> m_TopRoadLine, m_BottomRoadLine, back, front;
    engine::Ref<engine::Object> m_TopRouteGo, m_BottomRouteGo, GoOn, GoBack;
    engine::Ref<engine::Label> m_TxtTitle;
    engine::Ref<engine::Button> m_Btn_Cover;
    engine::Ref<HeroShow> Hero;

    /// Leads on, or only closes the map when the player just looks at it.
    std::function<void()> OnGoOn;

    /// First it shows the stop that is over, then it breaks that and goes on to the next. `isInBattle`: he only looks.
    engine::Task<> Init(bool isInBattle, bool isChoiceRoute);

    void Created() override;

private:
    bool IsTop() const;
    const PathPoints::Points& Points() const { return IsTop() ? m_TopPathPoints : m_BottomPathPoints; }
    engine::Task<> RefreshItemList(int showing);
    void ShowHero(int showing, bool isOnHisWay);
    void FillRoad(int showing, float seconds);
    void Btn_CoverEvent();

    int m_Opening = 0;
    bool m_HasGoneOn = false;  ///< once is enough
};

}  // namespace forms
