#pragma once

#include <memory>
#include <string>
#include <vector>

#include "boot/events/EventId.h"
#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/duel/cards/PokerPileInfo.h"

namespace game {

class TriggerEventArgs;

/// How the points stand for the player.
ENUM(CardPointResultType, Darw, Win, Lose);

/// All cards in play, their piles and their points: `Cards()`.
///
/// Counting changes nothing: it finds out what each ace counts, 11 while that fits and 1 else. Only the rules write
/// that to the cards: whenever cards were announced, and after each buff.
class PokerManager : public engine::FrameworkComponent {
public:
    static constexpr int DefaultMaxPoint = 21;

    // The player's for the player, the enemy's for all others. Null before the first duel.
    PokerPileInfo* GetPokerPileInfo(CampType campType) const;
    /// Outside of duels: new cards, as the deck and what lasts for the run make them.
    void InitPlayerPokerPile();
    // For a duel
    void EnterBattleInitPlayerPokerPile();
    void InitEnemyPokerPile();
    /// Null outside of duels.
    PokerPile* GetPokerPileInfoByName(EDeckName name) const;
    /// Empties all piles.
    void Reset();

    // Moves tell the event bus: what will move, what did, and that a pile is empty now.
    /// From the top; those that go up the sleeve first if asked.
    Pokers SendPoker(PokerPile& from, PokerPile& to, CampType campType, int count, bool withPalmingTag);
    Pokers SendPoker(PokerPile& from, PokerPile& to, CampType campType, const std::shared_ptr<Poker>& card);
    /// These cards; they land in reverse.
    Pokers PushPoker(PokerPile& from, PokerPile& to, const Pokers& pokers, CampType campType);
    /// Top cards, or any; they land in reverse.
    Pokers Draw(PokerPile& from, PokerPile& to, int amount, CampType campType,
                config::TargetSelectType targetSelectType);
    /// All cards of `from` go to `to`, which is then shuffled; goes on when what that sets off is over. The player may
    /// add a card that was left out of this duel.
    engine::Task<> Shuffle(PokerPile& from, PokerPile& to, CampType campType);

    /// The cards of that side, wherever they lie.
    const Pokers& GetAllBattlePokersByCamp(CampType campType) const;
    Poker* GetPokerByObserverUniqueID(const std::string& observerUniqueID) const;
    /// As a row names a pile, seen from that side. Null when there is none.
    PokerPile* GetPokerPileByCampType(config::TargetType targetType, config::TargetRangeType targetRangeType,
                                      CampType campType) const;
    /// `Both` and `All` are the player's, then the enemy's.
    Pokers GetPokersByCampType(config::TargetType targetType, config::TargetRangeType targetRangeType,
                               CampType campType) const;
    const Pokers& GetHandPokersByCampType(CampType campType) const;
    std::string GetPokerBackByCamp(CampType campType) const;

    // Points. Without a duel there are none, nobody is bust, and the limit is 21.
    int GetCardPointByPokers(CampType campType, const Pokers& pokers, bool withBack) const;
    int GetCurrentCardPointByCamp(CampType campType) const;
    int GetCardPointDifference() const;
    int GetMaxPointByCamp(CampType campType) const;
    bool IsBoom(CampType campType) const { return GetCurrentCardPointByCamp(campType) > GetMaxPointByCamp(campType); }
    bool IsReachMaxPoint(CampType campType) const;
    /// Whether the next card would be too much.
    bool NextDrawIsBoom(CampType campType) const;
    CardPointResultType GetPlayerCardPointResultType() const;
    /// How full that side's bar is, 0 to 1; both share one scale. True when it is bust.
    bool TryGetPointProgress(CampType campType, float& progress) const;
    /// How far the leading side is ahead, 0 to 1; `None` leads when they are even or both bust.
    float GetPointCompareProgress(CampType& campType, bool& isDraw) const;

    /// After each step of the rules: the aces take their values, and the screen is told to look again.
    static void AnnounceCards();
    /// In a duel, an ace that lies in no hand and up no sleeve is worth 11, whatever it has counted before.
    void ValueAces();

    // The player fights with some cards of his deck; the others are left over, and may join when he shuffles.
    const Pokers& PlayerBattleDeckPokerDatas() const { return _playerBattleDeckPokerDatas; }
    const Pokers& PlayerLeftPokerDatas() const { return _playerLeftPokerDatas; }
    /// Draws that many for this duel; all when there are no more.
    void InitRandomPokerToBattleAndLeft(int count);
    /// Puts the cards of this duel into the draw pile.
    void SetPlayerDrawPileToBattleDeckPokers();
    /// Others take the places of those that the player doesn't want; as many as there are. The result is who came.
    Pokers RandomExchangeLeftPokerBySelectIndex(const std::vector<int>& selectIndex);
    /// Some of the others to choose from, as places among them.
    std::vector<int> GetIndexFormLeftPoker(int count) const;
    void Left2BattleAndInsertToDrawPile(std::vector<int> indexs);

    void Created() override;

private:
    void MakePlayersCards(bool hasPiles);

    struct Count {
        int total = 0;
        Pokers aces;
        int elevens = 0;  ///< so many of the last aces count 11
    };
    Count CountPoints(CampType campType, const Pokers& pokers, bool withBack) const;
    std::vector<PokerPile*> Piles() const;
    void Announce(boot::EventId event, const PokerPile& from, const PokerPile& to, const Pokers& cards) const;
    Pokers Moved(PokerPile& from, PokerPile& to, Pokers moved) const;
    void OnTriggerEvent(const engine::Value& sender, const std::shared_ptr<TriggerEventArgs>& args);

    std::unique_ptr<PokerPileInfo> PlayerPokerPileInfo, EnemyPokerPileInfo;
    Pokers _playerBattleDeckPokerDatas, _playerLeftPokerDatas;
};

}  // namespace game
