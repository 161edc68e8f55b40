#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/assets/AssetIndex.h"
#include "engine/core/Flow.h"
#include "engine/core/TypeName.h"
#include "engine/data/Enum.h"
#include "engine/data/Record.h"
#include "engine/scene/Component.h"

namespace engine {

ENUM(LoadStatus, Loaded, Missing, UnknownKind, Damaged);

enum class ResourceMode {
    Package = 1,  ///< everything came with the program
    Updatable,    ///< newer files are fetched from a server at the start
    Editor,       ///< the sources of the project, with no version lists
};

/// A file as it is: ".txt", ".json", ".xml", ".bytes".
struct TextAsset : Shared {
    explicit TextAsset(std::string text) : text(std::move(text)) {}
    std::string text;
};

/// What a loader gets: the path that was asked for and the file behind it, which is empty where the index says that it
/// can do without.
struct AssetSource {
    std::string path, file;
    std::string Bytes() const;
};

/// Loads what the game shows and plays: textures, layouts, sounds, texts, records. An asset is any shared object; its
/// class is asked at run time (`std::dynamic_pointer_cast`, `SimpleNameOf(typeid(*asset))`).
///
/// Loads of one asset are counted and share it; each wants one `Unload`. What no load holds any more is kept until
/// `UnloadUnused`, and lasts beyond that for whoever still holds the pointer.
class ResourceComponent : public FrameworkComponent {
public:
    struct Callbacks {
        std::function<void(const std::string& path, const std::shared_ptr<Shared>& asset, const Value& data)> success;
        std::function<void(const std::string& path, LoadStatus status, const std::string& message, const Value& data)>
            failure;
    };
    template <class T>
    using Loader = std::function<std::shared_ptr<T>(const AssetSource&)>;

    ResourceComponent();

    ResourceMode mode = ResourceMode::Package;
    /// Gets the packaged assets ready and reports in a later frame.
    void InitResources(std::function<void()> done);
    /// Where the packaged plain files lie (version lists, tables), and where newer ones are downloaded to: a folder
    /// that holds nothing else.
    std::string ReadOnlyPath() const;
    std::string ReadWritePath() const;
    /// The folder on the server that holds newer files, without a slash at its end; empty when this run asks none.
    std::string UpdatePrefixUri;

    /// Says who makes the assets of class T: from which extensions of their paths, and under which other extensions
    /// their files may lie (a sound that is asked for as ".mp3" may be an ".ogg"). Where several classes share an
    /// extension, the class that is wanted decides, else the first one. A loader throws when a file is damaged.
    template <class T>
    void Register(std::vector<std::string> extensions, std::vector<std::string> fileExtensions, Loader<T> load) {
        m_Kinds.push_back(std::make_unique<Kind>(
            Kind{&typeid(T), std::move(extensions), std::move(fileExtensions), std::move(load)}));
    }
    /// Lets ".asset" files hold records of that class: JSON whose member "type" is the record's name.
    template <class T>
    void RegisterRecord() {
        m_Records[RecordTypeOf<T>().Name()] = [](const Json& json) {
            auto record = std::make_shared<T>();
            FromJson(json, TypeOf<T>(), record.get());
            return record;
        };
    }

    /// The folders and made assets behind the paths. The program's data folder is in it from the start.
    AssetIndex& Index() { return m_Index; }
    /// Answers at once.
    bool Exists(const std::string& path) const;

    /// Exactly one of the callbacks comes in the next frame. Of what is loaded in one frame, higher priorities come
    /// first. `wanted` only chooses between loaders: what arrives may be of another class.
    void Load(const std::string& path, Callbacks callbacks, Value data = {}, int priority = 0,
              const std::type_info* wanted = nullptr);
    /// Yields the asset, or fails with the message.
    Task<std::shared_ptr<Shared>> LoadAsync(std::string path, const std::type_info* wanted = nullptr);
    template <class T>
    Task<std::shared_ptr<T>> LoadAsync(std::string path) {
        const std::shared_ptr<Shared> asset = co_await LoadAsync(path, &typeid(T));
        if (auto typed = std::dynamic_pointer_cast<T>(asset)) co_return typed;
        Unload(asset);
        throw Error("'" + path + "' is a " + SimpleNameOf(typeid(*asset)) + ", not a " + SimpleNameOf(typeid(T)));
    }
    /// For loaders, whose assets hold others: at once, throws when it can't be had, and isn't counted.
    template <class T>
    std::shared_ptr<T> Need(const std::string& path) {
        auto typed = std::dynamic_pointer_cast<T>(Fetch(path, &typeid(T)));
        if (!typed) throw Error("'" + path + "' is not a " + SimpleNameOf(typeid(T)));
        return typed;
    }

    /// Takes back one load. An asset that did not come from here is a mistake of the caller, and logged.
    void Unload(const std::shared_ptr<Shared>& asset);
    /// Lets go of all assets that no load and nobody else holds.
    void UnloadUnused();
    std::size_t LoadedCount() const;

    /// A built-in asset by its short path, "Settings/…", at once; null when there is none of that class. They lie in
    /// the folder "Resources" and stay loaded.
    template <class T>
    std::shared_ptr<T> BuiltIn(const std::string& path) {
        const std::string full = m_Index.FindWithAnyExtension("Resources/" + path);
        return full.empty() ? nullptr : std::dynamic_pointer_cast<T>(Fetch(full, &typeid(T)));
    }

private:
    struct Kind {
        const std::type_info* type;
        std::vector<std::string> extensions, fileExtensions;
        Loader<Shared> load;
    };
    struct Request {
        std::string path;
        Callbacks callbacks;
        Value data;
        int priority;
        const std::type_info* wanted;
    };
    struct Failure : Error {
        Failure(LoadStatus status, const std::string& message) : Error(message), status(status) {}
        LoadStatus status;
    };

    const Kind* KindOf(const std::string& path, const std::type_info* wanted) const;
    std::shared_ptr<Shared> Fetch(const std::string& path, const std::type_info* wanted);
    void ServeNext();
    std::shared_ptr<Shared> ReadRecord(const AssetSource& source) const;

    AssetIndex m_Index;
    std::vector<std::unique_ptr<Kind>> m_Kinds;
    std::map<std::string, std::function<std::shared_ptr<Shared>(const Json&)>> m_Records;
    std::map<const Kind*, std::unordered_map<std::string, std::shared_ptr<Shared>>> m_Loaded;  // by their paths
    std::unordered_map<const Shared*, int> m_Loads;  // how often each is loaded and not unloaded again
    std::vector<Request> m_Requests;
};

}  // namespace engine
