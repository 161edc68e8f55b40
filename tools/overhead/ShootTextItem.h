#pragma once

#include <string>
#include <vector>

#include "engine/data/Enum.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace tools {

/// `Burst` begins larger.
ENUM(TextAnimationType, None, Normal, Burst);
ENUM(TextMoveType, None, Up, Down, Left, Right, LeftUp, LeftDown, RightUp, RightDown, LeftParabola, RightParabola);
/// As one text, or with a picture for each character.
ENUM(TextShowComponentType, Text, Image);

/// A wish for a floating text.
struct ShootTextInfo {
    std::string content;
    TextAnimationType animationType{};
    TextMoveType moveType{};
    float delayMoveTime = 0;                    ///< seconds
    engine::Ref<engine::Object> cacheTranform;  ///< what it floats over
    float initializedVerticalPositionOffset = 0, initializedHorizontalPositionOffset = 0;
    TextShowComponentType textShowComponentType{};
};

/// One floating text while it is seen. `ShootText` moves it.
class ShootTextItem : public engine::Component {
public:
    std::string content;
    TextMoveType moveType{};
    TextAnimationType animationType{};
    double delayMoveTime = 0;  ///< game time from which it moves
    engine::Ref<engine::Object> cacheTranform;
    float initializedVerticalPositionOffset = 0, initializedHorizontalPositionOffset = 0;
    double fadeCurveTime = 0, xMoveOffeset = 0, yMoveOffeset = 0;
    bool isMove = false;

    /// Once its contents are in it.
    void SetInfo(const ShootTextInfo& info);
    /// Of its contents, against the size that they began with.
    void ChangeScale(float scale);
    void ChangeAlpha(float alpha) { canvasGroup->opacity = alpha; }
    float Alpha() const { return canvasGroup->opacity; }
    engine::RectTransform& Area() const { return *rectTransform; }

    void Started() override;

private:
    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<engine::RectTransform> rectTransform;
    std::vector<engine::Ref<engine::RectTransform>> childTransformGroup;
    std::vector<engine::Vector2> sizeDeltaGroup;
};

}  // namespace tools
