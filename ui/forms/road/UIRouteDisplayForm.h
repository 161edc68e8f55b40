#pragma once

#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// The chosen road alone: its stops stand in a row, and a light goes from one to the next. Nothing in the game opens
/// it; the map has a display of its own. Opened with true, the player only looks.
class UIRouteDisplayForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Cover;
    engine::Ref<toolkit::CommonItemList> m_RouteItemList, m_WorldRouteItemList;
    engine::Ref<engine::Picture> m_LightGo;
    engine::Ref<engine::Label> m_TxtTitle;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    engine::Task<> DoLightAnimation();
    engine::Task<> RefreshItemList(int showing);
    void Btn_CoverEvent();

    bool _isInBattle = false, _isAnimating = false;
};

}  // namespace forms
