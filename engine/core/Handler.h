#pragma once

#include <concepts>
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/core/Handle.h"
#include "engine/core/Scope.h"

/// Handlers: what is called when something happens, for the event bus, framework events, buttons and the like.
///
///     messenger.RegisterEvent(AZorvEventName::EVENT_CARD_ZERO, On<&EnemyArea::OnCardZero>(this));
///     button.OnClick(On(this, [this] { Close(); }));
///
/// - Two handlers are equal when owner and method are, so the same expression takes it away again.
/// - The owner is a `Tracked`, held without being owned: with its end the handler falls silent and is dropped.
/// - The method may take fewer arguments than are sent, and may be void or a flow where a result is asked: then the
///   result is an empty one.
/// - Flows that it starts belong to its owner (`WhileAlive`), not to whoever caused the call.

namespace engine {

namespace handler {

/// One for each method; its address is the method's identity.
struct Method {
    std::string_view name;
};

/// "OnCardZero" for &EnemyArea::OnCardZero.
template <auto M>
constexpr std::string_view MethodName() {
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("M = ") + 4);
    text = text.substr(0, text.find_first_of(";]"));
    text = text.substr(text.find('&') + 1);
    if (const std::size_t colon = text.rfind("::"); colon != text.npos) text = text.substr(colon + 2);
    return text.substr(0, text.find_first_of("()"));
}
template <auto M>
inline constexpr Method TheMethod{MethodName<M>()};

template <auto M, class Owner>
struct OfOwner {
    Owner* owner;
};
template <auto M>
struct OfNobody {};
template <class Function, class Owner>
struct Bound {
    Owner* owner;
    Function function;
};

struct NoScope {};
template <class Owner>
auto Enter(Owner& owner) {
    if constexpr (requires { Scope::Use(owner.WhileAlive()); }) {
        return Scope::Use(owner.WhileAlive());
    } else {
        return NoScope{};
    }
}

template <class F, class Arguments, std::size_t... I>
constexpr bool Takes(std::index_sequence<I...>) {
    return std::is_invocable_v<F, std::tuple_element_t<I, Arguments>...>;
}
/// How many of the arguments the function takes; -1 when they don't fit at all.
template <class F, class Arguments, std::size_t Count = std::tuple_size_v<Arguments>>
constexpr int Taken() {
    if constexpr (Takes<F, Arguments>(std::make_index_sequence<Count>())) {
        return Count;
    } else if constexpr (Count == 0) {
        return -1;
    } else {
        return Taken<F, Arguments, Count - 1>();
    }
}

/// One argument as it was sent: a temporary may be moved from.
template <std::size_t I, class Arguments>
std::tuple_element_t<I, Arguments> Argument(Arguments& arguments) {
    return static_cast<std::tuple_element_t<I, Arguments>>(std::get<I>(arguments));
}

template <class R, class F, class Arguments, std::size_t... I>
R Call(F&& function, Arguments& arguments, std::index_sequence<I...>) {
    using Got = decltype(std::invoke(function, Argument<I>(arguments)...));
    if constexpr (!std::is_void_v<R> && std::convertible_to<Got, R>) {
        return std::invoke(function, Argument<I>(arguments)...);
    } else {
        static_assert(
            std::is_void_v<R> || std::is_void_v<Got> || requires { typename Got::promise_type; },
            "the handler's result is not what is asked of it");
        static_cast<void>(std::invoke(function, Argument<I>(arguments)...));
        return R();
    }
}

}  // namespace handler

/// A method of an owner.
template <auto M, std::derived_from<Tracked> Owner>
handler::OfOwner<M, Owner> On(Owner* owner) {
    return {owner};
}
/// A free function.
template <auto M>
handler::OfNobody<M> On() {
    return {};
}
/// Any callable for as long as its owner lives. Only copies of this very handler equal it.
template <std::derived_from<Tracked> Owner, class Function>
handler::Bound<Function, Owner> On(Owner* owner, Function function) {
    return {owner, std::move(function)};
}
/// Any callable that nobody owns. What it refers to must outlive it, or it must be taken away in time.
template <class Function>
handler::Bound<Function, Tracked> On(Function function) {
    return {nullptr, std::move(function)};
}

template <class Signature>
class Handler;

template <class R, class... Args>
class Handler<R(Args...)> {
    using Arguments = std::tuple<Args&&...>;

    template <class F>
    static R Invoke(F&& function, Arguments& arguments) {
        constexpr int taken = handler::Taken<F, std::tuple<Args...>>();
        static_assert(taken >= 0, "the handler asks for other arguments than are sent");
        return handler::Call<R>(std::forward<F>(function), arguments, std::make_index_sequence<taken>());
    }

public:
    /// Calls nothing.
    Handler() = default;

    template <auto M, class Owner>
    Handler(handler::OfOwner<M, Owner> bound)
        : m_Owner(bound.owner), m_Owned(true), m_Identity(&handler::TheMethod<M>), m_Name(handler::TheMethod<M>.name) {
        m_Call = [](const Handler& self, Arguments arguments) -> R {
            Owner& owner = static_cast<Owner&>(*self.m_Owner);
            [[maybe_unused]] const auto inside = handler::Enter(owner);
            return Invoke(std::bind_front(M, &owner), arguments);
        };
    }

    template <auto M>
    Handler(handler::OfNobody<M>) : m_Identity(&handler::TheMethod<M>), m_Name(handler::TheMethod<M>.name) {
        m_Call = [](const Handler&, Arguments arguments) -> R { return Invoke(M, arguments); };
    }

    template <class Function, class Owner>
    Handler(handler::Bound<Function, Owner> bound)
        : m_Owner(bound.owner),
          m_Owned(bound.owner),
          m_Function(std::make_shared<Function>(std::move(bound.function))) {
        m_Identity = m_Function.get();
        m_Call = [](const Handler& self, Arguments arguments) -> R {
            // A call may take away the last handler that holds the function.
            const auto function = std::static_pointer_cast<Function>(self.m_Function);
            if (!self.m_Owned) return Invoke(*function, arguments);
            [[maybe_unused]] const auto inside = handler::Enter(static_cast<Owner&>(*self.m_Owner));
            return Invoke(*function, arguments);
        };
    }

    /// Whether a call does anything: there is something to call, and its owner, if it has one, still lives.
    explicit operator bool() const { return m_Call && (!m_Owned || m_Owner); }

    /// Without effect, and with an empty result, when there is nothing to call or the owner is gone.
    R operator()(Args... args) const {
        if (!*this) return R();
        return m_Call(*this, Arguments(std::forward<Args>(args)...));
    }

    /// The method's name, for error lines.
    std::string Name() const { return m_Name.empty() ? "a function" : std::string(m_Name); }

    friend bool operator==(const Handler& a, const Handler& b) {
        return a.m_Identity == b.m_Identity && a.m_Owned == b.m_Owned && a.m_Owner == b.m_Owner && bool(a) == bool(b);
    }

private:
    Ref<Tracked> m_Owner;
    bool m_Owned = false;
    const void* m_Identity = nullptr;
    std::string_view m_Name;
    std::shared_ptr<void> m_Function;
    R (*m_Call)(const Handler&, Arguments) = nullptr;
};

}  // namespace engine
