#pragma once

#include <exception>
#include <string>
#include <utility>

#include "engine/core/HandlerList.h"
#include "engine/core/Log.h"

namespace engine {

/// Those who want to hear of something that a control does, called in the order in which they came.
///
///     button.Clicked.Add(On<&UIShopForm::Btn_RefreshEvent>(this));
///     slider.Changed.Add(this, [this](float value) { ... });
///
/// A listener that has an owner ends with it. An error in one is logged and stops no other. Listeners may add and
/// remove others while they are called; that counts from the next call on.
template <class... Args>
class Signal {
public:
    using Listener = Handler<void(Args...)>;

    void Add(Listener listener) { m_Listeners.Add(std::move(listener)); }
    /// As long as the owner lives.
    template <class Owner, class Function>
    void Add(Owner* owner, Function function) {
        Add(Listener(On(owner, std::move(function))));
    }
    /// For what surely lives as long as the control.
    template <class Function>
    requires(!std::convertible_to<Function, Listener>) void Add(Function function) {
        Add(Listener(On(std::move(function))));
    }

    void Remove(const Listener& listener) { m_Listeners.Remove(listener); }
    void Clear() { m_Listeners = {}; }
    bool IsEmpty() const { return m_Listeners.Empty(); }

    void operator()(Args... args) {
        for (const Listener& listener : m_Listeners.Snapshot()) {
            try {
                listener(args...);
            } catch (...) {
                Log::Failure("An error in " + listener.Name() + ", called by a control");
            }
        }
    }

private:
    HandlerList<void(Args...)> m_Listeners;
};

}  // namespace engine
