#include "game/road/Roads.h"

#include "game/Game.h"
#include "game/data/run/MainLineData.h"

namespace game {

Deal TakeRoad(const std::vector<int>& stops, int road) {
    MainLineData& way = Way();
    if (way.CurrentMainLineId() != 0) return Deal::NotNow;
    way.SelectMainLineIds(stops, road);
    way.SetSelectRoutes({});
    return Deal::Done;
}

}  // namespace game
