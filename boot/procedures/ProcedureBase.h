#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "engine/fsm/ProcedureComponent.h"

namespace boot {

/// Base of every procedure of the boot layer and the game. A class that overrides `OnEnter` calls it.
class ProcedureBase : public engine::State {
public:
    void OnEnter(const engine::FsmPtr& fsm) override { m_ProcedureOwner = fsm; }

    /// Whether errors of this procedure are shown in a dialog of the system.
    virtual bool UseNativeDialog() const { return false; }
    /// The machine that entered this procedure last, or null.
    virtual engine::FsmPtr ProcedureOwner() const { return m_ProcedureOwner.lock(); }
    /// Scenes, entities, and all that is kept for later and not in use.
    void UnloadAllResources();
    void UnloadAllScene();

    void ChangeStateByType(const engine::FsmPtr& fsm, const std::type_info& stateType) { fsm->ChangeState(stateType); }

protected:
    /// For log lines: the seconds since the program's start.
    static std::string SinceStart();

    std::weak_ptr<engine::Fsm> m_ProcedureOwner;
};

/// Remembers a procedure and its machine for whoever wants to go back to it.
class ProcedureComponentExtension {
public:
    static void SetLastProcedure(engine::ProcedureComponent&, const engine::FsmPtr& fsm, const std::type_info& type) {
        m_ProcedureOwner = fsm;
        m_LastProcedure = &type;
    }
    /// Null when none was set.
    static const std::type_info* GetLastProcedure(engine::ProcedureComponent&) { return m_LastProcedure; }
    static engine::FsmPtr GetLastProcedureFsm(engine::ProcedureComponent&) { return m_ProcedureOwner.lock(); }

private:
    static inline const std::type_info* m_LastProcedure = nullptr;
    static inline std::weak_ptr<engine::Fsm> m_ProcedureOwner;
};

}  // namespace boot
