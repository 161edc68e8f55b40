#pragma once

#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

/// Draws the elements below it. Canvases of a higher order cover those of a lower one, wherever they hang.
///
/// A canvas below another one draws in its parent's order, at its place in the tree, until `ownOrder` is set. The
/// topmost one decides which camera shows it.
class Canvas : public Component {
public:
    bool ownOrder = false;
    int order = 0;
    /// Off: the pointer finds nothing of what belongs to this canvas.
    bool catchesPointer = true;
    /// Only for topmost ones: it stands in the world and is seen by the main camera, as bars above figures are.
    bool inWorld = false;

    /// The canvas around it, or null.
    Canvas* Outer() const;
    Canvas& Topmost();
    /// The order in which its elements are drawn: its own or that of the canvas around it.
    int DrawnOrder() const;

    void Enabled() override;
    void Disabled() override;
};

/// All below it is drawn as one thing: nothing else comes between its pieces, whatever orders they have among
/// themselves. Its own order counts among its neighbours in the same canvas or group; those without a group have 0.
class SortingGroup : public Component {
public:
    int order = 0;
};

/// Acts on an element and all below it: how opaque and how dark they are, and what the pointer may do with them.
class CanvasGroup : public Component {
public:
    float opacity = 1;
    /// From 0 to 1: all of it lies in the dark, also what reaches out of its element.
    float shade = 0;
    /// Off: buttons and other controls are barred.
    bool interactable = true;
    /// Off: the pointer goes through to what lies behind.
    bool catchesPointer = true;
    /// Begins anew: groups further up don't count.
    bool alone = false;

    /// All groups from this object upwards together.
    struct Sum {
        float opacity = 1;
        bool interactable = true, catchesPointer = true;
    };
    static Sum Above(const engine::Object& object);
};

/// Sits on the topmost canvas of the screen and gives it a fixed width in units, whatever the screen.
///
/// 1920 x 1080 fill a screen of that shape. A longer phone sees less height (1920 x 886), and everything is larger in
/// turn; a squarer screen sees more. Below a height of 810 forms would have no room, so still longer screens see
/// more width instead.
class CanvasScaler : public Component {
public:
    Vector2 Reference() const { return m_Reference; }
    void SetReference(Vector2 resolution);
    /// How large one of its units is against those of the screen.
    float Scale() const;

    void Attached() override;
    void Enabled() override { Fit(); }
    void LateStep() override;
    /// Takes over the size of the screen; happens by itself when that changes.
    void Fit();

private:
    static constexpr float LeastHeight = 0.75f;  // of the reference's

    Vector2 m_Reference{1920, 1080};
    int m_Seen = 0;
};

/// Makes a part of a form smaller on screens that are lower than 1080 units: the bars above and below it keep their
/// size and their distance, and it fits between them.
class ShrinkToFit : public Component {
public:
    /// The size of what is around it and its own on a screen of 1920 x 1080, where it stands now.
    void Remember(Vector2 room, Vector2 size);
    /// Only as far as the first element in it needs, which stands in its middle.
    bool byContents = false;
    void Enabled() override { Fit(); }
    void LateStep() override { Fit(); }

private:
    void Fit();

    float m_Above = 0, m_Below = 0, m_Height = 0;
    Vector2 m_Seen{-1, -1};  // heights of what is around it and of what it holds
    Vector3 m_Scale{1, 1, 1};
};

/// Shares of the screen's width and height that are covered.
struct ScreenMargins {
    float left = 0, top = 0, right = 0, bottom = 0;
    constexpr bool operator==(const ScreenMargins&) const = default;
};

/// Fills its parent but for the parts of the screen that notches and rounded corners cover.
class SafeArea : public Component {
public:
    /// What the device says. The same for all.
    static void Set(const ScreenMargins& margins);

    void Enabled() override { Fit(); }
    void LateStep() override;

private:
    void Fit();

    static inline ScreenMargins s_Margins;
    ScreenMargins m_Seen;
};

}  // namespace engine
