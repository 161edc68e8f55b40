#include "game/road/RoadDialogue.h"

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/buff/BuffManager.h"
#include "game/data/DataContainer.h"
#include "game/data/progress/AchievementData.h"
#include "game/flow/SceneManager.h"
#include "game/flow/forms/EventGetAwardFormData.h"
#include "game/road/AwardChooseFormParams.h"
#include "game/road/EventOptions.h"
#include "game/road/RoadScreen.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using config::EventSelectionData;
using config::ResourceType;
using engine::Task;

namespace {

bool Pay(const EventSelectionData& answer) {
    switch (answer.CostType) {
        case ResourceType::Head:
        case ResourceType::Hand:
        case ResourceType::Eye:
            return Hero().RemoveSacrificeResource(answer.CostType);
        case ResourceType::HPMax:
            return true;
        default:
            return EventOptions::Pay(answer, ResourceChangeType::StartEventAdd);
    }
}

void GiveBuff(int buffId) {
    auto* hero = Heroes().CharacterEntityLogic();
    if (buffId == 0 || !hero) return;
    auto& buffs = runtime::CustomGameEntry::Get<BuffManager>();
    const engine::Scope::Use inside(buffs.WhileAlive());
    Detach(buffs.AddBuff(buffId, hero, hero, nullptr, 0));
}

}  // namespace

void RoadDialogue::GoTo(int eventId) {
    m_Page = Tables().TBDialog->GetOrDefault(eventId);
    m_IsOver = !m_Page;
    m_IsAnswered = false;
    if (!m_Page) boot::Logger::Error(fmt::format(" EventData_Config is null eventId = {}", eventId));
    for (const auto& changed : Changed.Snapshot()) changed();
}

std::vector<EventSelectionData> RoadDialogue::Answers() const {
    std::vector<EventSelectionData> answers = m_Page ? m_Page->GetSelectionDatas() : std::vector<EventSelectionData>();
    std::erase_if(answers, [](const EventSelectionData& answer) {
        return IsBodyPart(answer.CostType) && !Hero().CheckSacrificeResource(answer.CostType);
    });
    return answers;
}

void RoadDialogue::GoOn() {
    if (m_Page && !m_IsOver && m_Page->GetSelectionDatas().empty()) Leave(m_Page->JumpTo0);
}

void RoadDialogue::Leave(int next) {
    if (next != 0 || m_Page->IsOverDialog != 1) return GoTo(next);
    if (m_Page->IsNotSave < 1) Run().WriteCacheDataToLocalStorage();
    m_IsOver = true;
    for (const auto& changed : Changed.Snapshot()) changed();
}

Deal RoadDialogue::Answer(const EventSelectionData& answer) {
    if (!m_Page) boot::Logger::Error("dialogDataConfig is null, please check eventSelectionData");
    if (!m_Page || m_IsOver || m_IsAnswered) return Deal::NotNow;
    if (!Pay(answer)) return Deal::TooLittleToPay;
    m_IsAnswered = true;
    GiveBuff(answer.BuffId);
    const int next = answer.JumpTo != 0 ? answer.JumpTo : m_Page->JumpTo0;
    EventOptions::Gains gains = EventOptions::Gain(answer, config::TargetRangeType::Draw);
    if (gains.Taken.empty() && gains.Left.empty()) {
        Leave(next);
    } else {
        const engine::Scope::Use inside(Scenes().WhileOnTheRoad());
        Detach(LookAt(std::move(gains), next));
    }
    CheckGiveUp();
    return Deal::Done;
}

/// He looks at what he got, and makes room for the rest if he wants it, before anything else is said.
Task<> RoadDialogue::LookAt(EventOptions::Gains gains, int next) {
    const auto keep = shared_from_this();
    if (!gains.Taken.empty()) {
        co_await TheRoadScreen()->Show(std::make_shared<EventGetAwardFormData>(std::move(gains.Taken)));
    }
    const int left = static_cast<int>(gains.Left.size());
    if (left > 0) {
        co_await TheRoadScreen()->Ask(std::make_shared<AwardChooseFormParams>(std::move(gains.Left), left));
    }
    if (m_IsAnswered) Leave(next);  // nobody has turned the page meanwhile
}

void RoadDialogue::CheckGiveUp() {
    if (!m_Page || m_Page->EventType != config::EventType::QuitGame) return;
    m_IsGiveUp = true;
    Hero().AchievementData.SetIsRejectRevive();
}

}  // namespace game
