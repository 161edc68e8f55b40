#pragma once

#include "boot/procedures/BootProcedure.h"

namespace boot {

/// The program as it was installed: reads the package's lists.
class ProcedureInitResources : public BootProcedure {
protected:
    engine::Task<> Work() override;
};

}  // namespace boot
