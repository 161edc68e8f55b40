#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/core/Flow.h"
#include "engine/core/Value.h"

namespace engine {

class Object;

/// Assets that are delivered in one file (see `FileSystem`) and don't belong to the program's own.
struct AssetBundle {
    /// The file in the bundle that has the bundle's name: a layout (".xml") or a picture. It comes in a later frame.
    /// Fails when the bundle can't be read or has none.
    static Task<std::shared_ptr<Shared>> LoadMainAsset(std::string path);
};

/// Something live made from an asset: an object with its children, below the parent; a texture of its own; the asset
/// itself for all others.
Value Instantiate(const std::shared_ptr<Shared>& asset, Object* parent = nullptr);
/// Ends what `Instantiate` made.
void DestroyInstance(const Value& instance);

}  // namespace engine
