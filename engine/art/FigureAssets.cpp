#include "engine/art/FigureAssets.h"

#include <fmt/format.h>

#include "engine/art/Artwork.h"
#include "engine/art/Puppet.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/ui/Layouts.h"

namespace engine {

void AddFigureAssets(const std::string& folder) {
    AssetIndex& index = Get<ResourceComponent>().Index();
    for (const std::string& name : Get<Artwork>().Library().Cast().Names()) {
        const std::string path = Files::Join(folder, name + ".prefab");
        index.Add(path, [name, path]() -> std::shared_ptr<Shared> {
            return Get<Layouts>().Read(fmt::format(R"(<figure name="{0}" unit="{0}"/>)", name), path);
        });
    }
    for (const auto& [name, drawing] : Get<Artwork>().Library().Drawings()) {
        const std::size_t dot = name.find('.');
        for (int kind = 0; kind < PartKindCount; ++kind) {
            if (name.substr(0, dot) != NameOf(static_cast<PartKind>(kind))) continue;
            index.Add(fmt::format("Resources/{}/{}.png", name.substr(0, dot), name.substr(dot + 1)),
                      [name = name] { return PartSprite::Make(name); });
        }
    }
}

const PuppetLook* FigureIn(const Template& layout) {
    const std::string* unit = layout.Node().tag == "figure" ? layout.Node().Find("unit") : nullptr;
    return unit ? Get<Artwork>().Library().Cast().Find(*unit) : nullptr;
}

}  // namespace engine
