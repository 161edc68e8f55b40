#include "config/tables/ItemTables.h"

namespace config {

TBItem::TBItem(ByteBuf& buf) : Table(buf) {
    for (const auto* item : DataList()) {
        if (item->UnlockPackNum > 0) _unlockPackDic[item->UnlockPackNum].push_back(item);
        if (item->ReferenceId1 > 0) _referenceIdToItemDatas[item->ItemType].emplace(item->ReferenceId1, item);
    }
}

const std::vector<const Item_Config*>* TBItem::GetUnlockPackItemConfigs(int unlockPackNum) const {
    const auto found = _unlockPackDic.find(unlockPackNum);
    return found == _unlockPackDic.end() ? nullptr : &found->second;
}

const Item_Config* TBItem::GetItemConfigByReferenceId(int referenceId, ItemType itemType) const {
    const auto type = _referenceIdToItemDatas.find(itemType);
    if (type == _referenceIdToItemDatas.end()) return nullptr;
    const auto found = type->second.find(referenceId);
    return found == type->second.end() ? nullptr : found->second;
}

TBLootPool::TBLootPool(ByteBuf& buf) : Table(buf) {
    for (const auto* row : DataList()) _pools[row->PoolId].push_back(row);
}

const std::vector<const LootPool_Config*>& TBLootPool::GetPool(int poolId) const {
    static const std::vector<const LootPool_Config*> none;
    const auto found = _pools.find(poolId);
    return found == _pools.end() ? none : found->second;
}

}  // namespace config
