#pragma once

#include <string>

#include <fmt/format.h>

#include "boot/launch/GameModule.h"
#include "boot/procedures/ProcedureBase.h"
#include "engine/core/TypeName.h"
#include "runtime/entry/TypeUtils.h"

namespace runtime {

/// Makes procedures of the game known, so that they are among those that the game starts with:
///
///     static const runtime::GameProcedures<ProcedurePreload, ProcedureLogin> Known;
template <class... T>
struct GameProcedures {
    static constexpr const char* Module = "HotfixBusiness";

    GameProcedures() {
        static const boot::GameModule known(Module);
        (TypeUtils::Register<boot::ProcedureBase, T>(Module, NameOf(engine::SimpleNameOf(typeid(T)))), ...);
    }
    static std::string NameOf(const std::string& procedure) {
        return fmt::format("{}.Procedure.{}", Module, procedure);
    }
};

}  // namespace runtime
