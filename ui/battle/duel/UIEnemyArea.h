#pragma once

#include <vector>

#include "boot/events/Listening.h"
#include "boot/forms/UIButtonSuper.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/battle/duel/DeckAnim.h"
#include "ui/battle/duel/EnemyRemainsConponent.h"
#include "ui/battle/duel/SkillItem.h"

namespace battle {

/// The enemy's half of the duel: his piles, what he can do, and in duels with other players his relics.
class UIEnemyArea : public engine::Component {
public:
    using Element = engine::Ref<engine::Object>;

    /// Once for each duel, before the heroes come: his cards lie in their piles then.
    void Init();
    void HideSkillAndRemainsAnim() { SkillAndRemainsAnim->SetHidePoint(); }
    void ShowSkillAndRemainsAnim() { Detach(SkillAndRemainsAnim->ShowDeckAnim()); }

    // The layout's fields
    engine::Ref<engine::Label> drawText, discardText;
    std::vector<engine::Ref<engine::Picture>> darwPileBtnImage;
    Element DrawPile, EnemyRemovePoint;
    engine::Ref<boot::UIButtonSuper> dropPileBtn;
    std::vector<engine::Ref<SkillItem>> skillItems;
    engine::Ref<EnemyRemainsConponent> enemyRemainsConponent;
    engine::Ref<DeckAnim> SkillAndRemainsAnim;

    void Created() override;
    void Enabled() override { Listen({true}); }
    void Disabled() override { Listen({false}); }

private:
    void Listen(boot::Listening to);
    void RefreshUI();
    void InitSkills();
};

}  // namespace battle
