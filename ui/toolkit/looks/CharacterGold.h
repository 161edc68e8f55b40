#pragma once

#include <functional>
#include <string>

#include "engine/motion/Tween.h"
#include "engine/ui/Label.h"

namespace toolkit {

/// The gold of a hero or an enemy, below the figure. Each change floats up as a number and makes the coin hop.
class CharacterGold : public engine::Component {
public:
    engine::Ref<engine::Object> Icon;
    engine::Ref<engine::Label> goldText;

    /// Who makes floating numbers puts them here: at a place of the world, the text before the number, its colour.
    using FloatingNumber =
        std::function<void(engine::Vector3 place, int number, const std::string& leftText, engine::Color color)>;
    static inline FloatingNumber SpawnNumber;

    /// The first time nothing floats.
    void SetGold(int gold, bool isFirstInit);

private:
    engine::Tween _tween;
    int _lastGold = 0;
};

}  // namespace toolkit
