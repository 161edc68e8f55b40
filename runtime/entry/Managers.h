#pragma once

#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace runtime {

/// Managers of an upper layer that are there from the game's start on, made in this order after all that "Customs.xml"
/// lists:
///
///     static const runtime::Managers<SDKManager, LoginManager> Known;
template <std::derived_from<engine::FrameworkComponent>... T>
struct Managers {
    Managers() {
        static const GameEntry::AtStart made([] { (CustomGameEntry::Get<T>(), ...); });
    }
};

}  // namespace runtime
