#pragma once

namespace config {
class Tables;
}

/// The short ways to what most of the game asks for: `Hero().Gold`. Whoever looks into one of them
/// includes its header, too. All other managers are found by `runtime::CustomGameEntry::Get`.
namespace game {

class BattleRoleData;
class CardTable;
class DataContainer;
class GameLogic;
class MainLineData;
class PlayerEntityManager;
class PokerManager;
class SceneManager;

/// The rows of all tables.
const config::Tables& Tables();
/// The run that is played, and what the player has reached.
DataContainer& Run();
/// The hero between duels: his life, his gold, what things cost him.
BattleRoleData& Hero();
/// The road of the run, and how far he is on it.
MainLineData& Way();
/// Where the run stands: menu, road, shop or duel.
SceneManager& Scenes();
/// The running duel.
GameLogic& Duel();
/// Where its cards lie and are moved.
CardTable& Table();
/// All cards in play.
PokerManager& Cards();
/// The two heroes on the stage.
PlayerEntityManager& Heroes();

}  // namespace game
