#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "game/base/Observer.h"
#include "game/data/BasePersistenceData.h"

namespace game {

class BuffBase;

/// The buffs that last for several battles, between them. `BuffManager` keeps them here while they live; whoever
/// carried one gets it back when he appears again. After each battle that counts they are one battle older.
///
/// Keys are those of `ITriggerObserver::TriggerObserverUniqueID`.
class GameBuffData : public Model<GameBuffPersistenceData, &PersistenceData::GameBuffPersistenceData>,
                     public std::enable_shared_from_this<GameBuffData> {
public:
    using Records = std::vector<GameBuffLocalizationData>;

    GameBuffData() = default;
    explicit GameBuffData(const GameBuffPersistenceData& saved);

    /// As the buff stands now. What an enemy carries ends with him and isn't kept.
    void SetSingleGameCrossBuffData(const BuffBase& crossGameBuff);
    void RemoveCrossGameBuff(const std::string& buffUniqueId);

    Records GetDatasByBuffObserverUniqueID(const std::string& observerUniqueID) const;
    /// Those that have acted on him, whoever carries them.
    Records GetDatasByEffecterUniqueID(const std::string& effecterUniqueID) const;
    /// What a card of the deck counts more, or less, because of them; by its name in the deck.
    int LearnedPoints(const std::string& localizationId) const;

    /// Somebody is back: he gets what he carried, then what the buffs of others had given him. Each comes once.
    engine::Task<> AddAllCrossGameBuffAndEffecterAttr(ObserverRef triggerObserver);
    /// An event grants him the buffs of a skill.
    engine::Task<> AddGameBuffOutBattle(ObserverRef buffObserver, int skillId);

    /// What concerned the one card of the deck concerns the other now; by their names in the deck.
    void PlayerPokerComposeExchange(const std::string& oldLocalizationId, const std::string& newLocalizationId);
    /// A card was copied: the copy carries the same. By their keys.
    void PlayerCopyPokerAddGameBuff(const std::string& copyCardUniqueID, const std::string& newCardUniqueID);

    // The opponent's, in duels with other players; they are never saved.
    /// From his save, where he is the player. In the duel he is the enemy with that id.
    void AddAddNewPvpEnemyBuffData(Records enemyGameBuffDatas, int enemyId);
    void RemoveAllPvpEnemyBuffData();

    void SyncData() override;

private:
    /// The hero's key is that of the account, which may be another by now: what concerns him follows him.
    void NameHero();
    engine::Task<> Restore(std::vector<ObserverRef> all);
    engine::Task<> BeginBattle();
    void BeforeGameStartAddBuff(const engine::Value& sender);
    void OnSoldierSpawn(const engine::Value& sender);
    void OnOutBattlePokerLoaded(const engine::Value& sender);
    engine::Value OnGameOver(const engine::Value& sender);
};

}  // namespace game
