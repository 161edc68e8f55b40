/*
 * Sets sprites on pictures out of collections that are loaded on demand and shared through a pool.
 * A wish is served at once if its collection is in the pool; otherwise it waits under the
 * collection's path until `Loaded` serves it or `Failed` drops it. Each place that shows a sprite
 * holds one use of its collection, given back when another sprite is set there or when
 * `ReleaseUnused` finds that the picture shows something else. `Attached` must run first, as it
 * creates the pool and registers the loader.
 */
#include "runtime/assets/SpriteCollectionComponent.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "runtime/entry/GameEntry.h"

namespace runtime {

using engine::Shared;

namespace {

/// Where the game's own collections lie. Those that are no files have all drawings.
constexpr const char* CollectionFolder = "/UI/UIArt/AtlasCollection/";

std::shared_ptr<SpriteCollection> LoadCollection(const engine::AssetSource& source) {
    // Without a file behind the path, the collection offers the drawings; otherwise its keys are
    // read from JSON.
    if (source.file.empty()) return SpriteCollection::OfDrawings();
    return std::make_shared<SpriteCollection>(
        engine::FromJson<SpriteCollection>(engine::Json::Parse(source.Bytes(), source.path)));
}

}  // namespace

std::shared_ptr<WaitSetImage> WaitSetImage::Create(engine::Picture& obj, const std::string& collection,
                                                   const std::string& spriteName,
                                                   std::function<void()> loadSpriteSuccess) {
    auto wish = engine::ReferencePool::Acquire<WaitSetImage>();
    wish->m_Image = &obj;
    wish->CollectionPath = collection;
    wish->SpritePath = spriteName;
    wish->SpriteName = SpriteCollection::NameOf(spriteName);
    wish->LoadSpriteSuccess = std::move(loadSpriteSuccess);
    // What the picture shows at the time of the call; `IsOutdated` compares against it once the
    // collection has come.
    wish->m_ShownBefore = obj.Shown();
    wish->m_KeyBefore = obj.Key();
    return wish;
}

void WaitSetImage::SetSprite(const std::shared_ptr<engine::Sprite>& sprite) {
    // The wish is kept for as long as its sprite is shown, but the former sprite is of no more use
    // to it.
    m_ShownBefore = nullptr;
    if (!m_Image) return;
    if (sprite) {
        m_Image->Show(sprite);
    } else {
        // Without a sprite the picture is given the bare name instead, and the callback below
        // still runs. It doesn't run if the picture is gone.
        m_Image->Show(SpriteName);
    }
    if (LoadSpriteSuccess) LoadSpriteSuccess();
}

// Compares names, which works because `GetSprite` names its sprites with the same `NameOf`:
// "Icon/coin.png" gives "coin" on both sides.
bool WaitSetImage::IsCanRelease() const {
    return !m_Image || !m_Image->Shown() || m_Image->Shown()->name != SpriteName;
}

// True if the picture is gone or was changed by someone else during the load; the late sprite must
// not overwrite that.
bool WaitSetImage::IsOutdated() const {
    return !m_Image || m_Image->Shown() != m_ShownBefore || m_Image->Key() != m_KeyBefore;
}

std::shared_ptr<SpriteCollectionItemObject> SpriteCollectionItemObject::Create(
    const std::string& collectionPath, const std::shared_ptr<SpriteCollection>& target) {
    auto item = engine::ReferencePool::Acquire<SpriteCollectionItemObject>();
    item->Initialize(collectionPath, target);
    return item;
}

void SpriteCollectionItemObject::Release(bool isShutdown) {
    // Takes back the load that `SetSprite` started, once the pool lets go of the collection.
    if (!isShutdown) GameEntry::Resource().Unload(Target().As<SpriteCollection>());
}

void SpriteCollectionComponent::Attached() {
    m_SpriteCollectionPool = &GameEntry::ObjectPool().CreateMultiSpawn<SpriteCollectionItemObject>("SpriteCollection");
    auto& resources = GameEntry::Resource();
    resources.Register<SpriteCollection>({".asset"}, {}, LoadCollection);
    resources.Index().AddMade(
        [](const std::string& path) { return path.ends_with(".asset") && path.find(CollectionFolder) != path.npos; });
}

void SpriteCollectionComponent::SetSprite(const std::shared_ptr<ISetSpriteObject>& setSpriteObject) {
    for (auto& [path, wishes] : m_WaitSetObjects) {
        // An older wish for the same place would overwrite the new one if its collection came
        // later. The path's entry stays even when its list becomes empty, because it marks a load
        // that is still running.
        std::erase_if(wishes, [&](const auto& wish) { return wish->Place() == setSpriteObject->Place(); });
    }
    if (SetFromPool(setSpriteObject)) return;
    const std::string path = setSpriteObject->CollectionPath;
    // Only the first wish for a path starts a load: three wishes for one collection make one entry
    // with three wishes and a single `Load`.
    const auto [waiting, isFirst] = m_WaitSetObjects.try_emplace(path);
    waiting->second.push_back(setSpriteObject);
    if (!isFirst) return;
    // The load may end after this component, so the callbacks test the reference before they use
    // it.
    const engine::Ref<SpriteCollectionComponent> self = this;
    engine::ResourceComponent::Callbacks callbacks;
    callbacks.success = [self](const std::string& path, const std::shared_ptr<Shared>& asset, const engine::Value&) {
        if (self) self->Loaded(path, asset);
    };
    callbacks.failure = [self](const std::string& path, engine::LoadStatus, const std::string& message,
                               const engine::Value&) {
        if (self) self->Failed(path, message);
    };
    GameEntry::Resource().Load(path, std::move(callbacks), {}, 0, &typeid(SpriteCollection));
}

// False means only that the collection isn't in the pool. A sprite missing from it still counts as
// served, and `SetSprite` then gets null.
bool SpriteCollectionComponent::SetFromPool(const std::shared_ptr<ISetSpriteObject>& wish) {
    const auto item = m_SpriteCollectionPool->Spawn(wish->CollectionPath);
    if (!item) return false;
    const auto collection = item->Target().As<SpriteCollection>();
    // Counted first: the callback may set the next one.
    LoadSpriteObject& shown = m_LoadSpriteObjects[wish->Place()];
    // The place gives back its former collection only after the new one was spawned. If both are
    // the same, its uses go from 1 to 2 and back to 1, never through 0.
    if (shown.Collection) m_SpriteCollectionPool->Unspawn(shown.Collection);
    shown = {wish, collection};
    wish->SetSprite(collection->GetSprite(wish->SpritePath));
    return true;
}

void SpriteCollectionComponent::Loaded(const std::string& path, const std::shared_ptr<Shared>& asset) {
    const auto collection = std::dynamic_pointer_cast<SpriteCollection>(asset);
    // An asset of another kind is unloaded here, as it never gets into the pool that would do it.
    if (!collection) {
        GameEntry::Resource().Unload(asset);
        Failed(path, "it is none");
        return;
    }
    // Registered before the wishes are served, since `SetFromPool` finds it there and takes one
    // use for each of them.
    m_SpriteCollectionPool->Register(SpriteCollectionItemObject::Create(path, collection), false);
    // Taken out of the map before callbacks run, as these may call `SetSprite` and change the map.
    // The path has to be the one that `SetSprite` entered, because `mapped` needs an entry.
    const auto waiting = m_WaitSetObjects.extract(path);
    for (const auto& wish : waiting.mapped()) {
        if (!wish->IsOutdated()) SetFromPool(wish);
    }
}

void SpriteCollectionComponent::Failed(const std::string& path, const std::string& message) {
    // Drops the waiting wishes without calling them, so their pictures stay as they are. With the
    // entry gone, the next wish for this path tries the load again.
    m_WaitSetObjects.erase(path);
    engine::Log::Write(engine::LogLevel::Error,
                       fmt::format("Can not load SpriteCollection from '{}' with error message '{}'.", path, message));
}

void SpriteCollectionComponent::Step() {
    ReleaseUnused();
    Sleep(m_CheckCanReleaseInterval);
}

void SpriteCollectionComponent::ReleaseUnused() {
    // An entry goes as soon as its picture is gone or shows another name. Its single use is given
    // back in the same step, which keeps spawns and unspawns equal.
    std::erase_if(m_LoadSpriteObjects, [this](const auto& each) {
        const LoadSpriteObject& shown = each.second;
        if (!shown.SpriteObject->IsCanRelease()) return false;
        m_SpriteCollectionPool->Unspawn(shown.Collection);
        engine::ReferencePool::Release(shown.SpriteObject);
        return true;
    });
}

// The wish is created at the moment of the call, so a change to the picture after that makes it
// outdated if it has to wait.
void SetSpriteExtensions::SetSprite(engine::Picture& image, const std::string& collectionPath,
                                    const std::string& spritePath, std::function<void()> loadSpriteSuccess) {
    GameEntry::SpriteCollection().SetSprite(
        WaitSetImage::Create(image, collectionPath, spritePath, std::move(loadSpriteSuccess)));
}

}  // namespace runtime
