#include "runtime/entry/DataRepository.h"

#include <algorithm>

#include "boot/log/Logger.h"

namespace runtime {

void DataRepository::Created() {
    for (const ChildData& data : s_ChildMaps) Add(data);
}

void DataRepository::Add(const ChildData& data) {
    if (!_childDataInstanceMap.contains(data.type)) _childDataInstanceMap.emplace(data.type, data.make());
}

engine::Shared* DataRepository::Find(const std::type_info& type) const {
    const auto found = _childDataInstanceMap.find(type);
    if (found != _childDataInstanceMap.end()) return found->second.get();
    boot::Logger::Error("请先在ChildDataMap注册" + engine::SimpleNameOf(type));
    return nullptr;
}

std::shared_ptr<engine::Shared> DataRepository::GetDataInstanceByFuncName(const std::string& funcName) const {
    const auto row = std::ranges::find(s_ChildMaps, funcName, &ChildData::funcName);
    if (row == s_ChildMaps.end()) return nullptr;
    const auto found = _childDataInstanceMap.find(row->type);
    return found == _childDataInstanceMap.end() ? nullptr : found->second;
}

}  // namespace runtime
