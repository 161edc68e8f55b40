#include "online/store/LocalAchievement.h"

#include <utility>

#include "boot/log/Logger.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"

namespace online {

using boot::Logger;

void LocalAchievement::InitAchievement() {
    Logger::Error("LocalAchievement.InitAchievement 没实现");
}
void LocalAchievement::DestroyAchievement() {
    Logger::Error("LocalAchievement.DestroyAchievement 没实现");
}
bool LocalAchievement::HasAchieved(const std::string&) {
    Logger::Info("LocalAchievement.HasAchieved 没实现");
    return false;
}
void LocalAchievement::SetAchievement(const std::string&) {
    Logger::Info("LocalAchievement.SetAchievement 没实现");
}
std::int32_t LocalAchievement::GetAchievementStep(const std::string&) {
    Logger::Info("LocalAchievement.GetAchievementStep 没实现");
    return 0;
}
void LocalAchievement::ClearAchievement(const std::string&) {
    Logger::Info("LocalAchievement.ClearAchievement 没实现");
}
void LocalAchievement::OnInitSuccess() {
    Logger::Info("LocalAchievement.OnInitSuccess 没实现");
    if (std::exchange(_bInited, true)) return;
    runtime::GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_ACHIEVE_INITIALIZED);
}

}  // namespace online
