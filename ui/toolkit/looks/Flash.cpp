#include "ui/toolkit/looks/Flash.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Object.h"

namespace toolkit {

void Flash(engine::Picture& copy) {
    constexpr float Seconds = 1;
    engine::Object& object = copy.Owner();
    engine::Tween::KillAll(object);
    object.SetActive(true);
    engine::Tween::Value(object, 0.0f, 1, Seconds, [&copy](float done) {
        copy.color.a = 1 - done * done;
        const float size = 1 + 0.8f * done;
        copy.Owner().SetScale({size, size, 1});
    }).OnEnd([&copy] { copy.Owner().SetActive(false); });
}

}  // namespace toolkit
