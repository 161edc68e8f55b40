#pragma once

#include "boot/procedures/BootProcedure.h"

namespace boot {

/// Shows the launch screens.
class ProcedureLauncher : public BootProcedure {
protected:
    engine::Task<> Work() override;
};

}  // namespace boot
