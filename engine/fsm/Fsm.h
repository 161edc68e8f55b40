#pragma once

#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/core/Scope.h"
#include "engine/core/Value.h"

namespace engine {

class Fsm;
/// How a machine is kept: by whoever made it, in flows and in callbacks. It stays valid after the machine's end, when
/// a late change does nothing.
using FsmPtr = std::shared_ptr<Fsm>;

/// One state of a machine, which owns it. There is one object of a class in a machine; it is entered again and again.
///
/// An error in a hook is logged and stops nothing else. Flows started in a hook may use the state for as long as they
/// run, even past the machine's end; those started inside `WhileCurrent()` end when the state is left.
class State : public Tracked {
public:
    virtual void OnInit(const FsmPtr& fsm) {}
    virtual void OnEnter(const FsmPtr& fsm) {}
    /// Once a frame; seconds of game time and of unscaled time.
    virtual void OnUpdate(const FsmPtr& fsm, float elapsed, float realElapsed) {}
    /// A shutdown leaves the last state when the machine is destroyed. A state can't be changed from here.
    virtual void OnLeave(const FsmPtr& fsm, bool isShutdown) {}
    virtual void OnDestroy(const FsmPtr& fsm) {}

    /// The machine that it belongs to.
    FsmPtr Machine() const;
    Scope& WhileAlive();
    Scope& WhileCurrent();

protected:
    /// While it has nothing to do, its updates may rest, until it or the machine is woken, or it is entered again.
    void SetIdle(bool idle);

private:
    friend class Fsm;
    template <class T>
    friend std::shared_ptr<State> MakeState();
    Fsm* m_Fsm = nullptr;
    bool m_Updates = true, m_Idle = false;
    std::unique_ptr<Scope> m_Current;
};

/// Most states only wait: those that don't bring an `OnUpdate` are never called for it.
template <class T>
std::shared_ptr<State> MakeState() {
    const std::shared_ptr<State> state = std::make_shared<T>();
    if constexpr (requires { &T::OnUpdate; }) {
        state->m_Updates = !std::is_same_v<decltype(&T::OnUpdate), decltype(&State::OnUpdate)>;
    }
    return state;
}

/// New states for a machine, in this order: `States<GameStartState, GameBattleState>()`.
template <class... T>
std::vector<std::shared_ptr<State>> States() {
    return {MakeState<T>()...};
}

/// A state machine, made by `FsmComponent::Create` and updated once a frame until it is destroyed.
///
/// A change runs the old state's `OnLeave` and the new one's `OnEnter` inside the call. States may change the machine
/// from `OnEnter` and `OnUpdate`, and anybody from a flow or a callback, at any time. After the end of the machine
/// every call is harmless.
class Fsm : public Shared, public std::enable_shared_from_this<Fsm> {
public:
    const std::string& Name() const { return m_Name; }
    /// What the machine drives, or null when that is gone or no T.
    template <class T>
    T* Owner() const {
        return m_Owner.Find<T>();
    }

    /// Enters the first state. A machine that runs begins anew: it leaves its state first.
    template <class T>
    void Start() {
        Start(typeid(T));
    }
    void Start(const std::type_info& state);
    template <class T>
    void ChangeState() {
        ChangeState(typeid(T));
    }
    /// Throws when the machine has no such state; logged and ignored when it does not run.
    void ChangeState(const std::type_info& state);

    /// An idle state is updated again.
    void Wake();
    /// Null before the start and after the end.
    State* CurrentState() const { return m_Current; }
    /// Whether the current state is a T; an interface will do.
    template <class T>
    bool IsIn() const {
        return dynamic_cast<T*>(m_Current);
    }
    /// The state object of that class, or null.
    State* GetState(const std::type_info& state) const;
    template <class T>
    T* GetState() const {
        return static_cast<T*>(GetState(typeid(T)));
    }
    const std::vector<std::shared_ptr<State>>& AllStates() const { return m_States; }

    /// Leaves the current state with `isShutdown`, then destroys all states.
    void Destroy();
    bool IsDestroyed() const { return m_Destroyed; }

    /// Values that states leave for each other. A missing one is nothing.
    Value GetData(const std::string& name) const;
    void SetData(const std::string& name, Value value) { m_Data[name] = std::move(value); }

private:
    friend class FsmComponent;
    friend class State;

    Fsm(std::string name, Value owner, std::vector<std::shared_ptr<State>> states);
    void Init();
    bool Updates() const { return m_Current && m_Current->m_Updates && !m_Current->m_Idle; }
    void Update(float elapsed, float realElapsed);
    void Enter(State& state);
    void Leave(bool isShutdown);
    template <class... Args, class... Given>
    void Run(State& state, void (State::*hook)(const FsmPtr&, Args...), Given... given);

    std::string m_Name;
    Value m_Owner;
    std::vector<std::shared_ptr<State>> m_States;
    std::map<std::string, Value> m_Data;
    State* m_Current = nullptr;
    bool m_Leaving = false;
    bool m_Destroyed = false;
    Scope m_Scope;  // of what the hooks start, inside the scope in which the machine was made
};

}  // namespace engine
