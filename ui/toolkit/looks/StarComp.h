#pragma once

#include <memory>
#include <string>

#include "engine/ui/Layouts.h"

namespace toolkit {

/// A row of stars.
class StarComp : public engine::Component {
public:
    std::shared_ptr<engine::Template> m_StarPrefab;
    engine::Ref<engine::Object> m_StarParent;
    std::string m_EmptyStar = "icon.star grey", m_FillStar = "icon.star";

    void Init(int count);
    /// `maxCount` stars, the first `count` of them filled.
    void Init(int count, int maxCount);
};

}  // namespace toolkit
