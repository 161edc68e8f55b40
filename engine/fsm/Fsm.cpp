/*
 * Runs a machine's states through their hooks, one state being current at a time. Start and
 * ChangeState end in Leave and then Enter, and Destroy leaves the last state before it ends them
 * all. Hooks go through Run, which logs their errors and puts what they start into the machine's
 * scope. A hook may call back into the machine, so `m_Leaving` and `m_Destroyed` are checked again
 * after hooks or before a change.
 */
#include "engine/fsm/Fsm.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "engine/fsm/FsmComponent.h"

namespace engine {

FsmPtr State::Machine() const {
    return m_Fsm->shared_from_this();
}

Scope& State::WhileAlive() {
    return m_Fsm->m_Scope;
}

// Made at the first call in each stay. A state that isn't current gets a scope that has already
// ended, so what a late callback starts there doesn't run on.
Scope& State::WhileCurrent() {
    if (!m_Current) {
        const Scope::Use inside(m_Fsm->m_Scope);
        m_Current = std::make_unique<Scope>();
        if (!m_Fsm->m_Destroyed) m_Current->Keep(Machine());
        if (m_Fsm->m_Current != this) m_Current->End();
    }
    return *m_Current;
}

void State::SetIdle(bool idle) {
    m_Idle = idle;
    if (idle) return;
    if (auto* machines = Find<FsmComponent>()) machines->Wake();
}

Fsm::Fsm(std::string name, Value owner, std::vector<std::shared_ptr<State>> states)
    : m_Name(std::move(name)), m_Owner(std::move(owner)), m_States(std::move(states)) {
    std::erase(m_States, nullptr);
    for (const auto& state : m_States) {
        // GetState finds the first object of exactly this class, so a second one gets the first
        // back and is refused. A derived class counts as another state.
        if (GetState(typeid(*state)) != state.get()) {
            throw Error(fmt::format("{} has two states {}", m_Name, FullNameOf(typeid(*state))));
        }
        state->m_Fsm = this;
    }
}

// Not part of the constructor, because shared_from_this needs a shared_ptr that already owns the
// machine. An OnInit may destroy the machine, which ends the loop.
void Fsm::Init() {
    m_Scope.Keep(shared_from_this());
    for (std::size_t i = 0; i < m_States.size() && !m_Destroyed; ++i) Run(*m_States[i], &State::OnInit);
}

// `self` keeps the machine alive when the hook lets go of the last pointer to it.
template <class... Args, class... Given>
void Fsm::Run(State& state, void (State::*hook)(const FsmPtr&, Args...), Given... given) {
    const FsmPtr self = shared_from_this();
    const Scope::Use inside(m_Scope);
    try {
        (state.*hook)(self, given...);
    } catch (...) {
        Log::Failure("An error in " + SimpleNameOf(typeid(state)) + " of " + m_Name);
    }
}

State* Fsm::GetState(const std::type_info& type) const {
    const auto found = std::ranges::find_if(m_States, [&](const auto& state) { return typeid(*state) == type; });
    return found == m_States.end() ? nullptr : found->get();
}

void Fsm::Start(const std::type_info& type) {
    State* next = GetState(type);
    if (!next) throw Error(fmt::format("{} has no state {}", m_Name, FullNameOf(type)));
    // A change from inside OnLeave would leave the same state twice.
    if (m_Destroyed || m_Leaving) {
        Log::Write(LogLevel::Info, fmt::format("{} can't change to {}: it {}", m_Name, SimpleNameOf(type),
                                               m_Destroyed ? "has ended" : "is leaving a state"));
        return;
    }
    const FsmPtr self = shared_from_this();
    Leave(false);
    // OnLeave may have destroyed the machine.
    if (!m_Destroyed) Enter(*next);
}

void Fsm::ChangeState(const std::type_info& type) {
    // A destroyed machine has no current state either, but goes on to Start, which logs the right
    // reason.
    if (!m_Current && !m_Destroyed) {
        Log::Write(LogLevel::Info,
                   fmt::format("{} can't change to {}: it has not started", m_Name, SimpleNameOf(type)));
        return;
    }
    Start(type);
}

void Fsm::Wake() {
    if (m_Current) m_Current->SetIdle(false);
}

void Fsm::Enter(State& state) {
    // Drops an ended scope that WhileCurrent may have made since the state was left.
    state.m_Current.reset();
    m_Current = &state;
    // Before OnEnter, so that the hook can make the state idle again.
    state.SetIdle(false);
    Run(state, &State::OnEnter);
}

void Fsm::Leave(bool isShutdown) {
    if (!m_Current) return;
    m_Leaving = true;
    State& state = *m_Current;
    Run(state, &State::OnLeave, isShutdown);
    // After the hook, so that OnLeave can still use the scope.
    state.m_Current.reset();
    m_Current = nullptr;
    m_Leaving = false;
}

void Fsm::Update(float elapsed, float realElapsed) {
    // Ask Updates() first: it makes sure that there is a current state.
    Run(*m_Current, &State::OnUpdate, elapsed, realElapsed);
}

void Fsm::Destroy() {
    if (m_Destroyed) return;
    // Set before any hook runs: from here on a second Destroy returns at once and Start refuses.
    m_Destroyed = true;
    if (auto* machines = Find<FsmComponent>()) machines->Wake();  // it leaves them
    const FsmPtr self = shared_from_this();
    // When OnLeave itself called Destroy, the Leave that is under way finishes the job.
    if (!m_Leaving) Leave(true);
    for (const auto& state : m_States) {
        Run(*state, &State::OnDestroy);
        state->m_Current.reset();
        state->Renew();
    }
    // Only now, so that the hooks above can still read what states left for each other.
    m_Data.clear();
    // What the hooks started runs on and keeps the states alive; what they start from now on ends at its first wait.
    m_Scope.Release();
    m_Scope = Scope();
    m_Scope.End();
}

Value Fsm::GetData(const std::string& name) const {
    const auto found = m_Data.find(name);
    return found == m_Data.end() ? Value() : found->second;
}

}  // namespace engine
