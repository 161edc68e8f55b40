#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {

/// Handlers in the order in which they were added. Whoever calls them walks a snapshot, so that handlers may add and
/// remove others, and themselves, at any time. A snapshot costs nothing until the list changes under it.
template <class Signature>
class HandlerList {
public:
    using List = std::vector<Handler<Signature>>;

    /// The list as it was, to be walked: `for (const auto& handler : handlers.Snapshot())`.
    class View {
    public:
        explicit View(std::shared_ptr<const List> list) : m_List(std::move(list)) {}
        auto begin() const { return m_List->begin(); }
        auto end() const { return m_List->end(); }
        std::size_t size() const { return m_List->size(); }

    private:
        std::shared_ptr<const List> m_List;
    };

    void Add(Handler<Signature> handler) {
        List& own = Own();
        if (own.size() == own.capacity()) {
            // A list that is rarely called must not fill with those whose owner is gone.
            std::erase_if(own, IsGone);
            own.reserve(2 * own.size() + 1);
        }
        own.push_back(std::move(handler));
    }

    /// Removes the last one that equals it; false when there is none.
    bool Remove(const Handler<Signature>& handler) {
        const auto found = std::find(m_List->rbegin(), m_List->rend(), handler);
        if (found == m_List->rend()) return false;
        const auto place = m_List->rend() - found - 1;
        List& own = Own();
        own.erase(own.begin() + place);
        return true;
    }

    bool Has(const Handler<Signature>& handler) const {
        return std::find(m_List->begin(), m_List->end(), handler) != m_List->end();
    }

    /// The handlers as they are now, without those whose owner is gone.
    View Snapshot() {
        if (std::any_of(m_List->begin(), m_List->end(), IsGone)) std::erase_if(Own(), IsGone);
        return View(m_List);
    }

    bool Empty() const { return m_List->empty(); }

private:
    static bool IsGone(const Handler<Signature>& handler) { return !handler; }

    List& Own() {
        if (m_List.use_count() > 1) m_List = std::make_shared<List>(*m_List);
        return *m_List;
    }

    /// Most lists stay empty for ever: they share this one.
    static const std::shared_ptr<List>& Nothing() {
        static const auto nothing = std::make_shared<List>();
        return nothing;
    }

    std::shared_ptr<List> m_List = Nothing();
};

}  // namespace engine
