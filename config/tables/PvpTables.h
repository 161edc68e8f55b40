#pragma once

#include <map>
#include <tuple>
#include <utility>

#include "config/Table.h"
#include "config/rows/PvpRows.h"

namespace config {

/// How another player's hero draws. Its rows have no key of their own; they are found by wins and losses.
class TBPvpEnemy : public TableBase {
public:
    using Row = PvpEnemy_Config;

    explicit TBPvpEnemy(ByteBuf& buf);

    const std::vector<const PvpEnemy_Config*>& DataList() const { return _dataList; }
    /// Null when there is no such row.
    const PvpEnemy_Config* Get(int win_round, int lose_round) const;

    const engine::RecordType& RowType() const override { return engine::RecordTypeOf<PvpEnemy_Config>(); }
    std::size_t Count() const override { return _dataList.size(); }
    const void* RowAt(std::size_t index) const override { return _dataList[index]; }
    static const engine::Field& KeyField() { return engine::RecordTypeOf<PvpEnemy_Config>().Fields()[0]; }

private:
    std::deque<PvpEnemy_Config> m_Rows;
    std::vector<const PvpEnemy_Config*> _dataList;
    std::map<std::pair<int, int>, const PvpEnemy_Config*> _dataMapUnion;
};

class TBPvpMainLine : public Table<PvpMainLine_Config, &PvpMainLine_Config::Id> {
public:
    explicit TBPvpMainLine(ByteBuf& buf);

    /// The node of that kind after so many wins and losses, or null.
    const PvpMainLine_Config* GetByWinAndLoseCount(MainlineType mainlineType, int winCount, int loseCount) const;

private:
    std::map<std::tuple<MainlineType, int, int>, const PvpMainLine_Config*> typeToWinAndLoseDict;
};

/// The ranks of the duel mode, a ladder in file order.
class TbPvpUpgrade : public Table<PvpUpgrade_Config, &PvpUpgrade_Config::Level> {
public:
    explicit TbPvpUpgrade(ByteBuf& buf);

    /// Of a number of cups: rank, what is left over, and the cost of the next step, 0 at the end.
    std::tuple<int, int, int> GetLevel_Current_MaxCups(int cups) const;
    /// The rank below which nobody of this rank falls, and the cups that reach it. Rank 1 when none protects, or, with
    /// an error line, when there is no such rank.
    std::pair<int, int> GetLastProtectLevel(int currentLevel) const;

private:
    std::map<int, int> _levelToAccCupsDic;
};

}  // namespace config
