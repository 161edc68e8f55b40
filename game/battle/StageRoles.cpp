#include "game/battle/StageRoles.h"

namespace game {

StageNeighbours& TheNeighbours() {
    static StageNeighbours neighbours;
    return neighbours;
}

}  // namespace game
