#include "game/util/VertifyReview.h"

#include "engine/ui/Parts.h"

namespace game {

static const engine::PlainParts<VertifyReview, NonVertifyReview> Known;

}  // namespace game
