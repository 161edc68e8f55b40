#pragma once

#include <functional>

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"

namespace forms {

/// How much a hero has learned: a bar that fills to his next level.
class ExpProgress : public engine::Component {
public:
    engine::Ref<engine::Slider> m_ProgressBar;
    engine::Ref<engine::Label> m_TxtExp;

    /// Shows that experience, from his first day on.
    void Init(int exp);
    /// He learns something more: after so many seconds the bar fills, once for each level that he reaches.
    void AddExp(int exp, float afterDelay, std::function<void()> callback);

private:
    int _totalExp = 0;
};

}  // namespace forms
