#pragma once

#include <optional>
#include <string_view>

namespace engine {

/// How a change gets from its start to its end. In: slow at first, Out: slow at last. Back goes a little past the end,
/// Elastic swings about it, Bounce falls onto it.
enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
};

/// How much of the change is done when this part of the time has passed. Exactly 0 at 0 and 1 at 1.
float Eased(Ease ease, float time);

/// By its name, "OutBack".
std::optional<Ease> FindEase(std::string_view name);

}  // namespace engine
