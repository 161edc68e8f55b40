#include "game/battle/stage/StageRoles.h"

namespace game {

StageNeighbours& TheNeighbours() {
    static StageNeighbours neighbours;
    return neighbours;
}

}  // namespace game
