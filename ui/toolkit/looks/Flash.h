#pragma once

#include "engine/ui/Picture.h"

namespace toolkit {

/// A copy of an icon that lies above it lights up, grows and fades, for a second of game time. It is hidden before and
/// afterwards. Flashing again begins anew.
void Flash(engine::Picture& copy);

}  // namespace toolkit
