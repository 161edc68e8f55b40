#pragma once

#include "boot/procedures/BootProcedure.h"

namespace boot {

/// Shows the launch screens. The second of two programs on one save folder goes no further.
class ProcedureLauncher : public BootProcedure {
protected:
    engine::Task<> Work() override;
};

}  // namespace boot
