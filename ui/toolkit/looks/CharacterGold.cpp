#include "ui/toolkit/looks/CharacterGold.h"

#include <cstdlib>

#include "engine/ui/Parts.h"

namespace toolkit {

using engine::Tween;

static const engine::Part<CharacterGold> Known("CharacterGold", [](auto& part) {
    part("Icon", &CharacterGold::Icon)("goldText", &CharacterGold::goldText);
});

void CharacterGold::SetGold(int gold, bool isFirstInit) {
    const int change = gold - _lastGold;
    if (!isFirstInit && change != 0 && SpawnNumber) {
        const engine::Color yellow{1, 235 / 255.0f, 4 / 255.0f, 1};
        SpawnNumber(goldText->Owner().WorldPosition(), std::abs(change), change > 0 ? "<sprite=1>+" : "<sprite=1>-",
                    yellow);
    }
    _lastGold = gold;
    goldText->SetText(std::to_string(gold));
    _tween.Kill();
    Icon->SetScale({1, 1, 1});
    _tween = Tween::Scale(Icon, 2, 0.3f).Yoyo(2).Ease(engine::Ease::InOutSine).ForShow();
}

}  // namespace toolkit
