#include "config/tables/MainlineTables.h"

#include <fmt/format.h>

#include "engine/core/Log.h"

namespace config {

namespace {

/// The value at the end of a way through nested maps, or null.
template <class Map, class Key, class... Keys>
auto At(const Map& map, const Key& key, const Keys&... keys) {
    const auto found = map.find(key);
    if constexpr (sizeof...(keys) == 0) {
        return found == map.end() ? nullptr : &found->second;
    } else {
        using Result = decltype(At(found->second, keys...));
        return found == map.end() ? Result(nullptr) : At(found->second, keys...);
    }
}

}  // namespace

TBMainline::TBMainline(ByteBuf& buf) : Table(buf) {
    for (const auto* node : DataList()) {
        MainLineDataDic[node->WorldLevel][node->WorldStep].push_back(node);
        PoolIdAndMainlineTypeDic[node->PoolId][node->MainlineType].push_back(node);
        _PoolIdAndMainlineTypeNameDic[node->PoolId][node->TypeName].push_back(node);
    }
}

const Mainline_Config* TBMainline::GetTutor() const {
    for (const auto* node : DataList()) {
        if (node->MainlineType == MainlineType::Tutor) return node;
    }
    return nullptr;
}

const TBMainline::Nodes* TBMainline::GetMainlineConfig(int worldLevel, int worldStep) const {
    return At(MainLineDataDic, worldLevel, worldStep);
}

int TBMainline::GetMaxWorldSetpByWorldLevel(int worldLevel) const {
    const auto* steps = At(MainLineDataDic, worldLevel);
    return steps ? steps->rbegin()->first : 0;
}

const TBMainline::Nodes* TBMainline::GetByPoolIdAndMainLineType(int poolId, MainlineType mainlineType) const {
    return At(PoolIdAndMainlineTypeDic, poolId, mainlineType);
}

const TBMainline::Nodes& TBMainline::GetByPoolIdAndMainLineTypeName(int poolId,
                                                                    MainlineTypeName mainlineTypeName) const {
    if (const auto* nodes = At(_PoolIdAndMainlineTypeNameDic, poolId, mainlineTypeName)) return *nodes;
    static const Nodes none;
    engine::Log::Write(engine::LogLevel::Error, fmt::format("在Mainline表poolId:{0} 中没有找到MainlineTypeName:{1}",
                                                            poolId, engine::NameOf(mainlineTypeName)));
    return none;
}

TBPool::TBPool(ByteBuf& buf) : Table(buf) {
    for (const auto* stage : DataList()) {
        auto& steps = AdvanceToWorldLevelToWorldStepDic[stage->Advanced][stage->WorldLevel];
        if (!steps.emplace(stage->WorldStep, stage).second) {
            throw engine::Error(fmt::format("difficulty {}, world {} has two stages for step {}", stage->Advanced,
                                            stage->WorldLevel, stage->WorldStep));
        }
    }
}

const PoolData_Config* TBPool::Find(int advanced, int world, int step) const {
    const auto* stage = At(AdvanceToWorldLevelToWorldStepDic, advanced, world, step);
    return stage ? *stage : nullptr;
}

int TBPool::GetFirstPoolId(int advanced) const {
    const auto* stage = Find(advanced, 1, 1);
    return stage ? stage->Id : 1;
}

int TBPool::GetNextPoolId(int poolId) const {
    const auto* stage = GetOrDefault(poolId);
    if (!stage) return 0;
    const auto* next = Find(stage->Advanced, stage->WorldLevel, stage->WorldStep + 1);
    if (!next) next = Find(stage->Advanced, stage->WorldLevel + 1, 1);
    return next ? next->Id : 0;
}

TbMapTemplate::TbMapTemplate(ByteBuf& buf) : Table(buf) {
    for (const auto* road : DataList()) {
        _MapTemplateDic[{road->WorldLevel, road->WorldStep, road->Advance}].push_back(road);
    }
}

std::vector<const MapTemplate_Config*> TbMapTemplate::GetAllMapTemplates(const PoolData_Config& poolDataConfig) const {
    const auto anyOr = [](int value) { return value >= 1 ? std::vector{0, value} : std::vector{0}; };
    std::vector<const MapTemplate_Config*> roads;
    for (const int level : anyOr(poolDataConfig.WorldLevel)) {
        for (const int step : anyOr(poolDataConfig.WorldStep)) {
            for (const int advance : anyOr(poolDataConfig.Advanced)) {
                const auto* fitting = At(_MapTemplateDic, MapTemplateKey{level, step, advance});
                if (fitting) roads.insert(roads.end(), fitting->begin(), fitting->end());
            }
        }
    }
    return roads;
}

}  // namespace config
