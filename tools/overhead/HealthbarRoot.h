#pragma once

#include <vector>

#include "engine/scene/Object.h"

namespace tools {

/// Holds all health bars, below all forms. `UIExtension::GetHealthbarRoot<HealthbarRoot>()`
class HealthbarRoot : public engine::Component {
public:
    std::vector<engine::Ref<engine::Object>> healthBars;

    void AddHealthBar(engine::Object& healthBar) { healthBars.emplace_back(&healthBar); }
    void RemoveHealthBar(const engine::Object& healthBar) { std::erase(healthBars, &healthBar); }

    void Attached() override;
    void Step() override;
};

}  // namespace tools
