#pragma once

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/core/Reference.h"
#include "engine/pool/ObjectPool.h"
#include "engine/scene/Component.h"
#include "engine/ui/Picture.h"
#include "runtime/assets/SpriteCollection.h"

namespace runtime {

/// The wish to show one sprite of a collection somewhere.
class ISetSpriteObject : public engine::Reference {
public:
    std::string SpritePath, CollectionPath;
    /// Called after the sprite has been set.
    std::function<void()> LoadSpriteSuccess;

    /// Shows the sprite; null when the collection has none of that path.
    virtual void SetSprite(const std::shared_ptr<engine::Sprite>& sprite) = 0;
    /// The sprite that was set isn't shown any more.
    virtual bool IsCanRelease() const = 0;
    /// Something else has been shown there since the wish was made: it has lost its sense.
    virtual bool IsOutdated() const = 0;
    /// Where it is shown: of two wishes for one place only the newer counts. Null when that is gone.
    virtual const void* Place() const = 0;
};

/// For an image of a form. A missing sprite shows its name in a labelled shape.
class WaitSetImage : public ISetSpriteObject {
public:
    static std::shared_ptr<WaitSetImage> Create(engine::Picture& obj, const std::string& collection,
                                                const std::string& spriteName,
                                                std::function<void()> loadSpriteSuccess = nullptr);

    void SetSprite(const std::shared_ptr<engine::Sprite>& sprite) override;
    bool IsCanRelease() const override;
    bool IsOutdated() const override;
    const void* Place() const override { return m_Image.Get(); }
    void Clear() override { *this = {}; }

private:
    engine::Ref<engine::Picture> m_Image;
    std::string SpriteName;
    std::shared_ptr<engine::Sprite> m_ShownBefore;
    std::string m_KeyBefore;
};

/// A loaded collection in its pool.
struct SpriteCollectionItemObject : engine::PooledObject {
    static std::shared_ptr<SpriteCollectionItemObject> Create(const std::string& collectionPath,
                                                              const std::shared_ptr<SpriteCollection>& target);
    void Release(bool isShutdown) override;
};

/// Shows sprites of collections, each of which is loaded once for all who use it and freed some time after nobody shows
/// any of its sprites. `GameEntry::SpriteCollection()`
///
/// The newest wish for an image counts, however long the collections take. After a failed load the next wish tries
/// again.
class SpriteCollectionComponent : public engine::FrameworkComponent {
public:
    /// Unscaled seconds between two looks at who still shows what.
    float m_CheckCanReleaseInterval = 30;

    /// At once when the collection is there, else when it has been loaded.
    void SetSprite(const std::shared_ptr<ISetSpriteObject>& setSpriteObject);

    /// Places whose sprites are still counted as shown, and uses of all collections together.
    int ShownCount() const { return static_cast<int>(m_LoadSpriteObjects.size()); }
    int UseCount() const { return m_SpriteCollectionPool->UseCount(); }

    void Attached() override;
    void Step() override;

private:
    struct LoadSpriteObject {
        std::shared_ptr<ISetSpriteObject> SpriteObject;
        std::shared_ptr<SpriteCollection> Collection;
    };

    bool SetFromPool(const std::shared_ptr<ISetSpriteObject>& wish);
    void Loaded(const std::string& path, const std::shared_ptr<engine::Shared>& asset);
    void Failed(const std::string& path, const std::string& message);
    void ReleaseUnused();

    engine::ObjectPool<SpriteCollectionItemObject>* m_SpriteCollectionPool = nullptr;
    std::unordered_map<const void*, LoadSpriteObject> m_LoadSpriteObjects;  // by their places
    /// By collections that are being loaded.
    std::map<std::string, std::list<std::shared_ptr<ISetSpriteObject>>> m_WaitSetObjects;
};

struct SetSpriteExtensions {
    static void SetSprite(engine::Picture& image, const std::string& collectionPath, const std::string& spritePath,
                          std::function<void()> loadSpriteSuccess = nullptr);
    /// The same; nothing waits for either.
    static void SetSpriteAsync(engine::Picture& image, const std::string& collectionPath, const std::string& spritePath,
                               std::function<void()> loadSpriteSuccess = nullptr) {
        SetSprite(image, collectionPath, spritePath, std::move(loadSpriteSuccess));
    }
};

}  // namespace runtime
