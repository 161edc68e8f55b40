/*
 * Mixes the sources of two figures into a third, which the first call of SpawnRandom creates and
 * later calls dress again.
 */
#include "tools/samples/HolmarRandomTest.h"

#include "engine/core/Random.h"
#include "engine/ui/Parts.h"

namespace tools {

static const engine::Part<HolmarRandomTest> Known("HolmarRandomTest", [](auto& part) {
    part("first", &HolmarRandomTest::first)("second", &HolmarRandomTest::second);
});

void HolmarRandomTest::SpawnRandom() {
    if (!m_Dressed) m_Dressed = engine::Puppet::Create("SpritePrefab", &Owner()).Get<engine::Puppet>();
    if (!first || !second) return;
    const auto ones = first->Sources(), others = second->Sources();
    _allPathDataList.clear();
    // Sources are paired by index up to the end of the shorter list: with 5 and 3 of them, three
    // are drawn.
    for (std::size_t i = 0; i < std::min(ones.size(), others.size()); ++i) {
        const bool isOne = engine::RandomOf(engine::RandomStream::Pictures).NextDouble() > 0.5;
        _allPathDataList.push_back(isOne ? ones[i] : others[i]);
    }
    m_Dressed->Dress(_allPathDataList);
}

}  // namespace tools
