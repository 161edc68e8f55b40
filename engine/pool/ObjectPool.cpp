#include "engine/pool/ObjectPool.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/core/Error.h"

namespace engine {

namespace {

double Now() {
    return Application::The().Clock().Time(TimeKind::Unscaled);
}

}  // namespace

ObjectPoolBase::ObjectPoolBase(std::string name, bool shared, const PoolSettings& settings)
    : settings(settings), m_Name(std::move(name)), m_Shared(shared), m_Tidied(Now()) {}

int ObjectPoolBase::UseCount() const {
    int uses = 0;
    for (const Entry& entry : m_Entries) uses += entry.uses;
    return uses;
}

void ObjectPoolBase::Register(std::shared_ptr<PooledObject> object, bool inUse) {
    if (!object) throw InvalidOperation("A pool can't keep nothing");
    m_Entries.push_back({std::move(object), inUse ? 1 : 0, Now()});
}

bool ObjectPoolBase::Serves(const Entry& entry, const std::string& name) const {
    return (m_Shared || !entry.uses) && entry.object->Name() == name && entry.object->Target();
}

bool ObjectPoolBase::CanSpawn(const std::string& name) const {
    return std::ranges::any_of(m_Entries, [&](const Entry& entry) { return Serves(entry, name); });
}

std::shared_ptr<PooledObject> ObjectPoolBase::Spawn(const std::string& name) {
    for (Entry& entry : m_Entries) {
        if (!Serves(entry, name)) continue;
        ++entry.uses;
        return entry.object;
    }
    return nullptr;
}

void ObjectPoolBase::Unspawn(const Value& target) {
    EndUse(std::ranges::find_if(m_Entries, [&](const Entry& entry) { return entry.object->Target() == target; }));
}

void ObjectPoolBase::Unspawn(const PooledObject& object) {
    EndUse(std::ranges::find_if(m_Entries, [&](const Entry& entry) { return entry.object.get() == &object; }));
}

void ObjectPoolBase::EndUse(std::vector<Entry>::iterator found) {
    if (found == m_Entries.end() || !found->uses) throw InvalidOperation("Nobody uses this object of " + m_Name);
    if (--found->uses) return;
    found->idleSince = Now();
    std::rotate(found, found + 1, m_Entries.end());
}

template <class Choice>
void ObjectPoolBase::ReleaseWhere(Choice&& goes) {
    std::vector<Entry> kept, gone;
    for (Entry& entry : m_Entries) {
        const bool isFree = !entry.object->Target() || (!entry.uses && goes(entry));
        (isFree ? gone : kept).push_back(std::move(entry));
    }
    m_Entries = std::move(kept);
    Release(std::move(gone), false);
}

float ObjectPoolBase::Tidy() {
    const double now = Now(), left = m_Tidied + settings.autoReleaseInterval - now;
    if (left > 0) return static_cast<float>(left);
    m_Tidied = now;
    int beyond = Count() - settings.capacity;
    ReleaseWhere([&](const Entry& entry) {
        const bool goes = beyond > 0 || now - entry.idleSince >= settings.expireTime;
        beyond -= goes;
        return goes;
    });
    return settings.autoReleaseInterval;
}

void ObjectPoolBase::ReleaseAllUnused() {
    ReleaseWhere([](const Entry&) { return true; });
}

void ObjectPoolBase::Shutdown() {
    Release(std::exchange(m_Entries, {}), true);
}

void ObjectPoolBase::Release(std::vector<Entry> entries, bool isShutdown) {
    for (Entry& entry : entries) {
        entry.object->Release(isShutdown);
        ReferencePool::Release(std::move(entry.object));
    }
}

}  // namespace engine
