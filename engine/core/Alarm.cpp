#include "engine/core/Alarm.h"

namespace engine {

/// Most belong to the end, where the search begins.
void Alarm::Set(Clock& clock, TimeKind kind, Clock::Nanoseconds moment) {
    Stop();
    m_Moment = moment;
    Link& alarms = clock.Of(kind).alarms;
    Link* before = alarms.before;
    while (before != &alarms && At(*before).m_Moment > moment) before = before->before;
    PutBefore(*before->after);
}

}  // namespace engine
