#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/lists/CommonItemList.h"
#include "ui/toolkit/looks/CharacterGold.h"

namespace game {

/// The panel at the feet of a hero, an enemy or somebody met on the way. Whoever owns it fills it; by itself it only
/// says what gold and fuel are.
class CharacterUIComponent : public engine::Component {
public:
    using Element = engine::Ref<engine::Object>;

    Element Health;
    engine::Ref<engine::Slider> HPSlider;
    engine::Ref<engine::RichLabel> HPText, textDamageReduce;
    Element fuelObj;
    engine::Ref<engine::RichLabel> fuelText;
    Element damageReduceObj;
    engine::Ref<toolkit::CharacterGold> characterGold;
    Element characterGoldHoverTipTrigger;
    engine::Ref<toolkit::CommonItemList> BuffItemList;
    Element TipsPoint;                  ///< beside which the tip of the whole figure stands
    Element PlayerCircle, EnemyCircle;  ///< whose side he is on
    Element HoverTipTrigger;            ///< has the tip of the panel
    Element characterFuelHoverTipTrigger;
    Element PvpRoot;
    engine::Ref<engine::RichLabel> PvpCupCount, PvpPlayerName;

    /// Lets keys and gamepads reach the panel from a form: its elements become that row of the form's first page.
    void AddHandleKeysRow(int customRow, toolkit::HandleKeysConfigList& handleKeysConfigList);

    void Enabled() override;
};

}  // namespace game
