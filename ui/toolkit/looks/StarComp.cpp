#include "ui/toolkit/looks/StarComp.h"

#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"
#include "ui/toolkit/lists/SpawnChildren.h"

namespace toolkit {

static const engine::Part<StarComp> Known("StarComp", [](auto& part) {
    part("m_StarPrefab", &StarComp::m_StarPrefab)("m_StarParent", &StarComp::m_StarParent);
    part("m_EmptyStar", &StarComp::m_EmptyStar)("m_FillStar", &StarComp::m_FillStar);
});

void StarComp::Init(int count) {
    SpawnChildren(*m_StarParent, *m_StarPrefab, count);
}

void StarComp::Init(int count, int maxCount) {
    SpawnChildren(*m_StarParent, *m_StarPrefab, maxCount, [&](int index, engine::Object& star) {
        star.Get<engine::Picture>()->Show(index < count ? m_FillStar : m_EmptyStar);
    });
}

}  // namespace toolkit
