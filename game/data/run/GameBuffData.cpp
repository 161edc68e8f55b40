#include "game/data/run/GameBuffData.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Random.h"
#include "engine/data/Text.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/buff/BuffManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/duel/skills/SkillBase.h"
#include "game/flow/SceneManager.h"
#include "online/LoginManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using engine::Task;
using engine::Value;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::GameEntry;
using Record = GameBuffLocalizationData;

namespace {

const std::string PlayersCard = "Player+Poker+", EnemysCard = "Enemy+Poker+", PlayersHero = "Player+Character+",
                  Players = "Player+";

void SetAmounts(Record& record, const AttributeAmounts& amounts) {
    for (const auto& [attribute, amount] : amounts) {
        record.AccumulatedFloatAttributesKeys.push_back(attribute);
        record.AccumulatedFloatAttributesValues.push_back(amount);
        record.AccumulatedFloatAttributes[static_cast<int>(attribute)] = amount;
    }
}

AttributeAmounts AmountsOf(const Record& record) {
    AttributeAmounts amounts;
    const auto& keys = record.AccumulatedFloatAttributesKeys;
    const auto& values = record.AccumulatedFloatAttributesValues;
    for (std::size_t i = 0; i < std::min(keys.size(), values.size()); ++i) amounts.Set(keys[i], values[i]);
    return amounts;
}

/// Empty for whoever has no name of his own: many share that key.
std::string KeyOf(const ObserverRef& who) {
    return who && !who->LocalizationId().empty() ? who->TriggerObserverUniqueID() : "";
}

Record RecordOf(const BuffBase& buff) {
    Record record{.CampType = CampType::Player,
                  .BuffId = buff.BuffId(),
                  .StackType = buff.BuffDataConfig().StackType,
                  .Demotion = BuffBase::Demotion,
                  .BuffUniqueId = buff.UniqueId,
                  .BuffLevel = buff.CurrentLevel(),
                  .ResidualGame = buff.Residual(),
                  .MaxGame = buff.BuffDataConfig().DurationAmount,
                  .BuffObserverUniqueID = KeyOf(buff.BuffObserver),
                  .SkillObserverUniqueID = KeyOf(buff.Provider)};
    if (buff.SkillBase) {
        record.SkillId = buff.SkillBase->SkillId();
        const bool isSoldiers = buff.SkillBase->MonsterSkillData();
        record.SkillConfigType = isSoldiers ? SkillConfigType::MonsterSkill : SkillConfigType::GameSkill;
    }
    SetAmounts(record, buff.AccumulatedFloatAttributes);
    for (const ObserverRef& effecter : buff.BuffLastExcuteEffecters) {
        if (std::string key = KeyOf(effecter); !key.empty()) record.BuffEffecterUniqueID.push_back(std::move(key));
    }
    return record;
}

/// Granted by an event: he is the one who gives it, carries it and feels it.
Record RecordOf(const config::BuffData_Config& row, int skillId, const std::string& who) {
    Record record{.CampType = CampType::Player,
                  .BuffId = row.Id,
                  .StackType = row.StackType,
                  .BuffUniqueId = engine::NewGuid(),
                  .SkillId = skillId,
                  .SkillConfigType = SkillConfigType::GameSkill,
                  .BuffLevel = 1,
                  .ResidualGame = row.DurationAmount,
                  .MaxGame = row.DurationAmount,
                  .BuffObserverUniqueID = who,
                  .SkillObserverUniqueID = who,
                  .BuffEffecterUniqueID = {who}};
    AttributeAmounts amounts;
    for (const auto& change : row.GetFloatAttributesAndMultis()) {
        const auto amount = engine::ReadNumber<int>(change.StringAttributesValue);
        const auto times = engine::ReadNumber<int>(change.RatioMulti);
        if (amount && times) amounts.Add(change.Attributes, *amount * *times);
    }
    SetAmounts(record, amounts);
    return record;
}

std::shared_ptr<BuffBase> Revive(const Record& record) {
    const ObserverRef owner = TriggerManager::GetTriggerObserverByUniqueID(record.BuffObserverUniqueID);
    const ObserverRef provider = TriggerManager::GetTriggerObserverByUniqueID(record.SkillObserverUniqueID);
    const BuffBase::Kept kept{record.BuffLevel, record.ResidualGame, AmountsOf(record), record.BuffUniqueId};
    return CustomGameEntry::Get<BuffManager>().AddGameCrossBuff(record.BuffId, owner, provider, nullptr, kept);
}

template <class Predicate>
GameBuffData::Records Where(const GameBuffData::Records& all, Predicate predicate) {
    GameBuffData::Records found;
    std::ranges::copy_if(all, std::back_inserter(found), predicate);
    return found;
}

template <class Change>
void ForEachKey(Record& record, Change change) {
    change(record.BuffObserverUniqueID);
    change(record.SkillObserverUniqueID);
    for (std::string& key : record.BuffEffecterUniqueID) change(key);
}

void AddCards(std::vector<ObserverRef>& to, CampType side) {
    for (const auto& card : Cards().GetAllBattlePokersByCamp(side)) {
        to.emplace_back(card.get());
    }
}

}  // namespace

