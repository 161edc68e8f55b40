#pragma once

#include <vector>

#include "engine/scene/Object.h"

namespace tools {

/// Holds all floating texts, below all forms. They lie in the order in which they came; those that are added to its
/// list lie by distance. `UIExtension::GetShootTextRoot<ShootTextRoot>()`
class ShootTextRoot : public engine::Component {
public:
    void AddShootText(engine::Object& text) { m_ShootText.emplace_back(&text); }
    void RemoveShootText(const engine::Object& text) { std::erase(m_ShootText, &text); }

    void Attached() override;
    void Step() override;

private:
    std::vector<engine::Ref<engine::Object>> m_ShootText;
};

}  // namespace tools
