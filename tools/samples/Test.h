#pragma once

#include "engine/core/Flow.h"
#include "engine/ui/Layouts.h"
#include "game/battle/effects/DamageNumber.h"
#include "ui/toolkit/text/TypewriterEffect.h"

namespace tools {

/// Beside a floating number: what to try it with.
struct DemoNumberSettings : engine::Component {
    float numberRange = 100;  ///< the largest, and the rarest
    bool showsDecimals = false;
    engine::Color color = engine::Color::Hex(0xC8433A);
    float size = 1;

    void Apply(game::DamageNumber& number) const;
};

/// Tries out texts: floating numbers where the mouse is pressed, one a click with the left button and a stream with the
/// right one, and a text that is written word by word.
class Test : public engine::Component {
public:
    std::shared_ptr<engine::Template> numberPrefab;
    engine::Ref<toolkit::TypewriterEffect> TypewriterEffect;

    void Shoot();
    engine::Task<> TypewriterEffectTest();

    void Started() override;
    void Step() override;

private:
    engine::Ref<game::DamageNumber> m_Template;
    engine::Ref<DemoNumberSettings> currentSettings;
    double nextShotTime = 0;
};

}  // namespace tools
