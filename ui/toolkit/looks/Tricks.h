#pragma once

#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"

namespace toolkit {

/// Now and then one of the figures below does one of its movements, never the same figure twice in a row.
class Tricks : public engine::Component {
public:
    std::vector<std::string> clips;
    /// Seconds of rest between two tricks.
    float least = 2, most = 5;

    void Enabled() override;

private:
    engine::Task<> Play();
};

}  // namespace toolkit
