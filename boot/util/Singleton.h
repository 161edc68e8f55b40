#pragma once

namespace boot {

/// One instance of a plain class, made on first use and kept to the end. A class with a private constructor befriends
/// this one.
template <class T>
class Singleton {
public:
    static T& Instance() {
        static T instance;
        return instance;
    }
};

}  // namespace boot
