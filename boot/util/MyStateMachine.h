#pragma once

#include "engine/core/Error.h"

namespace boot {

/// The shape of a flow that is written by hand. Nothing runs one: flows are coroutines.
class MyStateMachine {
public:
    void MoveNext() { throw engine::Error("MyStateMachine::MoveNext is not implemented"); }
    void SetStateMachine(MyStateMachine*) { throw engine::Error("MyStateMachine::SetStateMachine is not implemented"); }
};

}  // namespace boot
