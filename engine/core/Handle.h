#pragma once

#include <concepts>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/core/CastTo.h"

namespace engine {

/// Base of everything that others may remember without owning it: objects, components, forms, entities, cards.
///
/// A `Ref` to it tests as empty once it is destroyed, or once `Renew` began another life of a pooled instance.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) : Tracked() {}
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked() { Forget(); }

    /// Makes every handle given out so far empty. Handles taken from now on belong to the new life.
    void Renew() { Forget(); }

private:
    template <class T>
    friend class Ref;

    struct Life {
        Tracked* what;
    };

    void Forget() {
        if (m_Life) m_Life->what = nullptr;
        m_Life.reset();
    }

    std::shared_ptr<Life> TheLife() const {
        if (!m_Life) m_Life = std::make_shared<Life>(Life{const_cast<Tracked*>(this)});
        return m_Life;
    }

    mutable std::shared_ptr<Life> m_Life;
};

/// A handle that knows when its object is gone. It owns nothing and may be copied and kept freely.
template <class T>
class Ref {
public:
    constexpr Ref() = default;
    constexpr Ref(std::nullptr_t) {}
    Ref(T* object) : m_Object(object) {
        if (object) m_Life = static_cast<const Tracked*>(object)->TheLife();
    }
    template <class Other>
    requires std::convertible_to<Other*, T*> Ref(const Ref<Other>& other)
        : m_Life(other.m_Life), m_Object(other.m_Object) {}

    /// The object, or null when there never was one or it is gone.
    T* Get() const { return m_Life && m_Life->what ? m_Object : nullptr; }

    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }

    /// The same object seen as another class or interface, or an empty handle.
    template <class Other>
    Ref<Other> As() const {
        Ref<Other> other;
        other.m_Object = CastTo<Other>(Get());
        if (other.m_Object) other.m_Life = m_Life;
        return other;
    }

    /// Two handles are equal when they name the same living object; all empty ones are equal.
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

private:
    template <class>
    friend class Ref;

    std::shared_ptr<Tracked::Life> m_Life;
    T* m_Object = nullptr;
};

template <class T>
Ref(T*) -> Ref<T>;

}  // namespace engine
