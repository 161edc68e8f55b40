#include "ui/toolkit/lists/FixGoneScrollRect.h"

#include <cmath>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/ui/Parts.h"

namespace toolkit {

static const engine::Part<FixGoneScrollRect> Known("FixGoneScrollRect", [](auto&) {});

void FixGoneScrollRect::SetContentAnchoredPosition(engine::Vector2 position) {
    if (std::isnan(position.x) || std::isnan(position.y)) return;
    ScrollView::SetContentAnchoredPosition(position);
}

void FixGoneScrollRect::LateStep() {
    const double time = engine::Application::The().Clock().Time(engine::TimeKind::Real);
    if (time <= 0) {
        boot::Logger::Debug(fmt::format("{}", time));
        return;
    }
    ScrollView::LateStep();
}

}  // namespace toolkit
