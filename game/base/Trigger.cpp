#include "game/base/Trigger.h"

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/SkillTables.h"
#include "game/Game.h"
#include "game/buff/BuffBase.h"
#include "game/buff/BuffManager.h"
#include "game/duel/events/TriggerConditions.h"
#include "game/duel/events/TriggerEventArgs.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using boot::Logger;

namespace {

const config::Trigger_Config* RowOf(int id) {
    const auto* row = Tables().TbTrigger->GetOrDefault(id);
    if (!row) Logger::Error("TriggerConfig is null id:" + std::to_string(id));
    return row;
}

}  // namespace

Trigger::Trigger(int id, TriggerContentType contentType, ObserverRef ownerObserver)
    : m_Id(id), m_ContentType(contentType), m_OwnerObserver(std::move(ownerObserver)), m_TriggerConfig(RowOf(id)) {}

config::SkillTriggerType Trigger::TriggerType() const {
    return m_TriggerConfig ? m_TriggerConfig->TriggerType : config::SkillTriggerType::None;
}

bool Trigger::CheckTrigger(const TriggerEventArgs& args, int triggerId, const BuffBase* buffBase) {
    // Each trigger answers only for its own row, so nothing else has to be looked at.
    if (!m_TriggerConfig || triggerId != m_TriggerConfig->Id) return false;

    // A buff looks at the duel from the side of whoever gave it.
    const bool isBuff = m_ContentType == TriggerContentType::Buff;
    CampType side = isBuff && buffBase ? buffBase->BuffProviderCampType : CampType::None;
    if (side == CampType::None && m_OwnerObserver) side = m_OwnerObserver->TriggerObserverCampType();
    if (!CheckTriggerAttributeOperator(*m_TriggerConfig, args, isBuff ? buffBase : nullptr, side)) return false;

    if (isBuff && args.TriggerBuff && m_TriggerConfig->IsTriggerSelfbuff == 1 &&
        triggerId == args.TriggerBuff->BuffDataConfig().TriggerId) {
        return runtime::CustomGameEntry::Get<BuffManager>().CheckBuffExist(args.TriggerBuff.get()) &&
               CheckTriggerCount();
    }
    return IsAbout(args, m_TriggerConfig->TriggerTarget) && CheckTriggerCount();
}

bool Trigger::IsAbout(const TriggerEventArgs& args, config::TargetType target) const {
    if (args.TriggerObserver == ObserverRef()) return true;  // it is about nobody
    const Observer* about = args.TriggerObserver.Get();
    const Observer* owner = m_OwnerObserver.Get();
    const bool areThere = about && owner;
    const bool isOnOwnSide = areThere && about->TriggerObserverCampType() == owner->TriggerObserverCampType();
    switch (target) {
        case config::TargetType::Own:
            return isOnOwnSide;
        case config::TargetType::Enemy:
            return areThere && !isOnOwnSide;
        case config::TargetType::Self:
            return areThere && about == owner;
        default:
            return true;
    }
}

bool Trigger::CheckTriggerCount() {
    if (++CurrentTriggerCount < m_TriggerConfig->TriggerCount) return false;
    CurrentTriggerCount = 0;
    return true;
}

}  // namespace game
