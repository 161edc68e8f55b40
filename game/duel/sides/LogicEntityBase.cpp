#include "game/duel/sides/LogicEntityBase.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/TextTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/run/TestToolsData.h"
#include "game/util/Texts.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using config::Attributes;
using config::RatioType;
using runtime::GameEntry;

namespace {

/// The ratios of a side as attributes and as ratio types follow each other in the same order.
RatioType RatioOf(Attributes attrType) {
    if (attrType < Attributes::LuckyRatio || attrType > Attributes::HealRatio) return RatioType::None;
    return static_cast<RatioType>(static_cast<int>(RatioType::LuckyRatio) + static_cast<int>(attrType) -
                                  static_cast<int>(Attributes::LuckyRatio));
}

}  // namespace

int LogicEntityBase::MaxBattlePalmingTimes() const {
    // The hero's own number holds for both sides.
    const auto* hero = Hero().HeroDataConfig;
    return hero ? std::max(hero->SwapNum + FixedSwapNum + FloatSwapNum, 0) : 0;
}

int LogicEntityBase::CurrentPalmingTimes() const {
    return std::min(MaxBattlePalmingTimes(), m_CurrentPalmingTimes);
}

void LogicEntityBase::SetCurrentPalmingTimes(int times) {
    m_CurrentPalmingTimes = std::clamp(times, 0, MaxBattlePalmingTimes());
}

void LogicEntityBase::UpdateCurrentPalmingTimesWhenMaxChange(int maxChangeNum) {
    if (maxChangeNum > 0) SetCurrentPalmingTimes(CurrentPalmingTimes() + maxChangeNum);
}

int LogicEntityBase::ExportPalmNum() const {
    const auto& relics = *Run().RemainsData;
    return std::min(1 + relics.GetRemainsAttributeByName(Attributes::PalmNum), 2);
}

int LogicEntityBase::CurrentFuel() const {
    const int wished = CampType() == game::CampType::Player ? TestToolsData::GetPlayerInitFuel() : 0;
    return FixedFuel + FloatFuel + wished;
}

float LogicEntityBase::GetRatioAttrByRatioType(RatioType ratioType) const {
    if (const auto wished = TestToolsData::GetRatio(ratioType, CampType())) return *wished;
    switch (ratioType) {
        case RatioType::LuckyRatio:
            return LuckyRatio;
        case RatioType::ReflectRatio:
            return ReflectRatio;
        case RatioType::RaceRatio:
            return RaceRatio;
        case RatioType::DeathrattleRatio:
            return DeathrattleRatio;
        case RatioType::HealRatio:
            return HealRatio;
        default:
            return 1;
    }
}

float LogicEntityBase::GetRatioAttrByAttributes(Attributes attrType) const {
    return GetRatioAttrByRatioType(RatioOf(attrType));
}

float* LogicEntityBase::Ratio(Attributes attrType) {
    switch (attrType) {
        case Attributes::LuckyRatio:
            return &LuckyRatio;
        case Attributes::ReflectRatio:
            return &ReflectRatio;
        case Attributes::RaceRatio:
            return &RaceRatio;
        case Attributes::DeathrattleRatio:
            return &DeathrattleRatio;
        case Attributes::HealRatio:
            return &HealRatio;
        case Attributes::PlayerEffectRatio:
            return &PlayerEffectRatio;
        default:
            return nullptr;
    }
}

void LogicEntityBase::AddRatioAttrByType(Attributes attrType, int attrValue) {
    float* ratio = Ratio(attrType);
    if (!ratio) return;
    *ratio = Util::KeepTwoDecimalFloat(*ratio + static_cast<float>(attrValue) / 100);
    if (attrType == Attributes::PlayerEffectRatio) {
        Logger::Debug(fmt::format("PlayerEffectRatio: {} camp: {}", PlayerEffectRatio, engine::NameOf(CampType())));
    } else {
        SendRoleRatioChangeMsg(RatioOf(attrType));
    }
}

void LogicEntityBase::SendRoleRatioChangeMsg(RatioType ratioType) const {
    const std::string name = engine::NameOf(ratioType);
    const auto* keyWord = Tables().TbKeyWord->GetOrDefault(name);
    if (!keyWord) {
        Logger::Error("Not Find RatioType KeyWord Config, RatioType: " + name);
        return;
    }
    auto info = boot::MessengerInfo::Numbers(CampType(), ratioType);
    info->stringParam1 = fmt::format("{} {:g}%\n", GameEntry::Localization().GetString(keyWord->NameId),
                                     GetRatioAttrByRatioType(ratioType) * 100);
    GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_ROLE_RATIO_CHANGE, info);
}

}  // namespace game
