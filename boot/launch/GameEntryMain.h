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
    static T& TableConfig() { return engine::Get<T>(); }
    template <class T = boot::AssembliesComponent>
    static T& Assemblies() { return engine::Get<T>(); }
    template <class T = runtime::TestToolsComponent>
    static T& TestToolsComponent() { return engine::Get<T>(); }
    // clang-format on
};

}  // namespace boot
