#pragma once

#include <algorithm>
#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/core/Log.h"

namespace engine {

/// Those who want to hear of something that a control does, called in the order in which they came.
///
/// A listener that has an owner ends with it. An error in one is logged and stops no other. Listeners may add and remove
/// others while they are called: a removed one is not called any more, a new one hears the next call.
template <class... Args>
class Signal {
public:
    using Listener = std::function<void(Args...)>;

    /// Returns a number by which it can be removed.
    int Add(Listener listener) { return Put(std::move(listener), {}); }
    template <class Owner>
    int Add(Owner* owner, Listener listener) {
        return Put(std::move(listener), Ref<Tracked>(owner));
    }
    /// A method of its owner: `Clicked.Add(this, &UIShopForm::Btn_RefreshEvent)`.
    template <class Owner, class Class>
    int Add(Owner* owner, void (Class::*method)(Args...)) {
        return Put([owner, method](Args... args) { (owner->*method)(args...); }, Ref<Tracked>(owner));
    }
    template <class Owner, class Class>
        requires(sizeof...(Args) > 0)
    int Add(Owner* owner, void (Class::*method)()) {
        return Put([owner, method](Args...) { (owner->*method)(); }, Ref<Tracked>(owner));
    }

    void Remove(int number) {
        std::erase_if(m_Listeners, [=](const Entry& one) { return one.number == number; });
    }
    void RemoveOf(const Tracked* owner) {
        std::erase_if(m_Listeners, [=](const Entry& one) { return one.owner && one.owner->Get() == owner; });
    }
    void Clear() { m_Listeners.clear(); }
    bool IsEmpty() const { return m_Listeners.empty(); }

    void operator()(Args... args) const {
        std::vector<int> numbers;
        for (const Entry& one : m_Listeners) numbers.push_back(one.number);
        for (const int number : numbers) {
            const auto found = std::ranges::find(m_Listeners, number, &Entry::number);
            if (found == m_Listeners.end() || (found->owner && !*found->owner)) continue;
            const Listener listener = found->listener;
            try {
                listener(args...);
            } catch (const std::exception& why) {
                Log::Write(LogLevel::Error, std::string("An error in a control's listener: ") + why.what());
            }
        }
    }

private:
    struct Entry {
        int number;
        Listener listener;
        std::optional<Ref<Tracked>> owner;
    };

    int Put(Listener listener, std::optional<Ref<Tracked>> owner) {
        m_Listeners.push_back({++m_Last, std::move(listener), std::move(owner)});
        return m_Last;
    }

    std::vector<Entry> m_Listeners;
    int m_Last = 0;
};

}  // namespace engine
