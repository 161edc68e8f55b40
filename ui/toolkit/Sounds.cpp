#include "ui/toolkit/Sounds.h"

namespace toolkit {

// Stands in for SoundManager
void PlaySound(int) {}

}  // namespace toolkit
