#pragma once

#include "engine/ui/Selectable.h"

namespace engine {

/// A value on a line, set by dragging. Its bar and knob are elements below it.
class Slider : public Selectable, public DragHandler {
public:
    Slider() { moves = false; }

    float min = 0, max = 1;
    bool wholeNumbers = false;
    bool vertical = false;  ///< grows upwards
    /// Off: it only shows a value, as bars do.
    bool takesPointer = true;
    /// Stretched from the beginning of the line to the value.
    Ref<RectTransform> bar;
    /// Centred on the value.
    Ref<RectTransform> knob;
    /// Also tells of values that code sets.
    Signal<float> Changed;

    float Value() const { return m_Value; }
    void Set(float value);
    void SetQuietly(float value);
    /// From 0 to 1.
    float Share() const { return max > min ? (m_Value - min) / (max - min) : 0; }
    /// Shows the value anew after `min`, `max` or the elements were changed.
    void Refresh();

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

private:
    void Follow(const PointerEvent& event);

    float m_Value = 0;
};

/// Where a scroll view stands, and how much of its content is seen.
class Scrollbar : public Selectable, public DragHandler {
public:
    Scrollbar() { moves = false; }

    bool vertical = true;
    /// Covers the part that is seen.
    Ref<RectTransform> handle;
    Signal<float> Changed;

    /// 0 is the left or lower end, 1 the other.
    float Value() const { return m_Value; }
    void Set(float value);
    /// The share of the content that is seen.
    float Part() const { return m_Part; }
    void SetPart(float part);
    void SetQuietly(float value);

    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

private:
    void Refresh();
    float At(const PointerEvent& event) const;

    float m_Value = 0, m_Part = 1, m_Grip = 0;
};

}  // namespace engine
