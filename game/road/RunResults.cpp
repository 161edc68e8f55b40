#include "game/road/RunResults.h"

#include "game/Game.h"
#include "game/data/DataContainer.h"

namespace game {

GameBattleResult::GameBattleResult(bool isWin)
    : IsWin(isWin),
      Hero(game::Hero().HeroDataConfig),
      Enemy(Way().EnemyName()),
      Place(Way().WorldLevel),
      Exp(Run().HeroData->GetCurrentHeroExp()),
      Gained(Way().GetTempExp()) {}

PvpBattleResultParams::PvpBattleResultParams(bool isWin, const config::PvpMainLine_Config* row)
    : IsWin(isWin),
      PvpMainLineConfig(row),
      Hero(game::Hero().HeroDataConfig),
      Wins(Way().WinCount),
      Lives(Way().GetPvpHeartCount()),
      Cups(Run().HeroData->PvpCups) {}

}  // namespace game
