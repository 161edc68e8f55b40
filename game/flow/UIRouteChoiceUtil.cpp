#include "game/flow/UIRouteChoiceUtil.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "engine/core/Random.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerUtil.h"
#include "game/util/LootRolls.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using boot::Logger;
using config::Mainline_Config;
using config::MainlineType;
using config::MainlineTypeName;
using Maker = UIRouteChoiceUtil;

namespace {

const config::PoolData_Config* StageOf(int poolId) {
    const auto* stage = Tables().TBPool->GetOrDefault(poolId);
    if (!stage) Logger::Error<Maker>(fmt::format("pool id : ${} is not exist", poolId));
    return stage;
}

/// Any of them, by its weight. Null when there is none to draw; `what` says which in the log.
template <class Row>
const Row* Draw(const std::vector<const Row*>& rows, const char* what) {
    std::vector<float> weights;
    for (const Row* row : rows) weights.push_back(static_cast<float>(row->Weight));
    const int index = Util::GetItemIndexByWeightList(weights);
    if (index >= 0) return rows[static_cast<std::size_t>(index)];
    Logger::Error<Maker>(fmt::format("{} : ${} is not exist", what, index));
    return nullptr;
}

int AnyFrom(int min, int max) {
    return engine::RandomOf(engine::RandomStream::General).Range(min, max);
}

}  // namespace

std::vector<Maker::Road> Maker::GetSelectRoutes(int poolId, int routeCount) {
    MainLineData& way = Way();
    std::vector<Road> roads = way.GetSelectRoutes();
    if (!roads.empty()) return roads;
    const auto* stage = StageOf(poolId);
    if (!stage) return {};
    Templates samples = Tables().TbMapTemplate->GetAllMapTemplates(*stage);
    if (static_cast<int>(samples.size()) < routeCount) {
        Logger::Error<Maker>(fmt::format("routeCount : ${} is not enough", routeCount));
        return {};
    }
    std::set<int> met;
    for (int i = 0; i < routeCount; ++i) SetRoute(stage->PoolId, samples, roads, stage->Boss > 0, met);
    way.SetSelectRoutes(roads);
    return roads;
}

void Maker::SetRoute(int poolId, Templates& samples, std::vector<Road>& result, bool isBoss,
                     std::set<int>& notReturnMainlineIds) {
    const auto* drawn = Draw(samples, "routeMapTemplateIndex");
    if (!drawn) return;
    std::erase_if(samples, [drawn](const auto* other) {
        return other == drawn || (!drawn->Label.empty() && other->Label == drawn->Label);
    });
    const auto any = [&](MainlineTypeName kind) {
        return GetMainlineByMainlineTypeName(poolId, kind, notReturnMainlineIds);
    };
    Road road;
    for (const MainlineTypeName kind : drawn->TemplateList) {
        if (const auto* stop = any(kind)) road.push_back(stop);
    }
    PokerUtil::Shuffle(road);
    if (const auto* first = any(MainlineTypeName::Monster)) {
        road.insert(road.begin(), first);
    } else {
        Logger::Error("FirstMonster一定不能为null");
    }
    if (isBoss) {
        if (const auto* boss = any(MainlineTypeName::Boss)) {
            road.push_back(boss);
        } else {
            Logger::Error("Boss一定不能为null");
        }
    }
    result.push_back(std::move(road));
}

const Mainline_Config* Maker::GetMainlineByMainlineTypeName(int poolId, MainlineTypeName mainlineTypeName,
                                                            std::set<int>& notReturnMainlineIds) {
    Road stops = Tables().TBMainline->GetByPoolIdAndMainLineTypeName(poolId, mainlineTypeName);
    std::erase_if(stops, [&](const auto* stop) { return notReturnMainlineIds.contains(stop->Id); });
    const auto* drawn = Draw(stops, "index");
    const bool isFight = mainlineTypeName == MainlineTypeName::Boss ||
                         mainlineTypeName == MainlineTypeName::JYMonster ||
                         mainlineTypeName == MainlineTypeName::Monster;
    if (drawn && isFight) notReturnMainlineIds.insert(drawn->Id);
    return drawn;
}

// By counts --------------------------------------------------------------------------------------------------------

Maker::Road Maker::GetRandomMainLineSelectOptions(int poolId, bool isShop) {
    const auto* stage = StageOf(poolId);
    if (!stage) return {};
    Road stops;
    const auto add = [&](const std::vector<int>& range, MainlineType type, int maxCount, int constCount) {
        std::ranges::copy(GetRandomMainLine(stage->PoolId, range, type, maxCount, constCount),
                          std::back_inserter(stops));
    };
    const auto left = [&] { return stage->Count - static_cast<int>(stops.size()); };
    add(stage->MonsterRange, MainlineType::Monster, left(), -1);
    add(stage->JYMonsterRange, MainlineType::JYMonster, left(), -1);
    add(stage->EventRange, MainlineType::Event, stage->Count, left() - 1);
    for (std::size_t i = 0; i < stops.size(); ++i) {
        std::swap(stops[i],
                  stops[static_cast<std::size_t>(AnyFrom(static_cast<int>(i), static_cast<int>(stops.size())))]);
    }
    const Road shop =
        GetRandomMainLine(stage->PoolId, stage->ShopRange, isShop ? MainlineType::Shop : MainlineType::WorkShop, 1, -1);
    if (stage->Boss == 1) {
        std::ranges::copy(shop, std::back_inserter(stops));
        if (const auto* boss = GetRandomBoss(stage->PoolId)) stops.push_back(boss);
    } else if (!stops.empty()) {
        stops.insert(stops.end() - 1, shop.begin(), shop.end());
    }
    return stops;
}

Maker::Road Maker::GetRandomMainLine(int poolId, const std::vector<int>& range, MainlineType mainLineType, int maxCount,
                                     int constCount) {
    if (range.size() < 2) return {};
    if (constCount < 0) constCount = AnyFrom(range[0], std::min(maxCount, range[1]) + 1);
    const auto* stops = Tables().TBMainline->GetByPoolIdAndMainLineType(poolId, mainLineType);
    Road drawn;
    if (!stops || stops->empty()) return drawn;
    for (int i = std::min(constCount, maxCount); i > 0; --i) {
        drawn.push_back((*stops)[static_cast<std::size_t>(AnyFrom(0, static_cast<int>(stops->size())))]);
    }
    return drawn;
}

const Mainline_Config* Maker::GetRandomBoss(int poolId) {
    const Road boss = GetRandomMainLine(poolId, {1, 1}, MainlineType::Boss, 1, 1);
    return boss.empty() ? nullptr : boss.front();
}

int Maker::GetSortLayer() {
    using enum runtime::EUIFormId;
    for (const auto map : {UIRouteChoiceForm, UIRouteDisplayForm}) {
        if (const boot::UIBaseForm* form = runtime::UIExtension::GetUI(map)) return form->Depth();
    }
    return 0;
}

}  // namespace game
