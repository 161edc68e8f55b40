#pragma once

#include "boot/procedures/BootProcedure.h"

namespace boot {

/// Chooses how the program gets its assets.
class ProcedureSplash : public BootProcedure {
protected:
    engine::Task<> Work() override;
};

}  // namespace boot
