#include "game/duel/events/TriggerEventArgs.h"

#include "game/buff/BuffBase.h"

namespace game {

namespace {

int lastSerialId = 0;

}  // namespace

int TriggerEventArgs::LastSerialId() {
    return lastSerialId;
}

std::shared_ptr<TriggerEventArgs> TriggerEventArgs::Create(ObserverRef triggerObserver,
                                                           config::SkillTriggerType triggerType, engine::Value userData,
                                                           int sKillId, std::shared_ptr<BuffBase> triggerBuff) {
    auto args = engine::ReferencePool::Acquire<TriggerEventArgs>();
    args->TriggerObserver = std::move(triggerObserver);
    args->TriggerType = triggerType;
    args->UserData = std::move(userData);
    args->SKillId = sKillId;
    args->TriggerBuff = std::move(triggerBuff);
    args->SerialId = ++lastSerialId;
    return args;
}

void TriggerEventArgs::Clear() {
    TriggerType = config::SkillTriggerType::None;
    TriggerObserver = nullptr;
    SKillId = 0;
    TriggerBuff = nullptr;
    UserData = {};
}

}  // namespace game
