#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "bots/Bot.h"
#include "config/rows/ItemRows.h"
#include "config/rows/MainlineRows.h"

namespace tests {

/// What somebody does in each run, whatever comes.
struct Habits {
    bool isHard = false;     ///< plays the highest difficulty that is open to his heroes
    bool takesCards = true;  ///< wins and buys them
    int fights = 0;          ///< 1: takes the road with most of them; -1: with fewest
};

/// Plays whole runs on the screens of the real game, by the names of what he presses: he picks roads, takes what he has
/// won, buys what he can pay, by his `Taste`. Duels he leaves to the `Bot`. Back in the menu he begins the next run.
class Traveller {
public:
    explicit Traveller(const Habits& habits = {});

    /// The items that he could have had in the first place: whoever is offered something later has come far anyway.
    const std::set<int>& Offered() const { return m_Offered; }
    const std::vector<Bot::Cycle>& Cycles() const { return m_Duels.Cycles(); }

    using Path = const std::string&;
    /// False when it isn't there, or can't be pressed now.
    static bool Press(Path path);

private:
    using Worth = std::function<float(Path entry)>;

    void Step();
    /// How many entries of that name are there.
    static int Count(Path entry);
    static std::string Any(Path entry);
    static bool PressAny(Path entry);
    /// The best one that can be pressed. What is worth less than nothing he leaves alone.
    static bool PressBest(Path entry, const Worth& worth);

    void Arrive() { m_AtStop = 0, m_HasChosen = false; }
    bool HasEnough() const { return m_AtStop > 30; }
    float Judge(const config::Item_Config& item);
    float Judge(const config::Mainline_Config& stop) const;
    void PickRoad();
    void TakeBest();
    void Buy();
    void Mend();
    void PickCard();
    void PickThing();

    Habits m_Habits;
    Bot m_Duels;
    std::map<std::string, std::function<void()>> m_Forms;
    std::string m_Form;  ///< on which he is, and for how many presses
    int m_Presses = 0;
    int m_AtStop = 0;          ///< presses since he last saw the map, or the end of a match
    bool m_HasChosen = false;  ///< between the shop and the workshop behind it
    std::set<int> m_Offered;
    std::shared_ptr<void> m_Playing;
};

}  // namespace tests
