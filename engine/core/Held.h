#pragma once

#include <utility>

namespace engine {

/// Base of what flows share: it lasts until the last `Held` lets go. It is counted for the main thread alone, which
/// costs far less than a `std::shared_ptr`.
struct Counted {
    virtual ~Counted() = default;

    void Hold() { ++holders; }
    void LetGo() {
        if (--holders == 0) delete this;
    }

    int holders = 0;
};

template <class T>
class Held {
public:
    constexpr Held() = default;
    explicit Held(T* what) : m_What(what) {
        if (m_What) m_What->Hold();
    }
    Held(const Held& other) : Held(other.m_What) {}
    Held(Held&& other) noexcept : m_What(std::exchange(other.m_What, nullptr)) {}
    Held& operator=(Held other) noexcept {
        std::swap(m_What, other.m_What);
        return *this;
    }
    ~Held() {
        if (m_What) m_What->LetGo();
    }

    T* Get() const { return m_What; }
    T* operator->() const { return m_What; }
    explicit operator bool() const { return m_What; }

private:
    T* m_What = nullptr;
};

}  // namespace engine
