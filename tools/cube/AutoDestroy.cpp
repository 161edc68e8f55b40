/*
 * Makes `AutoDestroy` known as a part without naming any members.
 */
#include "tools/cube/AutoDestroy.h"

#include "engine/ui/Parts.h"

namespace cube {

static const engine::PlainParts<AutoDestroy> Known;

}  // namespace cube
