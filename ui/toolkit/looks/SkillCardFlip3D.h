#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Picture.h"

namespace toolkit {

/// A card that turns over in space: it rises, glows, shows its other face and lies down again. Turned back half-way, it
/// begins anew.
///
///     <box parts="SkillCardFlip3D"> <box name="cardTransform"> <box name="frontImage"/> <box name="backImage"/> </box>
///     </box>
class SkillCardFlip3D : public engine::Component {
public:
    engine::Ref<engine::Object> cardTransform, frontImage, backImage;
    engine::Ref<engine::Picture> glowEffect;  ///< may be missing
    /// How it moves: it is higher and larger in the middle of a flip.
    struct Flip {
        float Duration, HoverHeight, ScaleMultiplier;
        engine::Color GlowColor;
    };
    Flip ToFront{0.7f, 40, 1.25f, {1, 0.8f, 0.3f, 0.8f}}, ToBack{0.7f, -30, 0.8f, {0.3f, 0.6f, 1, 0.8f}};

    bool IsFrontShowing() const { return m_IsFront; }
    void FlipToFront() { Turn(true); }
    void FlipToBack() { Turn(false); }
    // At once, without a sound
    void SetToFront() { Put(true); }
    void SetToBack() { Put(false); }

    void Created() override;

private:
    void Turn(bool toFront);
    void Put(bool front);
    void ShowFace(bool front);

    bool m_IsFront = true;
    engine::Vector3 m_Place, m_Scale;
    engine::Sequence m_Flip;
};

}  // namespace toolkit
