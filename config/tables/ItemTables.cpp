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
    for (const auto* row : DataList()) m_Pools[row->PoolId].push_back(row);
}

const TBLootPool::Rows& TBLootPool::OfPool(int poolId) const {
    static const Rows none;
    const auto found = m_Pools.find(poolId);
    return found == m_Pools.end() ? none : found->second;
}

}  // namespace config
