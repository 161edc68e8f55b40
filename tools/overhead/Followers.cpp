#include "tools/overhead/Followers.h"

#include <algorithm>

#include "engine/ui/Picture.h"
#include "engine/ui/RectTransform.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/CameraComponent.h"

namespace tools {

using engine::Object;
using engine::Vector3;

void PutNearestOnTop(std::vector<engine::Ref<Object>>& elements) {
    std::erase(elements, nullptr);
    const engine::Camera* eye = runtime::GameEntry::Camera().CurUseCamera();
    if (!eye) return;
    std::ranges::stable_sort(elements, {}, [&](const engine::Ref<Object>& element) {
        const auto* follower = element->Get<Follower>();
        Object& at = follower && follower->followed ? *follower->followed : *element;
        const Vector3 way = at.WorldPosition() - eye->Owner().WorldPosition();
        return way.Dot(way);
    });
    const int count = static_cast<int>(elements.size());
    for (int i = 0; i < count; ++i) {
        if (elements[i]->SiblingIndex() != count - 1 - i) elements[i]->SetSiblingIndex(count - 1 - i);
    }
}

Heights HeightsOf(Object& thing) {
    const auto* body = thing.GetInChildren<engine::TouchArea>();
    if (!body) return {thing.WorldPosition(), thing.WorldPosition()};
    const auto corners = body->Area().WorldCorners();
    return {(corners[1] + corners[2]) / 2, (corners[0] + corners[3]) / 2};
}

}  // namespace tools
