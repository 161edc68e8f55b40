#pragma once

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

namespace runtime {

/// A sorted map from a key to the list of its values, which stay in the order in which they were added.
template <class T, class K>
class MultiMap {
public:
    using Lists = std::map<T, std::vector<K>>;

    void Add(const T& key, K value) { m_Lists[key].push_back(std::move(value)); }

    /// Removes the first such value; false when there is none. A key without values is dropped.
    bool Remove(const T& key, const K& value) {
        const auto list = m_Lists.find(key);
        if (list == m_Lists.end()) return false;
        const auto found = std::find(list->second.begin(), list->second.end(), value);
        if (found == list->second.end()) return false;
        list->second.erase(found);
        if (list->second.empty()) m_Lists.erase(list);
        return true;
    }

    /// The values of a key, empty when it is unknown. Valid until the map changes.
    const std::vector<K>& operator[](const T& key) const {
        static const std::vector<K> empty;
        const auto list = m_Lists.find(key);
        return list == m_Lists.end() ? empty : list->second;
    }
    std::vector<K> GetAll(const T& key) const { return (*this)[key]; }
    K GetOne(const T& key) const {
        const auto& list = (*this)[key];
        return list.empty() ? K{} : list.front();
    }
    bool Contains(const T& key, const K& value) const {
        const auto& list = (*this)[key];
        return std::find(list.begin(), list.end(), value) != list.end();
    }

    bool Empty() const { return m_Lists.empty(); }
    /// The smallest key with its values; only when the map isn't empty.
    const typename Lists::value_type& First() const { return *m_Lists.begin(); }
    /// Takes the values of the smallest key out of the map.
    std::vector<K> TakeFirst() { return std::move(m_Lists.extract(m_Lists.begin()).mapped()); }

private:
    Lists m_Lists;
};

}  // namespace runtime
