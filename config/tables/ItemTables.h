#pragma once

#include <map>

#include "config/Table.h"
#include "config/rows/ItemRows.h"

namespace config {

class TBItem : public Table<Item_Config, &Item_Config::Id> {
public:
    explicit TBItem(ByteBuf& buf);

    /// The items that belong to a card set; null when there are none.
    const std::vector<const Item_Config*>* GetUnlockPackItemConfigs(int unlockPackNum) const;
    /// The first item of that type for that potion, relic, card or skill; null when there is none.
    const Item_Config* GetItemConfigByReferenceId(int referenceId, ItemType itemType) const;

private:
    std::map<int, std::vector<const Item_Config*>> _unlockPackDic;
    std::map<ItemType, std::map<int, const Item_Config*>> _referenceIdToItemDatas;
};

/// A table that also keeps its rows by rank, lowest first.
template <class Row>
class RankedTable : public Table<Row, &Row::Id> {
public:
    using Ranks = std::vector<std::vector<const Row*>>;

    explicit RankedTable(ByteBuf& buf) : Table<Row, &Row::Id>(buf) { GenerateListByRank(); }

    void GenerateListByRank() {
        std::map<int, std::vector<const Row*>> ranks;
        for (const Row* row : this->DataList()) ranks[row->Rank].push_back(row);
        _listByRank.clear();
        for (auto& [rank, rows] : ranks) _listByRank.push_back(std::move(rows));
    }

protected:
    Ranks _listByRank;
};

class TBPotion : public RankedTable<Potion_Config> {
public:
    using RankedTable::RankedTable;
    const Ranks& GetPotionConfigsByRank() const { return _listByRank; }
};

class TbRemains : public RankedTable<Remains_Config> {
public:
    using RankedTable::RankedTable;
    const Ranks& GetRemainConfigsByRank() const { return _listByRank; }
};

class TBShop : public Table<Shop_Config, &Shop_Config::ShopId> {
public:
    using Table::Table;
};

class TBLootPool : public Table<LootPool_Config, &LootPool_Config::Id> {
public:
    explicit TBLootPool(ByteBuf& buf);

    /// The rows of a pool; none when there is no such pool.
    const std::vector<const LootPool_Config*>& GetPool(int poolId) const;

private:
    std::map<int, std::vector<const LootPool_Config*>> _pools;
};

}  // namespace config
