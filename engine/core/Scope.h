#pragma once

#include <memory>

#include "engine/core/Held.h"

namespace engine {

namespace flow {
struct ScopeState;
}

/// What flows belong to: the program, a run, a scene, a duel, a shown entity, an open form.
///
/// A flow belongs to the scope that is current when it starts, and so does all that it starts itself. Ending a scope
/// ends its flows where they wait, newest first, without a log line; a flow that is running just now ends at its next
/// wait. Whoever awaits one of them from another scope gets `Cancelled`. The scopes opened inside it end with it.
class Scope {
public:
    /// A scope inside the current one.
    Scope();
    ~Scope();
    Scope(Scope&& other) noexcept;
    Scope& operator=(Scope&& other) noexcept;

    void End();
    bool Ended() const;
    /// Whether what runs now belongs to this scope, or to one inside it.
    bool IsCurrent() const;
    /// Lets go without ending its flows: they run on, and end with the scope around at the latest.
    void Release();
    /// Keeps this for as long as the scope or one of its flows lasts: what the flows work on.
    void Keep(std::shared_ptr<void> what);

    /// Makes a scope current as long as it lives: `Scope::Use inside(m_Scope); Detach(Blink());`
    /// It must not live across a `co_await`: whoever runs meanwhile would be inside it too.
    class Use {
    public:
        explicit Use(const Scope& scope);
        ~Use();
        Use(const Use&) = delete;
        Use& operator=(const Use&) = delete;

    private:
        Held<flow::ScopeState> m_Before;
    };

private:
    Held<flow::ScopeState> m_State;
};

}  // namespace engine
