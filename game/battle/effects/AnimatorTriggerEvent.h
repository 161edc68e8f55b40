#pragma once

#include <string>

#include "engine/motion/ClipRun.h"
#include "engine/scene/Component.h"
#include "game/base/CampType.h"

namespace game {

/// Beside the animator of a large figure: the sounds that its clips call for, other ones for each side.
///
/// Its owner stands five objects further up: "PhantomFigure/FIGURE/pos/scale/stand" below the hero.
class AnimatorTriggerEvent : public engine::Component, public engine::ClipListener {
public:
    /// 0 is no sound; sides other than the two have none.
    void PlaySound(int playerSoundId, int enemySoundId);
    /// `birth`, `dead`, `attack`, `vsstar`, `vsdush` and "stand001audio…"; clips may call others, which do nothing.
    void OnClipEvent(const std::string& name) override;

    void Created() override;

private:
    engine::Object* OwnerOfFigure() const;

    CampType _campType = CampType::None;
};

}  // namespace game
