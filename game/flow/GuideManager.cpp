#include "game/flow/GuideManager.h"

#include "boot/events/MessengerInfo.h"
#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/flow/GuideItem.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"

namespace game {

using config::Tutor_Config;
using engine::Value;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using SettingData = runtime::GameConfig::SettingData;

namespace {

int PresentNode() {
    return Way().CurrentMainLineId();
}

void Tell(boot::EventId event, int guideId) {
    GameEntry::Messenger().SendEvent(event, boot::MessengerInfo::Numbers(guideId));
}

}  // namespace

void GuideManager::Created() {
    // Before the overlay, which closes with the same event.
    GameEntry::Messenger().RegisterEvent(AZorvEventName::EVENT_ON_TRIGGER_GUIDE_FINISHED,
                                         engine::On<&GuideManager::OnTriggerGuideFinished>(this));
}

void GuideManager::Init() {
    m_GuideDic.clear();
    if (!SettingData::IsTutorIsFinished() && !SettingData::FinishedGuideIdList().empty()) {
        SettingData::Data().FinishedGuideIdList.clear();
        SettingData::SaveSetting();
    }
    for (const auto& [mainline, steps] : Tables().TBTutor->GetMainlineGuideDic()) {
        m_GuideDic.try_emplace(mainline, mainline);
    }
    TutorIsFinished();
}

const config::Mainline_Config* GuideManager::GetTutor() {
    return Tables().TBMainline->GetTutor();
}

void GuideManager::TutorIsFinished() {
    _IsTutorIsFinishedChache = SettingData::IsTutorIsFinished();
    if (_IsTutorIsFinishedChache) return;
    const auto* tutor = GetTutor();
    const auto guide = tutor ? m_GuideDic.find(tutor->Id) : m_GuideDic.end();
    _IsTutorIsFinishedChache = guide == m_GuideDic.end() || guide->second.IsGuideFinished;
}

std::shared_ptr<GuideItemData> GuideManager::GetGuideItemData() const {
    if (m_GuideDic.empty()) return nullptr;
    const auto guide = m_GuideDic.find(PresentNode());
    return guide == m_GuideDic.end() ? nullptr : guide->second.PeekGuide();
}

std::shared_ptr<GuideItemData> GuideManager::DueStep(int guideId) const {
    const auto due = GetGuideItemData();
    const bool isMeant = due && due->TutorConfig->Id == guideId && !CheckIsFinished(due->TutorConfig->Mainline);
    return isMeant ? due : nullptr;
}

bool GuideManager::CheckIsFinished(int mainlineId) const {
    const auto guide = m_GuideDic.find(mainlineId);
    return guide == m_GuideDic.end() || guide->second.IsGuideFinished;
}

void GuideManager::AddTargetLister(const Tutor_Config* tutorConfig, GuideItem* target, GuideItemData::Trigger onTrigger,
                                   bool isOverlay) {
    const auto guide = tutorConfig ? m_GuideDic.find(tutorConfig->Mainline) : m_GuideDic.end();
    if (guide == m_GuideDic.end()) return;
    if (guide->second.IsGuideFinished) {
        m_GuideDic.erase(guide);
    } else {
        guide->second.AddTargetLister(tutorConfig, target, std::move(onTrigger), isOverlay);
    }
}

// Steps come and go -------------------------------------------------------------------------------------------------

int GuideManager::ParseGuideId(const Value& psender) {
    const auto* info = psender.Find<boot::MessengerInfo>();
    return info ? info->intParam1 : 0;
}

void GuideManager::TriggerGuide(int guideId) {
    if (_IsTutorIsFinishedChache || SettingData::IsTutorIsFinished()) return;
    if (DueStep(guideId)) Tell(AZorvEventName::EVENT_ON_TRIGGER_GUIDE, guideId);
}

void GuideManager::ActiveTriggerGuideFinished(int guideId) {
    if (DueStep(guideId)) Tell(AZorvEventName::EVENT_ON_ACTIVE_TRIGGER_GUIDE_FINISHED, guideId);
}

void GuideManager::OnTriggerGuideFinished() {
    TriggerGuideFinished(PresentNode());
}

void GuideManager::TriggerGuideFinished(int mainlineId) {
    const auto guide = m_GuideDic.find(mainlineId);
    if (guide == m_GuideDic.end()) return;
    guide->second.TriggerFinished();
    TutorIsFinished();
}

engine::Task<> GuideManager::WaitOneFrameTrigger() {
    auto& guides = CustomGameEntry::Get<GuideManager>();
    const engine::Scope::Use inside(guides.WhileAlive());
    return guides.GoOn();
}

engine::Task<> GuideManager::GoOn() {
    co_await engine::NextFrame();
    for (const int step : {3, 5, 7, 9, 12, 13}) TriggerGuide(step);
    constexpr int Potions = 14, Pause = 200;
    if (DueStep(Potions)) {
        // Who stands already would never hear of them.
        co_await Duel().Controls.Rest(Pause);
    } else {
        co_await engine::Delay(Pause);
    }
    TriggerGuide(Potions);
}

void GuideManager::EndAllTutor() {
    if (SettingData::IsTutorIsFinished()) return;
    const auto* tutor = GetTutor();
    const auto guide = tutor ? m_GuideDic.find(tutor->Id) : m_GuideDic.end();
    if (guide != m_GuideDic.end()) guide->second.ForceTriggerFinished();
    TutorIsFinished();
    // Two files: a run without cards gets those that are right, whatever the settings say when the program dies.
    auto& data = Run();
    data.PotionData->RemoveAllPotion();
    data.PokerDeckData->ClearPokerDeck();
    data.WriteCacheDataToLocalStorage();
    data.Flush();
    SettingData::SetIsTutorIsFinished(_IsTutorIsFinishedChache);
    data.PokerDeckData->ReplaceInTutorFinished();
}

}  // namespace game
