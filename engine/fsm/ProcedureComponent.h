#pragma once

#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/fsm/Fsm.h"
#include "engine/scene/Component.h"

namespace engine {

/// The machine whose states are the game's procedures: launch, loading, menu, battle. There is one at a time, and a
/// running procedure or any callback may replace it by another.
class ProcedureComponent : public FrameworkComponent {
public:
    /// A new machine with these procedures; empty slots are skipped. One that is still there is destroyed first.
    void Initialize(std::vector<std::shared_ptr<State>> procedures);
    /// Enters the first procedure. Throws when there is no machine or no such procedure.
    template <class T>
    void StartProcedure() {
        StartProcedure(typeid(T));
    }
    void StartProcedure(const std::type_info& procedure);
    /// Leaves the running procedure with `isShutdown`. Nothing happens when there is no machine.
    void DestroyProcedures();

    /// Null when none runs.
    State* CurrentProcedure() const { return m_Fsm ? m_Fsm->CurrentState() : nullptr; }
    template <class T>
    T* GetProcedure() const {
        return m_Fsm ? m_Fsm->GetState<T>() : nullptr;
    }
    /// The machine, or null.
    const FsmPtr& Machine() const { return m_Fsm; }

private:
    FsmPtr m_Fsm;
};

}  // namespace engine
