#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <variant>

#include "engine/core/Error.h"
#include "engine/core/Handle.h"

namespace engine {

/// Base of records that travel in a `Value` and are shared by all who hold them: payloads, cards, event records.
class Shared {
public:
    virtual ~Shared() = default;
};

/// Lets any type travel as a shared object: `Value(std::make_shared<Boxed<std::vector<int>>>(list))`.
template <class T>
struct Boxed : Shared {
    explicit Boxed(T value) : value(std::move(value)) {}
    T value;
};

/// The one untyped value of the game: what events carry, what forms are opened with, what handlers return.
///
/// Holds nothing, a bool, an int, a long, a float, a text, a shared object, or a handle to something it does not own.
/// Reading it as what it isn't throws; `Is` asks first, `Or` names a substitute.
class Value {
public:
    Value() = default;
    Value(std::nullptr_t) {}
    Value(std::same_as<bool> auto value) : m_Value(value) {}  // and no pointer by way of bool
    Value(std::int32_t value) : m_Value(value) {}
    Value(std::int64_t value) : m_Value(value) {}
    Value(float value) : m_Value(value) {}
    Value(std::string value) : m_Value(std::move(value)) {}
    Value(const char* value) : m_Value(std::string(value)) {}
    template <class T>
    requires std::is_enum_v<T> Value(T value) : m_Value(static_cast<std::int32_t>(value)) {}
    template <class T>
    requires std::derived_from<T, Shared> Value(std::shared_ptr<T> object) {
        if (object) m_Value = std::shared_ptr<Shared>(std::move(object));
    }
    template <class T>
    Value(const Ref<T>& handle) {
        if (handle) m_Value = handle.template As<Tracked>();
    }
    template <class T>
    requires std::derived_from<T, Tracked> Value(T* object) : Value(Ref<T>(object)) {}

    bool IsNone() const {
        if (auto* handle = std::get_if<Ref<Tracked>>(&m_Value)) return !*handle;
        return std::holds_alternative<std::monostate>(m_Value);
    }
    explicit operator bool() const { return !IsNone(); }

    /// Whether `As<T>` would succeed. T is bool, int, long, float, text, an enum, a class derived from `Shared` (read
    /// as std::shared_ptr) or from `Tracked` (read as `Ref`).
    template <class T>
    bool Is() const {
        if constexpr (std::is_enum_v<T>) {
            return std::holds_alternative<std::int32_t>(m_Value);
        } else if constexpr (std::derived_from<T, Shared>) {
            auto* object = std::get_if<std::shared_ptr<Shared>>(&m_Value);
            return object && CastTo<T>(object->get());
        } else if constexpr (std::derived_from<T, Tracked>) {
            auto* handle = std::get_if<Ref<Tracked>>(&m_Value);
            return handle && CastTo<T>(handle->Get());
        } else {
            return std::holds_alternative<T>(m_Value);
        }
    }

    template <class T>
    auto As() const {
        if (!Is<T>()) throw Error("a value is not what its reader expects");
        if constexpr (std::is_enum_v<T>) {
            return static_cast<T>(std::get<std::int32_t>(m_Value));
        } else if constexpr (std::derived_from<T, Shared>) {
            const auto& object = std::get<std::shared_ptr<Shared>>(m_Value);
            return std::shared_ptr<T>(object, CastTo<T>(object.get()));
        } else if constexpr (std::derived_from<T, Tracked>) {
            return std::get<Ref<Tracked>>(m_Value).template As<T>();
        } else {
            return std::get<T>(m_Value);
        }
    }

    /// The value when it is a T, else the substitute.
    template <class T>
    T Or(T substitute) const {
        return Is<T>() ? As<T>() : std::move(substitute);
    }

    /// The shared or tracked object when it is a T, which may be an interface; else null.
    template <class T>
    T* Find() const {
        if (auto* object = std::get_if<std::shared_ptr<Shared>>(&m_Value)) return CastTo<T>(object->get());
        auto* handle = std::get_if<Ref<Tracked>>(&m_Value);
        return handle ? CastTo<T>(handle->Get()) : nullptr;
    }

    /// Same kind and same value; objects are compared by identity.
    friend bool operator==(const Value& a, const Value& b) { return a.m_Value == b.m_Value; }

private:
    std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string, std::shared_ptr<Shared>,
                 Ref<Tracked>>
        m_Value;
};

}  // namespace engine
