#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/draw/Texture.h"

namespace runtime {

/// Sprites by a text, as an asset can hold them.
using StringSpriteDictionary = std::map<std::string, std::shared_ptr<engine::Sprite>>;

}  // namespace runtime