GameBuffData::GameBuffData(const GameBuffPersistenceData& saved) : Model(saved) {
    std::erase_if(GameBuffLocalizationDatas, [](const Record& record) {
        if (Tables().TbBuff->GetOrDefault(record.BuffId)) return false;
        Run().LeaveOut("GameBuffPersistenceData.GameBuffLocalizationDatas", record.BuffId);
        return true;
    });
    NameHero();
    auto& bus = GameEntry::Messenger();
    bus.RegisterEventNotReturn(AZorvEventName::EVENT_ON_CHARACTER_AND_POKER_LOADED,
                               engine::On<&GameBuffData::BeforeGameStartAddBuff>(this));
    bus.RegisterEventNotReturn(AZorvEventName::EVENT_ON_TIGGEROBSERVER_SPAWN,
                               engine::On<&GameBuffData::OnSoldierSpawn>(this));
    bus.RegisterEvent(AZorvEventName::EVENT_ON_GAME_OVER, engine::On<&GameBuffData::OnGameOver>(this));
    bus.RegisterEventNotReturn(AZorvEventName::EVENT_ON_OUT_BATTLE_POKER_LOAD,
                               engine::On<&GameBuffData::OnOutBattlePokerLoaded>(this));
}

void GameBuffData::NameHero() {
    for (Record& record : GameBuffLocalizationDatas) {
        ForEachKey(record, [](std::string& key) {
            if (!key.starts_with(PlayersHero)) return;
            key = PlayersHero + std::to_string(CustomGameEntry::LoginManager().UserId());
        });
    }
}

// While they live ---------------------------------------------------------------------------------------------------

void GameBuffData::SetSingleGameCrossBuffData(const BuffBase& crossGameBuff) {
    if (crossGameBuff.BuffOwnerCampType != CampType::Player) return;
    Record record = RecordOf(crossGameBuff);
    // A card that an effect has made: no save can name it.
    if (record.BuffObserverUniqueID.empty()) {
        Logger::Info("SetSingleGameCrossBuffData string.IsNullOrEmpty(crossGameBuff.BuffObserver.LocalizationId())");
        return;
    }
    // A card that the enemy has taken comes back from the duel.
    ForEachKey(record, [](std::string& key) {
        if (!key.starts_with(EnemysCard)) return;
        const std::string name = key.substr(EnemysCard.size());
        if (Run().PokerDeckData->GetPokerLocalizationData(name)) key = PlayersCard + name;
    });
    const auto known = std::ranges::find(GameBuffLocalizationDatas, record.BuffUniqueId, &Record::BuffUniqueId);
    if (known == GameBuffLocalizationDatas.end()) {
        GameBuffLocalizationDatas.push_back(std::move(record));
    } else {
        if (!crossGameBuff.SkillBase) {  // it is back from an earlier battle
            record.SkillId = known->SkillId;
            record.SkillConfigType = known->SkillConfigType;
        }
        *known = std::move(record);
    }
}

