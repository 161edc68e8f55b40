#pragma once

#include <string>

namespace engine {

struct PuppetLook;
class Template;

/// Lets figures be loaded like everything else: each one is a `Template` at "FOLDER/NAME.prefab", and a layout may hold
/// one as <figure unit="NAME"/>. Somebody unknown in a layout is a shadow; a path of somebody unknown is a missing
/// asset.
///
/// Single parts are built-in sprites, "hair/party": shown by a puppet's part they get their rim.
void AddFigureAssets(const std::string& folder);

/// How the figure of such a layout looks; null for a layout that is something else.
const PuppetLook* FigureIn(const Template& layout);

}  // namespace engine
