#pragma once

#include "config/rows/SkillRows.h"
#include "engine/data/Enum.h"
#include "game/base/Observer.h"

namespace game {

class BuffBase;
class TriggerEventArgs;

ENUM(TriggerContentType, SKill, Buff, MonsterSKill);

/// What one skill or buff waits for: a row of the triggers, and how often it has come so far.
class Trigger {
public:
    /// A missing row is logged; such a trigger never fires.
    Trigger(int id, TriggerContentType contentType, ObserverRef ownerObserver);

    int Id() const { return m_Id; }
    const config::Trigger_Config* TriggerConfig() const { return m_TriggerConfig; }
    config::SkillTriggerType TriggerType() const;

    /// Whether the event fires it. Each fitting event is counted, and only each `TriggerCount`-th one fires. A buff's
    /// trigger is asked together with its buff.
    bool CheckTrigger(const TriggerEventArgs& args, int triggerId, const BuffBase* buffBase);

    /// Fitting events since it last fired.
    int CurrentTriggerCount = 0;

private:
    bool CheckTriggerCount();
    bool IsAbout(const TriggerEventArgs& args, config::TargetType target) const;

    int m_Id;
    TriggerContentType m_ContentType;
    ObserverRef m_OwnerObserver;
    const config::Trigger_Config* m_TriggerConfig;
};

}  // namespace game
