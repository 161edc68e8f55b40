#pragma once

namespace config {
class Tables;
}

/// The short ways to what most of the game asks for: `Run().BattleRoleData->Gold`. Whoever looks into one of them
/// includes its header, too. All other managers are found by `runtime::CustomGameEntry::Get`.
namespace game {

class DataContainer;
class GameLogic;
class PlayerEntityManager;
class PokerManager;
class SceneManager;

/// The rows of all tables.
const config::Tables& Tables();
/// The run that is played, and what the player has reached.
DataContainer& Run();
/// Where the run stands: menu, road, shop or duel.
SceneManager& Scenes();
/// The running duel.
GameLogic& Duel();
/// All cards in play.
PokerManager& Cards();
/// The two heroes on the stage.
PlayerEntityManager& Heroes();

}  // namespace game
