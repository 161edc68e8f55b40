#pragma once

#include "engine/data/Enum.h"

/// game/road/ holds what the player does between duels: he begins a run, buys, cuts, pins, takes awards, answers
/// events. What duels and runs bring him when they end is here, too.
///
/// Whatever he chooses is a check and an effect. It answers `Deal::Done` when all of it has happened: what it costs is
/// gone, what it brings is his, before any picture of it flies. Any other answer says why not, and nothing has changed.
/// Forms show what there is and hand the player's choice on; tests and bots call the same operations.
///
/// What a stop has done to the run is saved where nobody can lose or double it: shops and workshops with each deal, and
/// whoever comes back finds them as he left them; all other stops when their last choice is made, and whoever leaves
/// before finds them anew, with nothing paid. What is lost is over at once.
namespace game {

ENUM(Deal, Done, TooLittleGold, TooLittleToPay, PocketsAreFull, HasItAlready, NoneLeft, NotNow);

}  // namespace game
