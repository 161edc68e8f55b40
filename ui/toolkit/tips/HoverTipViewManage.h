#pragma once

#include "engine/scene/Object.h"
#include "engine/ui/UIComponent.h"
#include "ui/toolkit/tips/HoverTipView.h"

namespace toolkit {

/// Shows tips in the one panel that all of them share: `CustomGameEntry::Get<HoverTipViewManage>()`. A new tip takes
/// the place of the one before, and every press and every form that opens or closes hides it. Elements have theirs by a
/// `HoverTipTrigger`.
///
/// The panel loads with the game; until then, nothing is shown.
class HoverTipViewManage : public engine::FrameworkComponent {
public:
    /// Beside an element of the screen or of the stage, at least so high over the screen's lower edge.
    void CreateHoverTip(HoverTipEntries data, const engine::Object& element, float lowest = 0);
    /// Beside whatever stands at that place in the world of the screen's camera, that many units wide.
    void CreateHoverTip(HoverTipEntries data, engine::Vector3 uiCanvasWs, float uiWidth, float lowest = 0);
    /// A title and a text, for something on the stage that is no element.
    void CreateHoverTipMainCamera(const engine::Object& tf, const std::string& title, const std::string& content,
                                  float offsetX);
    void HideTip();
    /// So often somebody has pressed anything. Who has done so wants no tip of what lies under the mouse any more.
    int Presses() const { return m_Presses; }
    /// Null until it has loaded.
    toolkit::HoverTipView* HoverTipView() const { return m_View.Get(); }

    void Created() override;

private:
    void OnFormClosed(const engine::Value& sender, const std::shared_ptr<engine::UIFormClosed>& form);

    engine::Ref<toolkit::HoverTipView> m_View;
    int m_Presses = 0;
};

}  // namespace toolkit
