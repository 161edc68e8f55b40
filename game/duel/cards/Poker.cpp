#include "game/duel/cards/Poker.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Random.h"
#include "engine/data/Text.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "game/table/Card.h"
#include "game/util/Lookups.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using boot::Logger;
using config::Attributes;
using engine::Task;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

/// The mark of a card that is gone once it has been played.
constexpr int ConsumeBuff = 3;

void Send(boot::EventId event, const Poker& about) {
    GameEntry::Messenger().SendEvent(event, boot::MessengerInfo::Values(ObserverRef(&about)));
}

}  // namespace

Poker::Poker(const config::CardData_Config& row, game::CampType campType, std::string localizationId)
    : UniqueId(engine::NewGuid()),
      PokerLocalizationId(std::move(localizationId)),
      CampType(campType),
      ExportPalmingTag(row.PalmingTag > 0) {
    SetRow(row);
    if (!IsAce()) return;
    AceOriginalCardId = row.Id;
    m_HasTwin = Tables().TbCard->HasCardSetAce(&row);
    if (!m_HasTwin) {
        Logger::Error<PokerManager>(
            fmt::format("卡牌：{}(卡包： {})没有对应的A点数牌，请检查卡包配置", row.Id, row.CardSet));
    }
}

Poker::~Poker() {
    // What the managers know of it would wait for moments that never come.
    if (auto* skills = engine::Find<SkillManager>()) skills->RemoveSkillBySkillObserver(this);
    if (auto* buffs = engine::Find<BuffManager>()) buffs->RemoveBuffByBuffOwner(this);
}

std::shared_ptr<Poker> Poker::Create(const config::CardData_Config& cardDataConfig, bool isBack,
                                     game::CampType campType, std::string pokerLocalizationId) {
    auto card = std::make_shared<Poker>(cardDataConfig, campType, std::move(pokerLocalizationId));
    card->IsBack = isBack;
    card->SetPokerIsConsume(card->ExportPokerIsConsume());
    card->InitSkill(false);
    return card;
}

void Poker::SetRow(const config::CardData_Config& row) {
    m_Row = &row;
    m_Base = Tables().TBBaseCard->GetOrDefault(row.CardPoint);
    m_Monster = Util::GetMonsterByCardDataConfig(&row);
}

int Poker::CardSet() const {
    return engine::ReadNumber<int>(m_Row->CardSet).value_or(0);
}

engine::Color Poker::CardColor() const {
    return Util::GetEnumColor("CardFront" + std::to_string(std::clamp(CardSet(), 1, 3)));
}

std::string Poker::CardBackName() const {
    return Cards().GetPokerBackByCamp(CampType);
}

const config::RaceData_Config* Poker::RaceDataConfig() const {
    if (!m_Monster) return nullptr;
    const auto* race = Tables().TBRace->GetOrDefault(m_Monster->RaceId);
    if (!race) {
        Logger::Error<Poker>(fmt::format("GetRaceDataConfig error, raceId:{} catdID:{}", m_Monster->RaceId, m_Row->Id));
        runtime::UIExtension::OpenTips(fmt::format(" 未找到种族：{} 的配置，请联系开发人员\n卡牌ID：{} 卡牌名称：{}",
                                                   m_Monster->RaceId, m_Row->Id, MonsterName()));
    }
    return race;
}

config::RaceType Poker::MonsterRaceType() const {
    const auto* race = RaceDataConfig();
    return race ? race->MonsterRace : config::RaceType::None;
}

std::string Poker::MonsterName() const {
    return m_Monster ? GameEntry::Localization().GetString(m_Monster->MonsterId) : "";
}

int Poker::MonsterHasSkillCount() const {
    return m_Monster ? static_cast<int>(m_Monster->GetSkillIds().size()) : 0;
}

Soldier* Poker::Soldier() const {
    return CustomGameEntry::Get<SoldierManager>().GetSoldierByPoker(this);
}

int Poker::ExportAttack() const {
    return m_Monster ? std::max(1, PokerAttack() + m_Monster->Attack) : 1;
}

int Poker::ExportHp() const {
    return m_Monster ? std::max(0, PokerHP() + m_Monster->Life) : 0;
}

void Poker::SetPokerIsConsume(bool isConsume) {
    m_IsConsume = isConsume;
    if (isConsume) Detach(CustomGameEntry::Get<BuffManager>().AddBuff(ConsumeBuff, this, nullptr, nullptr, 0));
}

