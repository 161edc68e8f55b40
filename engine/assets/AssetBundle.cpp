/*
 * Gets the main asset out of a bundle and makes live things from assets. The type found at run
 * time decides what `Instantiate` gives back, and `DestroyInstance` acts on objects alone.
 */
#include "engine/assets/AssetBundle.h"

#include "engine/assets/AssetIndex.h"
#include "engine/core/Application.h"
#include "engine/draw/Texture.h"
#include "engine/files/FileSystem.h"
#include "engine/files/Files.h"
#include "engine/ui/Layouts.h"

namespace engine {

namespace {

std::string WithoutExtension(const std::string& name) {
    // Counts on the extension including its dot: "card.xml" loses four characters and leaves
    // "card".
    return name.substr(0, name.size() - ExtensionOf(name).size());
}

}  // namespace

Task<std::shared_ptr<Shared>> AssetBundle::LoadMainAsset(std::string path) {
    co_await NextFrame();
    FileSystem bundle(path);
    const std::string wanted = WithoutExtension(Files::NameOf(path));
    for (const std::string& name : bundle.FileNames()) {
        // The first file with the bundle's own name wins, whatever its extension; ".xml" is read
        // as a layout, the rest decoded as a picture.
        if (WithoutExtension(name) != wanted) continue;
        const auto bytes = bundle.ReadFile(name);
        if (!bytes) throw Error("The bundle '" + path + "' is damaged");
        std::shared_ptr<Shared> asset;
        if (ExtensionOf(name) == ".xml") {
            asset = engine::Get<Layouts>().Read(*bytes, path);
        } else {
            asset = Texture::FromImage(Image::Decode(*bytes), wanted);
        }
        co_return asset;
    }
    throw Error("The bundle '" + path + "' has no asset '" + wanted + "'");
}

Value Instantiate(const std::shared_ptr<Shared>& asset, Object* parent) {
    if (const auto layout = std::dynamic_pointer_cast<Template>(asset)) {
        // Has to live until `Make` is done, so that the layout is built within the program's
        // scope.
        const Scope::Use inside(Application::The().Program());
        return Value(&layout->Make(parent));
    }
    if (const auto texture = std::dynamic_pointer_cast<Texture>(asset)) return texture->Copy(texture->Name());
    return asset;
}

void DestroyInstance(const Value& instance) {
    if (auto* object = instance.Find<Object>()) object->Destroy();
}

}  // namespace engine
