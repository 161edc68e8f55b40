#include "ui/toolkit/text/TextWaveMove.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/ui/Parts.h"

namespace toolkit {

static const engine::Part<TextWaveMove> Known("TextWaveMove", [](auto& part) {
    using Wave = TextWaveMove;
    part("StartIndex", &Wave::StartIndex)("EndIndex", &Wave::EndIndex);
    part("Speed", &Wave::Speed)("Density", &Wave::Density)("Magnitude", &Wave::Magnitude);
});

void TextWaveMove::Created() {
    m_Begun = engine::Application::The().Clock().Time();
    const engine::Ref<TextWaveMove> self(this);
    Owner().Get<engine::Label>()->change = [self](auto& vertices) {
        if (self && self->IsAwake()) self->Move(vertices);
    };
}

void TextWaveMove::Move(std::vector<engine::TextVertex>& vertices) const {
    constexpr int Corners = 6;
    const auto time = static_cast<float>(engine::Application::The().Clock().Time() - m_Begun);
    const int end = std::min(EndIndex, static_cast<int>(vertices.size()) / Corners);
    for (int k = std::max(StartIndex, 0); k < end; ++k) {
        const float up = Magnitude * std::sin(time * Speed + Density * static_cast<float>(k));
        for (int i = 0; i < Corners; ++i) {
            auto& place = vertices[k * Corners + i].place;
            place = place + engine::Vector3{1, up, 1};
        }
    }
}

}  // namespace toolkit
