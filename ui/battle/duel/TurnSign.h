#pragma once

#include "engine/scene/Component.h"

namespace battle {

/// Whose turn it is, on a ribbon over the points of that side. It jumps over when the turn passes, and is away during
/// the deal and the fight.
class TurnSign : public engine::Component {
public:
    // The layout's fields
    engine::Ref<engine::Object> Mine, Theirs, Spilled;
    engine::Ref<engine::Object> Helpless;  ///< spilled, and nothing that he has would help

    void Enabled() override;
    void Step() override;

private:
    /// Null while it is nobody's.
    engine::Object* Now() const;
    void Show(engine::Object* sign);

    engine::Ref<engine::Object> m_Shown;
    int m_EnemyDraws = 0;  // for so many frames
};

}  // namespace battle
