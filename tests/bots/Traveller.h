#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "bots/Bot.h"

namespace tests {

/// Plays whole runs on the screens of the real game, by the names of what he presses: he picks roads, takes what he has
/// won, buys what he can pay. Duels he leaves to the `Bot`. Back in the menu he begins the next run.
class Traveller {
public:
    Traveller();

private:
    using Path = const std::string&;

    void Step();
    /// False when it isn't there, or can't be pressed now.
    static bool Press(Path path);
    /// How many entries of that name are there.
    static int Count(Path entry);
    static std::string Any(Path entry);
    /// Any of them that can be pressed.
    static bool PressAny(Path entry);

    void Arrive() { m_AtStop = 0, m_HasChosen = false; }
    bool HasEnough() const { return m_AtStop > 30; }
    void TakeBest();
    void Buy();
    void Pick(Path form, Path entry);

    Bot m_Duels;
    std::map<std::string, std::function<void()>> m_Forms;
    std::string m_Form;  ///< on which he is, and for how many presses
    int m_Presses = 0;
    int m_AtStop = 0;          ///< presses since he last saw the map, or the end of a match
    bool m_HasChosen = false;  ///< between the shop and the workshop behind it
    std::shared_ptr<void> m_Playing;
};

}  // namespace tests