void GameBuffData::RemoveCrossGameBuff(const std::string& buffUniqueId) {
    std::erase_if(GameBuffLocalizationDatas, [&](const Record& record) { return record.BuffUniqueId == buffUniqueId; });
}

GameBuffData::Records GameBuffData::GetDatasByBuffObserverUniqueID(const std::string& observerUniqueID) const {
    return Where(GameBuffLocalizationDatas,
                 [&](const Record& record) { return record.BuffObserverUniqueID == observerUniqueID; });
}

GameBuffData::Records GameBuffData::GetDatasByEffecterUniqueID(const std::string& effecterUniqueID) const {
    return Where(GameBuffLocalizationDatas, [&](const Record& record) {
        return std::ranges::find(record.BuffEffecterUniqueID, effecterUniqueID) != record.BuffEffecterUniqueID.end();
    });
}

int GameBuffData::LearnedPoints(const std::string& localizationId) const {
    int points = 0;
    for (const Record& record : GetDatasByEffecterUniqueID(PlayersCard + localizationId)) {
        points += AmountsOf(record).Get(config::Attributes::CardPoint);
    }
    return points;
}

// Coming back -------------------------------------------------------------------------------------------------------

Task<> GameBuffData::AddAllCrossGameBuffAndEffecterAttr(ObserverRef triggerObserver) {
    if (!triggerObserver) {
        Logger::Error("AddCrossGameBuffAndEffecterAttr triggerObserver == null");
        co_return;
    }
    const std::string key = KeyOf(triggerObserver);
    if (key.empty()) co_return;
    for (const Record& record : GetDatasByBuffObserverUniqueID(key)) Revive(record);
    for (const Record& record : GetDatasByEffecterUniqueID(key)) {
        // Who isn't there yet brings his buffs when he comes, and they reach the others then.
        const ObserverRef owner = TriggerManager::GetTriggerObserverByUniqueID(record.BuffObserverUniqueID);
        if (!owner) continue;
        if (const auto buff = Revive(record)) Detach(buff->CrossGameExcute(triggerObserver));
    }
}

Task<> GameBuffData::AddGameBuffOutBattle(ObserverRef buffObserver, int skillId) {
    const auto& tables = Tables();
    const auto* skill = tables.TbSkill->GetOrDefault(skillId);
    const std::string key = KeyOf(buffObserver);
    if (key.empty() || !skill) co_return;
    for (const int id : skill->Buffs) {
        const auto* row = tables.TbBuff->GetOrDefault(id);
        if (!row) continue;
        const Record record = RecordOf(*row, skillId, key);
        GameBuffLocalizationDatas.push_back(record);
        if (const auto buff = Revive(record)) co_await buff->CrossGameExcute(buffObserver);
    }
}

Task<> GameBuffData::Restore(std::vector<ObserverRef> all) {
    const auto keep = shared_from_this();
    for (const ObserverRef& who : all) {
        if (who) co_await AddAllCrossGameBuffAndEffecterAttr(who);
    }
}

Task<> GameBuffData::BeginBattle() {
    const auto keep = shared_from_this();
    NameHero();
    const auto& heroes = Heroes();
    const ObserverRef hero = heroes.CharacterEntityLogic();
    std::vector<ObserverRef> all{hero};
    AddCards(all, CampType::Player);
    if (Scenes().InnerPvp()) {
        all.emplace_back(heroes.CharacterEnemyEntityLogic());
        AddCards(all, CampType::Enemy);
    }
    const auto run = Run().BattleRoleData;
    const std::vector<int> granted = run->RoleEventSkillIds;
    run->RemoveAllRoleEventId();
    for (const int skillId : granted) co_await AddGameBuffOutBattle(hero, skillId);
    co_await Restore(std::move(all));
    // They have come back without a word, but are to be seen.
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        if (Character* who = heroes.GetPlayerRole(side)) co_await who->RefreshBuff();
    }
}

void GameBuffData::BeforeGameStartAddBuff(const Value&) {
    Detach(BeginBattle());
}

