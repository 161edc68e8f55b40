#pragma once

#include <map>
#include <utility>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/data/records/PvpRecords.h"

namespace game {

/// Exchanges runs with other players: `CustomGameEntry::Get<PvpEnemyServerDataManager>()`. Whoever can't be met,
/// because there is no server, no answer or nothing sensible in it, gives way to an opponent that comes with the game.
class PvpEnemyServerDataManager : public engine::FrameworkComponent {
public:
    /// A duel run is under way.
    static bool GetIsInPvpAlready();
    /// One is that has nobody to fight yet: the player left while somebody was looked for.
    static bool WaitsForOpponent();
    /// There is a save of duel runs, whether one is under way or not.
    static bool IsPvpLocalDataExist();

    /// Begins to load the opponents that come with the game.
    void GetAllOffLinePvpData();
    /// Any of them who has won and lost as often; anybody, if nobody has.
    GameServerData GetSingleGameServerDataByWinCount(int winCount, int loseCount) const;

    /// Gives the others the present run, and saves it. Ends when the server has it, or won't have it.
    engine::Task<> SendPvpDataToServer();
    /// The run has another opponent when this ends. Leaving the run meanwhile leaves all as it is.
    engine::Task<> LoadPvpDataFromServer();

private:
    engine::Task<> LoadOffLineData();
    static bool Adopt(const GameServerData& opponent);

    engine::Task<> m_Loading;
    std::vector<OffLineGameServerData> _offLineGameServerDataList;
    /// The same by wins and losses; places in the list.
    std::map<std::pair<int, int>, std::vector<std::size_t>> OffLineGameServerDataDic;
};

}  // namespace game
