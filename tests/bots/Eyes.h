#pragma once

#include "bots/Sight.h"
#include "config/rows/SkillRows.h"
#include "game/table/Card.h"
#include "game/table/CardChooser.h"

namespace tests {

/// Looks at the running duel, and takes nothing in but what lies open before the player. What he has been shown of the
/// next cards he remembers until they are shuffled.
class Eyes {
public:
    /// Without what he could use.
    Sight Look();
    Question Read(const game::CardChoice& question);
    static Ability Read(const config::Skill_Config& skill);

    /// These cards come next.
    void Remember(const std::vector<game::CardPtr>& shown);

private:
    std::vector<std::string> m_Next;  ///< names of cards
    int m_Stock = 0;                  ///< how many there were when he last looked
};

}  // namespace tests
