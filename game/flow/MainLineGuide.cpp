#include "game/flow/MainLineGuide.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/flow/GuideItem.h"
#include "game/flow/GuideManager.h"
#include "runtime/saves/GameConfig.h"

namespace game {

using boot::Logger;
using config::Tutor_Config;
using SettingData = runtime::GameConfig::SettingData;

namespace {

bool WasFinished(int guideId) {
    return std::ranges::count(SettingData::FinishedGuideIdList(), guideId) > 0;
}

}  // namespace

void GuideItemData::SetTarget(GuideItem* target) {
    if (m_Target) m_Target->IsValid = false;
    m_Target = target;
    if (m_Target) m_Target->IsValid = true;
}

MainLineGuide::MainLineGuide(int mainlineId) : MainlineId(mainlineId) {
    Init();
}

void MainLineGuide::Init() {
    _GuideQueue.clear();
    for (const auto* step : Tables().TBTutor->DataList()) AddGuide(*step);
    CheckIsFinished();
}

void MainLineGuide::AddGuide(const Tutor_Config& item) {
    if (std::ranges::any_of(_GuideQueue, [&](const auto& step) { return step->TutorConfig->Id == item.Id; })) {
        Logger::Error(fmt::format("AddGuide:{} is repeat", item.Id));
        return;
    }
    if (WasFinished(item.Id)) return;
    _GuideQueue.push_back(std::make_shared<GuideItemData>());
    _GuideQueue.back()->TutorConfig = &item;
}

bool MainLineGuide::CheckIsFinished() {
    const bool isFinished =
        std::ranges::all_of(_GuideQueue, [](const auto& step) { return WasFinished(step->TutorConfig->Id); });
    if (isFinished) IsGuideFinished = true;
    return isFinished;
}

void MainLineGuide::AddTargetLister(const Tutor_Config* tutorConfig, GuideItem* target,
                                    GuideItemData::Trigger onTrigger, bool isOverlay) {
    if (!tutorConfig || !target) {
        Logger::Error(tutorConfig ? "AddTarget:target is null" : "AddTarget:tutorConfig is null");
        return;
    }
    if (IsGuideFinished) return;
    const auto step =
        std::ranges::find(_GuideQueue, tutorConfig->Id, [](const auto& one) { return one->TutorConfig->Id; });
    if (step == _GuideQueue.end() || (!isOverlay && (*step)->Target() == target)) return;
    (*step)->SetTarget(target);
    (*step)->OnTriggerFinished = std::move(onTrigger);
}

void MainLineGuide::TriggerFinished() {
    const auto step = PeekGuide();
    if (!step || !step->Target()) return;
    if (IsGuideFinished) {
        _GuideQueue.clear();
        return;
    }
    if (!step->OnTriggerFinished || !step->OnTriggerFinished(*step->TutorConfig)) return;
    _GuideQueue.pop_front();
    FinishedGuide(step->TutorConfig->Id);
    SettingData::SaveGuide(step->TutorConfig->Id);
}

void MainLineGuide::Note(int guideId) {
    if (!WasFinished(guideId)) SettingData::Data().FinishedGuideIdList.push_back(guideId);
}

void MainLineGuide::FinishedGuide(int guideId) {
    Note(guideId);
    CheckIsFinished();
    Detach(GuideManager::WaitOneFrameTrigger());
}

void MainLineGuide::ForceTriggerFinished() {
    for (const auto& step : _GuideQueue) Note(step->TutorConfig->Id);
    _GuideQueue.clear();
    IsGuideFinished = true;
}

}  // namespace game
