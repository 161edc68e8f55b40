#pragma once

#include <vector>

#include "engine/core/Application.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

namespace engine {

/// Lines that developers draw over the scene for the running frame.
class DebugLines : public FrameworkComponent {
public:
    struct Line {
        Vector3 from, to;
        Color color;
    };

    void Add(Vector3 from, Vector3 to, Color color) { m_Lines.push_back({from, to, color}); }
    const std::vector<Line>& Lines() const { return m_Lines; }

    void Created() override {
        m_Clearing = Application::The().During(Phase::End, [this] { m_Lines.clear(); });
    }

private:
    std::vector<Line> m_Lines;
    std::shared_ptr<void> m_Clearing;
};

}  // namespace engine
