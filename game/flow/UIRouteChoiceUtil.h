#pragma once

#include <optional>
#include <set>

#include "game/data/run/MainLineData.h"

namespace game {

/// The roads that a run offers at the start of each stage.
///
/// A road begins with a fight, then come the kinds of stops of a template in any order, and a boss where the stage has
/// one. Nobody is met twice on the roads of one offer; events and shops may come again.
class UIRouteChoiceUtil {
public:
    using Road = MainLineData::Road;
    using Templates = std::vector<const config::MapTemplate_Config*>;

    /// The roads of that stage. Once drawn they are saved with the run, and are the same until the player has chosen.
    /// Fewer, or none, when the tables don't give as many; that is logged.
    static std::vector<Road> GetSelectRoutes(int poolId, int routeCount);

    /// Adds a road by one of these templates, which then leaves the list with all that have its label.
    static void SetRoute(int poolId, Templates& samples, std::vector<Road>& result, bool isBoss,
                         std::set<int>& notReturnMainlineIds);
    /// Any stop of that kind but these. Null when there is none; a fight joins them.
    static const config::Mainline_Config* GetMainlineByMainlineTypeName(int poolId,
                                                                        config::MainlineTypeName mainlineTypeName,
                                                                        std::set<int>& notReturnMainlineIds);

    // Stops by the counts of a stage instead of a template. The map doesn't ask for these.
    static Road GetRandomMainLineSelectOptions(int poolId, bool isShop);
    /// As many as `constCount`, or any number in the range when that is below 0, but no more than `maxCount`.
    static Road GetRandomMainLine(int poolId, const std::vector<int>& range, config::MainlineType mainLineType,
                                  int maxCount, int constCount);
    static const config::Mainline_Config* GetRandomBoss(int poolId);

    /// Above which figures on the open map have to be drawn; 0 without a map.
    static int GetSortLayer();
};

}  // namespace game
