/*
 * Tells what lies under a point of the screen by asking the Ui for its hits and comparing the
 * names of their owners with a prefix. The tests differ in whether the topmost name counts or any
 * of them.
 */
#include "runtime/forms/InputExtension.h"

#include <algorithm>
#include <vector>

#include "engine/core/Application.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"

namespace runtime {

namespace {

/// The names of the elements under a point, the topmost first.
std::vector<std::string> NamesAt(float x, float y) {
    std::vector<std::string> names;
    // Without a Ui the list stays empty, and all three tests give false.
    if (auto* ui = engine::Find<engine::Ui>()) {
        for (const auto& hit : ui->At({x, y})) names.push_back(hit.graphic->Owner().Name());
    }
    return names;
}

}  // namespace

engine::Vector2 InputExtension::Mouse() {
    return engine::Get<engine::Input>().Pointer();
}

bool InputExtension::Raycast(float x, float y, const std::string& filter) {
    const auto names = NamesAt(x, y);
    // Emptiness is tested first because front() of an empty vector is undefined.
    return !names.empty() && !names.front().starts_with(filter);
}

bool InputExtension::RaycastFilter(float x, float y, const std::string& filter) {
    return std::ranges::any_of(NamesAt(x, y), [&](const std::string& name) { return name.starts_with(filter); });
}

bool InputExtension::RaycastFirstFilter(float x, float y, const std::string& filter) {
    const auto names = NamesAt(x, y);
    return !names.empty() && names.front().starts_with(filter);
}

}  // namespace runtime