void GameBuffData::OnSoldierSpawn(const Value& sender) {
    if (GameBuffLocalizationDatas.empty()) return;  // as in most duels
    const auto* info = sender.Find<boot::MessengerInfo>();
    if (info && info->param1) Detach(Restore({ObserverRef(info->param1)}));
}

void GameBuffData::OnOutBattlePokerLoaded(const Value&) {
    if (GameBuffLocalizationDatas.empty()) return;
    std::vector<ObserverRef> cards;
    AddCards(cards, CampType::Player);
    Detach(Restore(std::move(cards)));
}

/// By the rule of those that live: `BuffBase::CountDown`.
Value GameBuffData::OnGameOver(const Value& sender) {
    for (Record& record : GameBuffLocalizationDatas) {
        record.ResidualGame = std::max(0, record.ResidualGame - 1);
        if (record.ResidualGame > 0) continue;
        record.BuffLevel -= std::max(1, record.Demotion);
        if (record.StackType == config::StackType::Duration) record.ResidualGame = record.MaxGame;
    }
    std::erase_if(GameBuffLocalizationDatas, [](const Record& record) { return record.BuffLevel <= 0; });
    WriteData();
    return sender;
}

// Cards of the deck -------------------------------------------------------------------------------------------------

void GameBuffData::PlayerPokerComposeExchange(const std::string& oldLocalizationId,
                                              const std::string& newLocalizationId) {
    if (oldLocalizationId.empty() || newLocalizationId.empty()) return;
    for (Record& record : GameBuffLocalizationDatas) {
        ForEachKey(record, [&](std::string& key) {
            if (key == PlayersCard + oldLocalizationId) key = PlayersCard + newLocalizationId;
        });
    }
}

void GameBuffData::PlayerCopyPokerAddGameBuff(const std::string& copyCardUniqueID, const std::string& newCardUniqueID) {
    if (copyCardUniqueID.empty() || newCardUniqueID.empty()) return;
    for (Record copy : GetDatasByBuffObserverUniqueID(copyCardUniqueID)) {
        copy.BuffUniqueId = engine::NewGuid();
        copy.BuffObserverUniqueID = newCardUniqueID;
        std::ranges::replace(copy.BuffEffecterUniqueID, copyCardUniqueID, newCardUniqueID);
        for (Record& other : GameBuffLocalizationDatas) {
            auto& effecters = other.BuffEffecterUniqueID;
            if (other.BuffObserverUniqueID == copyCardUniqueID || other.BuffObserverUniqueID == newCardUniqueID)
                continue;
            if (std::ranges::find(effecters, copyCardUniqueID) == effecters.end()) continue;
            if (std::ranges::find(effecters, newCardUniqueID) == effecters.end()) effecters.push_back(newCardUniqueID);
        }
        GameBuffLocalizationDatas.push_back(std::move(copy));
    }
}

// The opponent's ----------------------------------------------------------------------------------------------------

void GameBuffData::AddAddNewPvpEnemyBuffData(Records enemyGameBuffDatas, int enemyId) {
    RemoveAllPvpEnemyBuffData();
    for (Record& record : enemyGameBuffDatas) {
        record.CampType = CampType::Enemy;
        ForEachKey(record, [&](std::string& key) {
            if (key.starts_with(PlayersHero)) {
                key = fmt::format("Enemy+Character+{}", enemyId);
            } else if (key.starts_with(Players)) {
                key = "Enemy+" + key.substr(Players.size());
            }
        });
        GameBuffLocalizationDatas.push_back(std::move(record));
    }
}

void GameBuffData::RemoveAllPvpEnemyBuffData() {
    std::erase_if(GameBuffLocalizationDatas, [](const Record& record) { return record.CampType == CampType::Enemy; });
}

void GameBuffData::SyncData() {
    GameBuffPersistenceData own = *this;
    std::erase_if(own.GameBuffLocalizationDatas,
                  [](const Record& record) { return record.CampType == CampType::Enemy; });
    Root().GameBuffPersistenceData = std::move(own);
}

}  // namespace game
