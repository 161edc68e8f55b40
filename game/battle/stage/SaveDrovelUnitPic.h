#pragma once

#include <memory>
#include <string>

#include "engine/draw/Texture.h"
#include "engine/ui/Picture.h"
#include "game/battle/stage/ComposeManager.h"

namespace game {

/// The pictures of merged creatures, which no drawing shows: each is painted once and kept in the save folder, under
/// the name that `BusinessConstants::GetComposePicPath` gives. Cards and statistics show them in place of the drawings
/// of others, and as large as those.
struct SaveDrovelUnitPic {
    /// Pixels on each side: sharp on the largest card.
    static constexpr int outputTextureSize = 576;

    /// Whether a creature may have that name: "-1_-16". Names come from saves, and from other players' runs.
    static bool IsName(const std::string& localizationId);

    /// Paints what these parts make and keeps it. An image shows it at once. Throws when the file can't be written.
    static void GenerateUnitAndSavePng(const ComposeManager::Parts& parts, const std::string& localizationId,
                                       engine::RawPicture* image = nullptr);
    /// As it is kept. Painted anew when the file is missing or damaged, as after a full disk; null when nobody has a
    /// merged card of that name.
    static std::shared_ptr<engine::Texture> PictureOf(const std::string& localizationId);
    /// Only paints it.
    static engine::Image SpawnPng(const ComposeManager::Parts& parts);
    /// In place of an older picture of that name. A name that no creature can have is logged, and nothing is written.
    static void SavePng(const engine::Image& screenshot, const std::string& localizationId);
};

}  // namespace game
