/*
 * Lays a chain of pieces along a curve from a fixed start to the pointer, anew in each step.
 * `Created` makes the pieces once, and `Step` then only moves, turns and scales them. `Step`
 * indexes the pieces by `MaxCount`, so that number must not grow after creation.
 */
#include "ui/toolkit/looks/ArrowEffectManager.h"

#include <cmath>

#include "engine/core/Application.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"

namespace toolkit {

using engine::Vector3;

static const engine::Part<ArrowEffectManager> Known("ArrowEffectManager", [](auto& part) {
    using Arrow = ArrowEffectManager;
    part("reticleBlock", &Arrow::reticleBlock)("reticleArrow", &Arrow::reticleArrow);
    part("MaxCount", &Arrow::MaxCount)("startPoint", &Arrow::startPoint);
});

void ArrowEffectManager::Created() {
    for (int i = 0; i < MaxCount; ++i) {
        engine::Object& piece = (i < MaxCount - 1 ? reticleBlock : reticleArrow)->Make(&Owner());
        ArrowItemList.emplace_back(&piece);
        if (auto* picture = piece.Get<engine::Picture>()) RendererItemList.emplace_back(picture);
        // Overwritten in each round, so what remains is the animator of the last piece, the head.
        Arrow_anim = piece.Get<engine::Animator>();
    }
}

void ArrowEffectManager::Step() {
    const auto* camera = engine::Get<engine::Ui>().CameraOf(Owner());
    const auto pointer =
        camera ? camera->View().OnPlane(engine::Get<engine::Input>().Pointer(), Owner().World()) : std::nullopt;
    // With fewer than 2 pieces the division by `MaxCount - 1` below would have no meaning.
    if (!pointer || MaxCount < 2) return;
    const Vector3 start = startPoint, end{pointer->x, pointer->y, 0}, way = end - start;
    // The control point that bends the curve. From (0, -300) to (100, 100) the way is (100, 400),
    // which puts it at (-28, 20).
    const Vector3 bow{start.x - way.x * 0.28f, start.y + way.y * 0.8f, start.z};
    Vector3 before;
    for (int i = 0; i < MaxCount; ++i) {
        const float at = static_cast<float>(i) / static_cast<float>(MaxCount - 1);
        // Three blends make a quadratic Bezier curve: `at` 0 gives the start, 1 the pointer.
        const Vector3 place = Lerp(Lerp(start, bow, at), Lerp(bow, end, at), at);
        const float size = 0.3f + 0.5f * at;
        engine::Object& piece = *ArrowItemList[static_cast<std::size_t>(i)];
        piece.SetActive(i != MaxCount - 2);  // a gap before the head
        piece.SetPosition(place);
        piece.SetScale({size, size, size});
        const Vector3 along = place - before;
        // The angle counts from straight up: a step upwards gives 0 degrees, one to the right -90.
        // The first piece has none before it and isn't turned.
        if (i > 0) piece.SetEuler({0, 0, std::atan2(-along.x, along.y) * 180 / static_cast<float>(M_PI)});
        before = place;
    }
}

void ArrowEffectManager::SetIsSelect(bool value) {
    // Stores the value in any case, but goes on only when it changes from false to true, so
    // repeated calls don't trigger the animation again.
    if (std::exchange(isSelect, value) == value || !value) return;
    if (Arrow_anim) Arrow_anim->SetTrigger("select");
}

void ArrowEffectManager::SetColor(bool isSelect) {
    SetIsSelect(isSelect);
    SetColor(isSelect ? engine::Color{1, 0, 0, 1} : engine::Color{});
}

void ArrowEffectManager::SetColor(engine::Color color) {
    for (const auto& picture : RendererItemList) picture->color = color;
}

}  // namespace toolkit
