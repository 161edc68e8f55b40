#pragma once

#include "engine/ui/Canvas.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/battle/bar/TitleBar.h"
#include "ui/forms/road/RouteDisplay.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// The map of a run. At the start of a stage the player picks one of two roads here; between the stops it shows how far
/// he has come, and leads him on. Opened with `game::RouteChoiceData` he may also just look at it.
class UIRouteChoiceForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<battle::TitleBar> m_TitleBar;
    engine::Ref<RouteChoiceOuterItem> m_TopOuterItem, m_BottomOuterItem;
    engine::Ref<engine::CanvasGroup> m_RootCoverGo;
    engine::Ref<RouteDisplay> m_RouteDisplay;
    engine::Ref<engine::Object> m_TitleGo, Choice;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnRefocus(const engine::Value& userData) override;

private:
    enum ESelectRoad { Top, Bottom };

    void Show(const engine::Value& userData);
    void NonBattleOpen(bool isChoiceRoute);
    void ShowRoute(bool isChoiceRoute);
    void ShowRoads();
    void AnimationOpen();
    void OnSelectMainLineIds(const std::vector<int>& mainLineIds, ESelectRoad road);
    void GoOn();

    /// Nothing can be chosen while the map comes.
    bool _isAnimationOpenOrClose = false;
    bool _isInBattle = false;
};

}  // namespace forms
