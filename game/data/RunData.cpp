#include "game/data/RunData.h"

#include <algorithm>
#include <cmath>

#include "boot/events/MessengerInfo.h"
#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "game/battle/heroes/CharacterEnemy.h"
#include "game/battle/heroes/CharacterPlayer.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/duel/GameLogic.h"
#include "game/duel/events/TriggerManager.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/sound/SoundManager.h"

namespace game {

using config::SkillTriggerType;
using engine::Task;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

constexpr int TooLittle = 20025;

void PlayChange(int amount) {
    if (amount) CustomGameEntry::SoundManager().PlaySound(runtime::BusinessConstants::SoundId::GoldChange);
}

void Announce(boot::EventId event, ResourceChangeType why, int amount, int isLoss) {
    auto info = engine::ReferencePool::Acquire<boot::MessengerInfo>();
    info->intParam1 = static_cast<int>(why);
    info->intParam2 = amount;
    info->intParam3 = isLoss;
    GameEntry::Messenger().SendEvent(event, info);
}

int Multiplied(int amount, float ratio) {
    return ratio > 1 ? static_cast<int>(std::floor(ratio * static_cast<float>(amount))) : amount;
}

}  // namespace

void BattleRoleData::InitMainLineRole(int heroId) {
    const auto& tables = GameEntry::Config().Tables;
    HeroDataConfig = tables ? tables->TbHero->GetOrDefault(heroId) : nullptr;
    HasRole = heroId > 0;
    if (!HeroDataConfig) return;
    CurrentCurHp = MaxHp = HeroDataConfig->InitHp;
    Gold = HeroDataConfig->InitMoney;
    Diamond = HeroDataConfig->InitDiamond;
}

std::vector<int> BattleRoleData::HeroRace() const {
    return HeroDataConfig ? HeroDataConfig->HeroRace : std::vector<int>();
}

Task<> BattleRoleData::AddGold(int gold, ResourceChangeType resourceChangeType, float playerEffectRatio) {
    gold = Multiplied(gold, playerEffectRatio);
    Gold += gold;
    PlayChange(gold);
    CumCoin += gold;
    Announce(AZorvEventName::EVENT_ON_ROLE_GOLD_CHANGE, resourceChangeType, gold, 0);
    if (auto* side = CustomGameEntry::Get<GameLogic>().GetEntityBase(CampType::Player)) side->AddCoinGame += gold;
    co_await TriggerManager::FireAndWait(SkillTriggerType::OnCoinGain,
                                         CustomGameEntry::Get<PlayerEntityManager>().CharacterEntityLogic(), gold);
}

Task<bool> BattleRoleData::ConsumeGold(int gold, ResourceChangeType resourceChangeType, bool isPlaySound,
                                       float playerEffectRatio) {
    gold = Multiplied(gold, playerEffectRatio);
    auto& heroes = CustomGameEntry::Get<PlayerEntityManager>();
    if (Gold < gold) {
        if (resourceChangeType != ResourceChangeType::PlayerBuffLost) {
            runtime::UIExtension::OpenTipsLocalization(TooLittle);
            co_return false;
        }
        CharacterPlayer* hero = heroes.CharacterEntityLogic();
        CharacterEnemy* enemy = heroes.CharacterEnemyEntityLogic();
        if (!hero || !enemy) co_return false;
        co_await hero->OnHit(gold - Gold, enemy, false, 1, true, false);
    } else if (resourceChangeType == ResourceChangeType::ShopBuy) {
        CumSpend += gold;
    }
    if (isPlaySound) PlayChange(gold);
    Gold = std::max(0, Gold - gold);
    Announce(AZorvEventName::EVENT_ON_ROLE_GOLD_CHANGE, resourceChangeType, gold, 1);
    if (auto* side = CustomGameEntry::Get<GameLogic>().GetEntityBase(CampType::Player)) side->ConsumeCoinGame += gold;
    co_await TriggerManager::FireAndWait(SkillTriggerType::OnCoinReduce, heroes.CharacterEntityLogic(), gold);
    co_return true;
}

Task<bool> BattleRoleData::ConsumeDiamond(int diamond, ResourceChangeType resourceChangeType, bool isPlaySound) {
    if (Diamond < diamond && resourceChangeType != ResourceChangeType::PlayerBuffLost) {
        runtime::UIExtension::OpenTipsLocalization(TooLittle);
        co_return false;
    }
    if (isPlaySound) PlayChange(diamond);
    Diamond = std::max(0, Diamond - diamond);
    Announce(AZorvEventName::EVENT_ON_ROLE_DIAMOND_CHANGE, resourceChangeType, diamond, 0);
    co_return true;
}

void PokerDeckData::Add(int pokerId) {
    Pokers.push_back(std::make_shared<PokerLocalizationData>(pokerId, std::to_string(Pokers.size() + 1)));
}

const config::EnemyData_Config* MainLineData::EnemyConfig() const {
    const auto& tables = GameEntry::Config().Tables;
    return tables ? tables->TbEnemy->GetOrDefault(EnemyId) : nullptr;
}

std::vector<int> MainLineData::EnemySkillIds() const {
    const auto* enemy = EnemyConfig();
    return enemy ? enemy->GetSkillIds() : std::vector<int>();
}

std::vector<const config::CardData_Config*> MainLineData::EnemyCardDataConfigs() const {
    const auto* enemy = EnemyConfig();
    if (!enemy) return {};
    return GameEntry::Config().Tables->TbCard->GetCardDataConfigByCountByCardSet(std::to_string(enemy->InitCardSet));
}

std::string MainLineData::GetEnemyCardLocalizationIdByIndex(int index) const {
    return std::to_string(EnemyId) + "_" + std::to_string(index);
}

int RemainsData::GetRemainsNumber(config::Attributes attribute) const {
    int sum = 0;
    for (const auto* relic : Remains) {
        if (relic->Attribute == attribute) sum += relic->Value;
    }
    return sum;
}

}  // namespace game
