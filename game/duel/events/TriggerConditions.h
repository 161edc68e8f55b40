#pragma once

#include "config/rows/SkillRows.h"
#include "game/base/CampType.h"

namespace game {

class BuffBase;
class TriggerEventArgs;

/// Whether the duel stands as the trigger's row asks, seen from that side, and whether the event brings what the row
/// names: a buff, a card, its points.
bool CheckTriggerAttributeOperator(const config::Trigger_Config& trigger, const TriggerEventArgs& args,
                                   const BuffBase* currentBuff, CampType side);
/// By the row's `Operator` and `Amount`.
bool CheckOperator(int value, const config::Trigger_Config& trigger);

}  // namespace game
