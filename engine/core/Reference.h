#pragma once

#include <concepts>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Value.h"

namespace engine {

/// Base of records that are made often and live shortly: event payloads, requests, results.
///
/// They are taken from the `ReferencePool` and given back to it, or simply let go, which frees them.
class Reference : public Shared {
public:
    Reference() = default;
    Reference(const Reference&) {}
    Reference& operator=(const Reference&) { return *this; }

    /// Brings every field back to what it is in a new record. `*this = {}` does it for most.
    virtual void Clear() = 0;

private:
    friend class ReferencePool;
    using Home = std::vector<std::shared_ptr<Reference>>;

    Home* m_Home = nullptr;  // where records of its class wait; none when it did not come from the pool
    bool m_Waits = false;
};

/// Where records wait to be used again. Only those that nobody holds any more are handed out, so whoever kept one past
/// its release keeps a cleared record, never somebody else's.
class ReferencePool {
public:
    template <std::derived_from<Reference> T>
    static std::shared_ptr<T> Acquire() {
        // Never destroyed: records are given back until the very end of the program.
        static Reference::Home& home = *new Reference::Home;
        while (!home.empty()) {
            std::shared_ptr<Reference> record = std::move(home.back());
            home.pop_back();
            if (record.use_count() > 1) continue;  // still held: its holder frees it
            record->m_Waits = false;
            return std::static_pointer_cast<T>(std::move(record));
        }
        auto made = std::make_shared<T>();
        made->m_Home = &home;
        return made;
    }

    /// Clears the record and keeps it for the next `Acquire`. Nothing happens when it has been given back already.
    static void Release(std::shared_ptr<Reference> record) {
        if (!record || record->m_Waits) return;
        record->Clear();
        if (!record->m_Home) return;
        record->m_Waits = true;
        Reference::Home& home = *record->m_Home;
        home.push_back(std::move(record));
    }
};

}  // namespace engine
