#pragma once

#include <array>
#include <string>
#include <vector>

#include "config/rows/ItemRows.h"
#include "support/DuelScene.h"

namespace tests {

/// What a player calls it, and what it is unless it's a card. An extra pin is told with a "+".
std::string ThingOf(const config::Item_Config& item);

/// Duels of all heroes against whomever the roads have, one after the other: each by its number, which also is its
/// chance. The hero has what he may have won on the way there. It needs a fresh application.
class Duels : public engine::Tracked {
public:
    struct Outcome {
        bool isOver = false;  ///< else it hangs
        bool isWon = false;
        int cycles = 0, frames = 0;
        int damage = 0;                 ///< what the hero has lost
        int spills = 0;                 ///< cycles in which the enemy spilled
        std::vector<std::string> loot;  ///< what he has found before
    };

    explicit Duels(std::uint32_t seed);

    std::size_t EnemyCount() const { return m_Stops.size(); }
    std::string EnemyName(std::size_t enemy) const;
    std::size_t EnemyOf(int number) const { return static_cast<std::size_t>(number) % m_Stops.size(); }
    /// The same for all duels of that hero against that enemy.
    std::size_t PairOf(int number) const {
        return static_cast<std::size_t>(number) % (m_Stops.size() * m_Heroes.size());
    }
    /// "12: Marlow against Hothead"
    std::string NameOf(int number) const;

    /// The heroes stand, the cards lie. Nobody has begun.
    void SetUp(int number);
    /// Plays it to its end, by the `Bot`, or by the `WildBot` with an eye on the `Truths`. A card that isn't what it
    /// was before, and hasn't gained anything that lasts, is an error in the log.
    Outcome Play(int number, bool isWild = false);

    DuelScene& Scene() { return m_Scene; }

private:
    int HeroOf(int number) const;
    void FindLoot(int stage);
    void OnSpill(const engine::Value& side);

    /// What the player can read off a card of his on the road.
    struct Card {
        std::string name;
        std::array<int, 12> facts;
        bool operator==(const Card&) const = default;
    };
    static std::vector<Card> Deck();
    void CompareDeck() const;

    DuelScene m_Scene;
    std::uint32_t m_Seed;
    int m_Spills = 0;
    std::vector<int> m_Heroes;
    std::vector<std::string> m_Loot;
    std::vector<Card> m_Deck;                             ///< before the duel
    std::vector<const config::Mainline_Config*> m_Stops;  ///< the first one of each enemy
};

}  // namespace tests
