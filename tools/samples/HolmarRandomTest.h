#pragma once

#include <vector>

#include "engine/art/Puppet.h"

namespace tools {

/// Dresses a figure of its own with parts of two others, drawn at random.
class HolmarRandomTest : public engine::Component {
public:
    engine::Ref<engine::Puppet> first, second;

    void SpawnRandom();
    /// Null before the first time.
    engine::Puppet* Dressed() const { return m_Dressed.Get(); }

private:
    engine::Ref<engine::Puppet> m_Dressed;
    std::vector<engine::Puppet::Source> _allPathDataList;
};

}  // namespace tools
