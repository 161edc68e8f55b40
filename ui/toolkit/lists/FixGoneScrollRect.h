#pragma once

#include "engine/ui/ScrollView.h"

namespace toolkit {

/// A scroll view whose content can't be lost: it refuses places that are no numbers.
class FixGoneScrollRect : public engine::ScrollView {
public:
    void SetContentAnchoredPosition(engine::Vector2 position) override;
    void LateStep() override;
};

}  // namespace toolkit
