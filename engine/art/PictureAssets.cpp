#include "engine/art/PictureAssets.h"

#include "engine/art/Artwork.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

std::string NameIn(const std::string& path) {
    const std::string name = Files::NameOf(path);
    return name.substr(0, name.size() - ExtensionOf(name).size());
}

std::shared_ptr<Sprite> Load(const AssetSource& source) {
    const std::string name = NameIn(source.path);
    if (!source.file.empty()) return std::make_shared<Sprite>(name, Texture::Decode(source.Bytes(), name));
    const auto drawn = Get<Artwork>().Picture(source.path);
    return std::make_shared<Sprite>(name, drawn->texture, drawn->region, drawn->pivot, drawn->border);
}

}  // namespace

void AddPictureAssets() {
    const std::vector<std::string> extensions = {".png", ".jpg", ".svg"};
    auto& resources = Get<ResourceComponent>();
    resources.Register<Sprite>(extensions, extensions, Load);
    resources.Register<Texture>(extensions, extensions,
                                [](const AssetSource& source) { return Load(source)->texture; });
    resources.Index().AddMade([extensions](const std::string& path) {
        return std::ranges::count(extensions, ExtensionOf(path)) > 0 && Get<Artwork>().Picture(path);
    });
}

}  // namespace engine
