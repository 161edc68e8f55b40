#pragma once

namespace boot {

/// Finds every two values equal, so that a sort keeps their order and a sorted list takes a key twice.
template <class T>
struct MyComparer {
    int Compare(const T&, const T&) const { return 0; }
};

}  // namespace boot
