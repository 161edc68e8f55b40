#pragma once

#include "engine/core/Flow.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace battle {

/// A part of the screen that slides out of sight, fading, or aside, and back. It belongs on a `<group>`, which knows
/// how far:
///
///     <group name="TablePanel" parts="DeckAnim" hidePoint="0,-330">
class DeckAnim : public engine::Component {
public:
    /// From its place in the layout to where it hides.
    engine::Vector2 hidePoint;
    float duration = 0.5f;
    bool fades = true;

    engine::Task<> ShowDeckAnim() { return Slide(true); }
    engine::Task<> HideDeckAnim() { return Slide(false); }
    // At once
    void SetShowPoint() { Put(1); }
    void SetHidePoint() { Put(0); }

    void Created() override;

protected:
    /// 0 is out of sight, 1 is in its place.
    virtual void Put(float shown);

private:
    engine::Task<> Slide(bool isShown);

    engine::Vector2 m_ShowPoint;
    float m_Shown = 1;
};

/// The table itself, on which the stage stands: both sink together.
class SinkingTable : public DeckAnim {
public:
    void Disabled() override;

protected:
    void Put(float shown) override;
};

}  // namespace battle
