#include "game/battle/stage/SaveDrovelUnitPic.h"

#include "boot/log/Logger.h"
#include "engine/art/Artwork.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "runtime/constants/BusinessConstants.h"

namespace game {

bool SaveDrovelUnitPic::IsName(const std::string& localizationId) {
    return !localizationId.empty() && localizationId.find_first_not_of("-_0123456789") == std::string::npos;
}

void SaveDrovelUnitPic::GenerateUnitAndSavePng(const ComposeManager::Parts& parts, const std::string& localizationId,
                                               engine::RawPicture* image) {
    engine::Image screenshot = SpawnPng(parts);
    SavePng(screenshot, localizationId);
    if (image) image->texture = engine::Texture::FromImage(std::move(screenshot), localizationId);
}

std::shared_ptr<engine::Texture> SaveDrovelUnitPic::PictureOf(const std::string& localizationId) {
    if (!IsName(localizationId)) return nullptr;
    const std::string path = runtime::BusinessConstants::GetComposePicPath(localizationId);
    try {
        if (engine::Files::Exists(path)) return engine::Texture::Decode(engine::Files::Read(path), path);
    } catch (const std::exception& error) {
        boot::Logger::Warning(std::string("Failed to download texture: ") + error.what());
    }
    const auto* parts = Run().ComposePokerData->GetSpritePathDataList(localizationId);
    if (!parts) return nullptr;
    engine::Image image = SpawnPng(*parts);
    try {
        SavePng(image, localizationId);
    } catch (const engine::Error& error) {
        boot::Logger::Warning(error.what());
    }
    return engine::Texture::FromImage(std::move(image), path);
}

engine::Image SaveDrovelUnitPic::SpawnPng(const ComposeManager::Parts& parts) {
    return engine::Get<engine::Artwork>().Draw(ComposeManager::LookOf(parts), outputTextureSize);
}

void SaveDrovelUnitPic::SavePng(const engine::Image& screenshot, const std::string& localizationId) {
    if (!IsName(localizationId)) {
        boot::Logger::Error("No creature can be called " + localizationId);
        return;
    }
    engine::Files::Write(runtime::BusinessConstants::GetComposePicPath(localizationId), screenshot.EncodePng());
}

}  // namespace game
