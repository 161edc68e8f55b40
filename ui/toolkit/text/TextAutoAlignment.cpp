#include "ui/toolkit/text/TextAutoAlignment.h"

#include <cmath>

#include "engine/ui/Parts.h"

namespace toolkit {

static const engine::Part<TextAutoAlignment> Known("TextAutoAlignment", [](auto& part) {
    part("m_Alignmenthight", &TextAutoAlignment::m_Alignmenthight);
});

void TextAutoAlignment::UpdateTextAlignment() {
    auto* label = Owner().Get<engine::Label>();
    const float height = label->Area().Height();
    if (std::abs(height - _lastHeight) < 1) return;
    _lastHeight = height;
    const bool isLong = height > m_Alignmenthight;
    label->Restyle([isLong](engine::TextStyle& style) {
        style.alignX = isLong ? engine::AlignX::Left : engine::AlignX::Centre;
        style.alignY = engine::AlignY::Middle;
    });
}

}  // namespace toolkit
