#pragma once

#include "boot/launch/FrameworkAccess.h"
#include "boot/util/SingletonMono.h"

namespace runtime {
class TestToolsComponent;
}

namespace boot {

class TableConfigComponent;
class AssembliesComponent;

/// The boot layer's way to the components; code of the game uses `runtime::GameEntry`.
class GameEntryMain : public SingletonMono<GameEntryMain>, public FrameworkAccess {
public:
    // clang-format off
    template <class T = boot::TableConfigComponent>
    static T& TableConfig() { return FrameworkComponent<T>(); }
    template <class T = boot::AssembliesComponent>
    static T& Assemblies() { return FrameworkComponent<T>(); }
    template <class T = runtime::TestToolsComponent>
    static T& TestToolsComponent() { return FrameworkComponent<T>(); }
    // clang-format on
};

}  // namespace boot
