#pragma once

namespace engine {

/// A place in a ring of neighbours. Whatever stands in such a list leaves it by itself when it is destroyed, so nobody
/// has to look for it. `Tag` tells apart the lists that one object can stand in at the same time.
template <class Tag>
struct Link {
    Link() = default;
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;
    ~Link() { Unlink(); }

    /// Alone: in no list, or the head of an empty one.
    bool Alone() const { return after == this; }

    void Unlink() {
        before->after = after;
        after->before = before;
        before = after = this;
    }

    /// Moves in front of the other; in front of a list's head means to its end.
    void PutBefore(Link& other) {
        Unlink();
        before = other.before;
        after = &other;
        before->after = this;
        other.before = this;
    }

    Link* before = this;
    Link* after = this;
};

}  // namespace engine