void Poker::SetAceConfig(int cardPoint) {
    if (!m_HasTwin || cardPoint == CardPoint()) return;
    const auto* twin = Tables().TbCard->GetCardDataConfigByCardPoint(m_Row, cardPoint);
    if (!twin) {
        Logger::Error<Poker>(fmt::format("SetAceConfig error, cardid:{}", m_Row->Id));
        return;
    }
    SetRow(*twin);
    CardDataConfigChangedEvent();
    Send(AZorvEventName::EVENT_ON_ACE_CHANGED, *this);
}

void Poker::ChangeCardAttribute(const AttributeAmounts& fixedAmounts, const AttributeAmounts& floatAmounts) {
    const std::pair<Attributes, Bonus*> numbers[] = {
        {Attributes::CardPoint, &m_CardPoint}, {Attributes::CreatureAttack, &m_Attack},
        {Attributes::CreatureHP, &m_HP},       {Attributes::Enhance, &m_Enhance},
        {Attributes::HitCombo, &m_HitCombo},   {Attributes::DamageReduce, &m_DamageReduce}};
    for (const auto& [attribute, bonus] : numbers) {
        bonus->Fixed += fixedAmounts.Get(attribute);
        bonus->Float += floatAmounts.Get(attribute);
    }

    // Flags are set, not summed; the float amount decides.
    bool changesFlags = false;
    const auto setFlag = [&](Attributes attribute, bool& flag) {
        const auto amount = floatAmounts.Find(attribute) ? floatAmounts.Find(attribute) : fixedAmounts.Find(attribute);
        if (!amount) return false;
        flag = *amount > 0;
        return true;
    };
    setFlag(Attributes::PalmingTag, ExportPalmingTag);
    changesFlags |= setFlag(Attributes::AttackFirst, m_IsAttackFirst);
    changesFlags |= setFlag(Attributes::HolyShield, m_HolyShield);
    changesFlags |= setFlag(Attributes::Consume, m_IsConsume);
    SetPokerIsConsume(m_IsConsume);

    game::Soldier* soldier = Soldier();
    if (!soldier) return;
    if (changesFlags && soldier->Data()) soldier->Data()->UpdateBoolValueByPoker();
    Detach(soldier->UpdateByData(false));
}

Task<> Poker::ChangeCardPointAnim(int newCardPoint, bool withAnim) {
    const auto keep = shared_from_this();
    if (Card) co_await Card->ChangeCardPoint(newCardPoint, withAnim);
    if (game::Soldier* soldier = Soldier()) Detach(soldier->UpdateByData(true));
}

void Poker::RemoveFromPokerPile() {
    const auto keep = shared_from_this();
    if (PokerPileInfo* piles = Cards().GetPokerPileInfo(CampType)) piles->Remove(keep);
    m_IsRemoved = true;
    Send(AZorvEventName::EVENT_ON_BUFF_OBSERVER_DIE, *this);
}

engine::Object* Poker::GetTransform(bool) const {
    return Card ? Card->Transform() : nullptr;
}

Task<> Poker::BeforeSkillExecute(SkillBase&) {
    if (Card) co_await Card->TriggerSkillAnim();
}

SkillOwner Poker::GetSkillOwner() const {
    const auto type =
        CampType == game::CampType::Enemy ? BuffOrSKillOwnerType::EnemyPoker : BuffOrSKillOwnerType::PlayerPoker;
    return {type, const_cast<Poker*>(this)};
}

void Poker::InitSkill(bool) {
    CustomGameEntry::Get<SkillManager>().InitSkill(SkillConfigType::GameSkill, m_Row->GetSkillIds(), this, false);
}

BuffOwner Poker::GetBuffOwner() const {
    using enum config::TargetRangeType;
    // By its pile. What lies in none, or is out of play, counts as in a hand.
    constexpr config::TargetRangeType Ranges[] = {Hand, Draw,    Draw,    Hand, Hand, Drop,
                                                  Drop, Palming, Palming, Hand, Hand};
    const auto side = CampType == game::CampType::Enemy ? CampType : game::CampType::Player;
    return {Ranges[static_cast<std::size_t>(DestPokerPileName)], const_cast<Poker*>(this), side};
}

Task<> Poker::OnAddNewBuff(std::shared_ptr<BuffBase> buff) {
    Logger::Debug("OnAddBuff BuffName:" + buff->Name());
    co_return;
}

Task<> Poker::OnTriggerBuff(std::shared_ptr<BuffBase> buff) {
    Logger::Debug("OnTriggerBuff BuffName:" + buff->Name());
    co_return;
}

Task<> Poker::OnTriggerBuffDone(std::shared_ptr<BuffBase> buff) {
    Logger::Debug("OnTriggerBuffDone BuffName:" + buff->Name());
    co_return;
}

}  // namespace game
