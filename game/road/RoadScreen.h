#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "game/duel/cards/Poker.h"

namespace game {

class AwardChooseFormParams;
class BattleResultFormData;
class CommonPokerSelectFormData;
class DeleteAwardChooseFormData;
class EventGetAwardFormData;
struct GameBattleResult;
struct PvpBattleResultParams;
class UIComposeFormData;

/// What the road asks the player, and shows him. The game's forms answer for him; a test or a bot takes their place.
/// This one answers nothing.
///
/// A question ends with his answer. Whoever leaves the run, or the program, never answers, and what asked ends there.
class RoadScreen {
public:
    virtual ~RoadScreen() = default;

    /// He picks of these cards, or none where he may go back.
    virtual engine::Task<Pokers> Ask(std::shared_ptr<CommonPokerSelectFormData> cards);
    /// He gives up so many things, by `GiveUp`.
    virtual engine::Task<> Ask(std::shared_ptr<DeleteAwardChooseFormData> price);
    /// He takes what he likes. Ends when he has seen that land; his last choice ends `offer->Over()`.
    virtual engine::Task<> Ask(std::shared_ptr<AwardChooseFormParams> offer);
    /// He may pin two cards together.
    virtual engine::Task<> Ask(std::shared_ptr<UIComposeFormData> fusion);

    // What has happened. It is all done by then; these end when he has seen it.
    /// He has gained or lost something.
    virtual engine::Task<> Show(std::shared_ptr<EventGetAwardFormData> change);
    /// He has won a fight.
    virtual engine::Task<> Show(std::shared_ptr<BattleResultFormData> spoils);
    /// A duel with another player is over.
    virtual engine::Task<> Show(std::shared_ptr<PvpBattleResultParams> result);
    /// The run is over.
    virtual engine::Task<> Show(std::shared_ptr<GameBattleResult> end);
    /// What he has picked from looks different now.
    virtual void ShowDeck() {}
};

/// Never null.
std::unique_ptr<RoadScreen>& TheRoadScreen();

}  // namespace game
