#pragma once

#include "config/rows/RuleRows.h"
#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace game {

class GuideItem;

/// What shows a step of the tutorial: all is dark but for one element. It is the form with the id `UIGuideForm`.
class GuideOverlay : public runtime::UIFixBaseForm {
public:
    virtual void CreateRectangeMaskForUI(GuideItem* target) = 0;
    virtual void CreateCircleMaskForUI(GuideItem* target) = 0;
    virtual void CreateCircleRectangleMaskForUI(GuideItem* target) = 0;
};

/// Marks what a step of the tutorial points at, and knows how the step goes on:
///
///     <box name="Glass"><part type="GuideItem" m_GuideId="3" m_IsPause="true"/></box>
///     <box name="Guides"><part type="GuideItem" m_GuideId="7" PointsAt="standBtn" m_BtnConfirm="standBtn"/></box>
///
/// Of several for one step, the one that was switched on last counts.
class GuideItem : public engine::Component {
public:
    enum class GuideShapeType { Rectangle, Circle, RectangleCircle };

    int m_GuideId = 0;
    GuideShapeType m_GuideShapeType = GuideShapeType::RectangleCircle;
    /// An element elsewhere in the layout; its own object when there is none.
    engine::Ref<engine::RectTransform> PointsAt;
    /// Or the enemy's hero on the stage.
    bool IsEnemy = false;
    /// The moment only counts while this is shown.
    engine::Ref<engine::Object> OnlyWith;
    /// The element's own button goes on. Without one, the overlay has a button for that.
    engine::Ref<engine::Button> m_BtnConfirm;
    /// The game stands still meanwhile.
    bool m_IsPause = false;
    /// Seconds until its step is shown, so that what just happened can settle.
    float Wait = 0;
    /// Where the words hang; by itself, at the upper left corner.
    engine::Ref<engine::Object> m_DesPos;
    /// When it is switched on again, what it answers with is taken anew.
    bool m_IsOverlay = false;
    bool IsLtPoint = false;    ///< the words stand below it, for what lies at the top of the screen
    bool IsDraggable = false;  ///< it wants to be dragged
    /// The number of a text that is for those who play by finger.
    int ForFingers = 0;

    /// Its step is shown here, and nowhere else.
    bool IsValid = false;

    int GuideId() const { return m_GuideId; }
    /// What it points at; null when there is nothing with a rectangle.
    const engine::RectTransform* Area() const;
    /// It can be seen.
    bool IsShown() const;
    /// It can be done, too: its button isn't barred.
    bool IsPossible() const { return IsShown() && (!m_BtnConfirm || m_BtnConfirm->CanAct()); }
    bool HasButtonConfirm() const { return m_BtnConfirm.Get(); }
    engine::Object* GetDesPos() const { return m_DesPos.Get(); }

    /// Opens the overlay on it. Whoever was quicker than that sees what is due by then, or nothing.
    engine::Task<> TriggerGuide();
    /// Leaves all dark but for where it is seen just now.
    void ShowOn(GuideOverlay& overlay);
    /// Whether the player has confirmed that step here. Gives the game its speed back.
    bool TriggerGuideFinished(const config::Tutor_Config& config);
    /// `isActiveTriggerGuideFinished`: he has done already what its button does.
    void TriggerConfirmBySkip(bool isActiveTriggerGuideFinished);
    void OnClickConfirm();
    engine::Value OnRefreshUI(const engine::Value& psender);

    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    static engine::Task<> OpenOverlay(float wait);
    void Resume();

    const config::Tutor_Config* tutorConfig = nullptr;
    bool isClickedConfirm = false;
    bool m_IsAsked = false;  ///< the moment of its step has come
    float gameSpeed = 0;     ///< before it paused the game; 0 when it didn't
};

}  // namespace game
