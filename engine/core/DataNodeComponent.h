#pragma once

#include <map>
#include <string>

#include "engine/core/Value.h"
#include "engine/scene/Component.h"

namespace engine {

/// Values by path ("Player/Name") that any part of the program may leave for another. Nothing is saved.
class DataNodeComponent : public FrameworkComponent {
public:
    /// Nothing when there is none.
    Value GetData(const std::string& path) const {
        const auto found = m_Values.find(path);
        return found == m_Values.end() ? Value() : found->second;
    }
    void SetData(const std::string& path, Value value) { m_Values[path] = std::move(value); }

private:
    std::map<std::string, Value> m_Values;
};

}  // namespace engine
