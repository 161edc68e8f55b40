#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace online {

/// Whether the player may play now: minors may only at certain hours. The rules are switched off, so everybody may.
/// This stands in for the check of names and ages, the hours and the breaks, which nobody asks for yet.
class AntiAddictionManager : public engine::FrameworkComponent {
public:
    /// Tells at once whether the game may begin.
    void InitAndShowLoginTips(const std::function<void(bool mayPlay)>& callback);
};

}  // namespace online
