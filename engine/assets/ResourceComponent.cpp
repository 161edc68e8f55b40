/*
 * Turns asset paths into shared objects and keeps them in a cache. Load queues a request and posts
 * one call of ServeNext for it, which fetches the asset, counts the load and calls back; LoadAsync
 * wraps the same way in a task. Fetch does the work at once and counts nothing. The cache holds
 * one reference to each asset, while m_Loads has the counts that keep an asset from UnloadUnused.
 */
#include "engine/assets/ResourceComponent.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

namespace engine {

static const std::vector<std::string> NoOthers;

std::string AssetSource::Bytes() const {
    return Files::Read(file);
}

ResourceComponent::ResourceComponent() {
    // Added first and without a prefix, so that folders added later hide its files.
    m_Index.AddFolder(Program::DataFolder());
    Register<TextAsset>({".txt", ".json", ".xml", ".bytes"}, {},
                        [](const AssetSource& source) { return std::make_shared<TextAsset>(source.Bytes()); });
    Register<Shared>({".asset"}, {}, [this](const AssetSource& source) { return ReadRecord(source); });
}

void ResourceComponent::InitResources(std::function<void()> done) {
    Application::The().Results().Post(std::move(done));  // the index was read when the component was made
}
std::string ResourceComponent::ReadOnlyPath() const {
    return Program::ReadOnlyFolder();
}
std::string ResourceComponent::ReadWritePath() const {
    return Program::PersistentFolder() + "/Updates";
}

std::shared_ptr<Shared> ResourceComponent::ReadRecord(const AssetSource& source) const {
    const Json json = Json::Parse(source.Bytes(), source.path);
    const std::string& type = json["type"].AsText();
    const auto known = m_Records.find(type);
    if (known == m_Records.end()) throw Error("no record is named '" + type + "'");
    return known->second(json);
}

// The first pass wants both class and extension; the second takes the first registered kind with
// that extension, so a class without a loader of its own is still served. A null `wanted`, as
// Exists passes it, matches nothing in the first pass.
const ResourceComponent::Kind* ResourceComponent::KindOf(const std::string& path, const std::type_info* wanted) const {
    const std::string_view extension = ExtensionOf(path);
    const auto serves = [&](const Kind& kind) { return std::ranges::count(kind.extensions, extension) > 0; };
    for (const auto& kind : m_Kinds) {
        if (kind->type == wanted && serves(*kind)) return kind.get();
    }
    for (const auto& kind : m_Kinds) {
        if (serves(*kind)) return kind.get();
    }
    return nullptr;
}

bool ResourceComponent::Exists(const std::string& path) const {
    const Kind* kind = KindOf(path, nullptr);
    // Only the index is asked, so a path whose file is damaged, or that has no loader, exists all
    // the same.
    return m_Index.Find(path, kind ? kind->fileExtensions : NoOthers);
}

std::shared_ptr<Shared> ResourceComponent::Fetch(const std::string& path, const std::type_info* wanted) {
    const Kind* kind = KindOf(path, wanted);
    // Each kind has its own cache, so one path wanted as two classes can give two assets. A loader
    // may come back here through Need and add kinds; the reference stays valid because a std::map
    // doesn't move its elements.
    auto& loaded = m_Loaded[kind];
    if (const auto known = loaded.find(path); known != loaded.end()) return known->second;

    const AssetIndex::Entry* entry = m_Index.Find(path, kind ? kind->fileExtensions : NoOthers);
    if (!entry) throw Failure(LoadStatus::Missing, "There is no asset '" + path + "'");
    // A maker needs no kind. Past this line, an entry without a maker has one, which the call of
    // kind->load relies on.
    if (!entry->make && !kind) throw Failure(LoadStatus::UnknownKind, "Nobody loads assets like '" + path + "'");
    std::shared_ptr<Shared> asset;
    try {
        asset = entry->make ? entry->make() : kind->load({path, entry->file});
    } catch (const std::exception& why) {
        throw Failure(LoadStatus::Damaged, "The asset '" + path + "' can't be read: " + why.what());
    }
    if (!asset) throw Failure(LoadStatus::Damaged, "The asset '" + path + "' is empty");
    // The path is looked up afresh, as nested loads may have rehashed this map since the first
    // look. Failures never get here, so the next request for such a path tries again.
    return loaded[path] = std::move(asset);
}

void ResourceComponent::Load(const std::string& path, Callbacks callbacks, Value data, int priority,
                             const std::type_info* wanted) {
    m_Requests.push_back({path, std::move(callbacks), std::move(data), priority, wanted});
    Application::The().Results().Post([] { engine::Get<ResourceComponent>().ServeNext(); });
}

/// As many calls come as there are requests; each takes the one of highest priority, and of these the oldest.
void ResourceComponent::ServeNext() {
    // The queue must not be empty here, which the one post for each request ensures. max_element
    // gives the first of equals: of the priorities 0, 5, 5 the second request is served first.
    const auto next = std::max_element(m_Requests.begin(), m_Requests.end(),
                                       [](const Request& a, const Request& b) { return a.priority < b.priority; });
    // The request leaves the queue before any callback runs, because a callback may call Load and
    // so move the elements of the vector.
    const Request request = std::move(*next);
    m_Requests.erase(next);
    std::shared_ptr<Shared> asset;
    try {
        asset = Fetch(request.path, request.wanted);
        // Counted before the callback, so that it may already call Unload. A failed load isn't
        // counted and wants no Unload.
        ++m_Loads[asset.get()];
    } catch (const Failure& why) {
        if (request.callbacks.failure) request.callbacks.failure(request.path, why.status, why.what(), request.data);
        return;
    }
    // This stands outside the try, so a Failure thrown by the callback isn't reported as a failed
    // load.
    if (request.callbacks.success) request.callbacks.success(request.path, asset, request.data);
}

Task<std::shared_ptr<Shared>> ResourceComponent::LoadAsync(std::string path, const std::type_info* wanted) {
    Source<std::shared_ptr<Shared>> source;
    Callbacks callbacks;
    // Both callbacks hold a copy of the source. As only one of them comes, the task is settled
    // once.
    callbacks.success = [source](const std::string&, const std::shared_ptr<Shared>& asset, const Value&) mutable {
        source.Complete(asset);
    };
    callbacks.failure = [source](const std::string&, LoadStatus, const std::string& message, const Value&) mutable {
        source.Fail(Error(message));
    };
    Load(path, std::move(callbacks), {}, 0, wanted);
    return source.Wait();
}

void ResourceComponent::Unload(const std::shared_ptr<Shared>& asset) {
    const auto loads = m_Loads.find(asset.get());
    if (loads == m_Loads.end()) {
        Log::Write(LogLevel::Warning, "An asset was unloaded more often than loaded");
    } else if (--loads->second == 0) {
        // Entries exist only while their count is above zero, so UnloadUnused need only ask
        // whether there is one. The asset stays in the cache until then.
        m_Loads.erase(loads);
    }
}

void ResourceComponent::UnloadUnused() {
    // Assets hold others, so one that goes may set free the next.
    const auto isUnused = [this](const auto& each) {
        const auto& [path, asset] = each;
        // A use count of 1 is the cache's own reference.
        return asset.use_count() == 1 && !m_Loads.contains(asset.get()) && !path.starts_with("Resources/");
    };
    std::size_t gone = 0;
    do {
        gone = 0;
        for (auto& [kind, loaded] : m_Loaded) gone += std::erase_if(loaded, isUnused);
    } while (gone > 0);
}

std::size_t ResourceComponent::LoadedCount() const {
    std::size_t count = 0;
    for (const auto& [kind, loaded] : m_Loaded) count += loaded.size();
    return count;
}

}  // namespace engine
