#pragma once

#include <algorithm>
#include <array>
#include <iterator>
#include <memory>
#include <unordered_map>
#include <vector>

#include "config/Enums.h"
#include "game/base/Observer.h"
#include "game/base/Trigger.h"

namespace game {

/// Who has which skills, or carries which buffs, in the order in which they came; and which of them wait for a moment,
/// so that an event costs nothing for all others.
template <class T>
class Carried {
public:
    using List = std::vector<std::shared_ptr<T>>;

    /// Empty for somebody who has none.
    const List& Of(const ObserverRef& owner) const {
        static const List none;
        const auto found = m_ByOwner.find(owner);
        return found == m_ByOwner.end() ? none : found->second;
    }
    bool Has(const ObserverRef& owner, const T* what) const {
        return std::ranges::find(Of(owner), what, &std::shared_ptr<T>::get) != Of(owner).end();
    }
    /// All who have had some, in the order in which they got their first.
    const std::vector<ObserverRef>& Owners() const { return m_Owners; }
    /// All that are wanted, owner by owner.
    template <class Wanted>
    List Where(Wanted wanted) const {
        List found;
        for (const ObserverRef& owner : m_Owners) std::ranges::copy_if(Of(owner), std::back_inserter(found), wanted);
        return found;
    }
    /// What waits for that moment, oldest first.
    const List& Waiting(config::SkillTriggerType moment) const { return m_ByMoment[static_cast<std::size_t>(moment)]; }

    void Add(const ObserverRef& owner, std::shared_ptr<T> what) {
        const auto [entry, isNew] = m_ByOwner.try_emplace(owner);
        if (isNew) m_Owners.push_back(owner);
        if (const Trigger* trigger = what->GetTrigger()) {
            m_ByMoment[static_cast<std::size_t>(trigger->TriggerType())].push_back(what);
        }
        entry->second.push_back(std::move(what));
    }
    /// False when that one doesn't have it.
    bool Remove(const ObserverRef& owner, const T* what) {
        const auto entry = m_ByOwner.find(owner);
        if (entry == m_ByOwner.end()) return false;
        const auto place = std::ranges::find(entry->second, what, &std::shared_ptr<T>::get);
        if (place == entry->second.end()) return false;
        StopWaiting(*what);
        entry->second.erase(place);
        return true;
    }
    void RemoveAll(const ObserverRef& owner) {
        const auto entry = m_ByOwner.find(owner);
        if (entry == m_ByOwner.end()) return;
        for (const auto& what : entry->second) StopWaiting(*what);
        m_ByOwner.erase(entry);
        std::erase(m_Owners, owner);
    }
    void Clear() { *this = {}; }

private:
    void StopWaiting(const T& what) {
        const Trigger* trigger = what.GetTrigger();
        if (!trigger) return;
        std::erase_if(m_ByMoment[static_cast<std::size_t>(trigger->TriggerType())],
                      [&](const auto& waits) { return waits.get() == &what; });
    }

    static constexpr std::size_t Moments = static_cast<std::size_t>(config::SkillTriggerType::CompareEqual) + 1;

    std::unordered_map<ObserverRef, List> m_ByOwner;
    std::vector<ObserverRef> m_Owners;
    std::array<List, Moments> m_ByMoment;
};

}  // namespace game
