/*
 * Photographs the children of Root one at a time and stores each picture as a PNG named after its
 * figure. Started sets the folder and starts the coroutine StartShoot without waiting for its end.
 * That shows one figure after the other and hands each to CreateCameraCaptureAndSaveLocal, which
 * paints, encodes and writes within one call. path is read anew for each figure.
 */
#include "tools/samples/CameraPicTest.h"

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Ui.h"

namespace tools {

using boot::Logger;
using engine::Files;
using engine::Object;

static const engine::Part<CameraPicTest> Known("CameraPicTest", [](auto& part) {
    part("photographyCamera", &CameraPicTest::photographyCamera)("Root", &CameraPicTest::Root);
});

static constexpr int IconPixels = 256;

void CameraPicTest::Started() {
    path = engine::Program::DataFolder() + "/Assets/Zorv/AssetsHotfix/BusinessAssets/UI/UIArt/Icon/Unit/";
    const engine::Scope::Use inside(WhileAwake());
    Detach(StartShoot());
}

engine::Task<> CameraPicTest::StartShoot() {
    m_Figures.clear();
    for (const auto& child : Root->Children()) {
        m_Figures.emplace_back(child.get());
        // All are hidden before the first picture, as the camera could otherwise take the
        // neighbours in too.
        child->SetActive(false);
    }
    // The loop waits between figures, and another StartShoot may clear m_Figures meanwhile: the
    // copy keeps the iterators valid.
    const auto figures = m_Figures;
    for (const auto& figure : figures) {
        if (!figure) continue;
        figure->SetActive(true);
        if (Object* shadow = figure->Find("UnitRoot/Shadow")) shadow->SetActive(false);
        co_await engine::NextFrame();
        co_await engine::NextFrame();
        co_await engine::Delay(200);
        // Checked again because the figure may have been destroyed during the waits.
        if (!figure) continue;
        CreateCameraCaptureAndSaveLocal(IconPixels, IconPixels, path, figure->Name());
        figure->SetActive(false);
    }
    Logger::Debug("所有图片加载完毕");
}

void CameraPicTest::Create() {
    CreateCameraCaptureAndSaveLocal(IconPixels, IconPixels, engine::Program::PersistentFolder(), "CameraPicTest");
}

void CameraPicTest::CreateCameraCaptureAndSaveLocal(int width, int height, const std::string& folder,
                                                    const std::string& imageName) {
    if (folder.empty()) {
        Logger::Error("Invalid save path.");
        return;
    }
    const auto picture = engine::Texture::Blank(width, height, imageName);
    engine::Get<engine::Screen>().Paint(*picture, photographyCamera->View(),
                                        [](engine::DrawList& list) { engine::Get<engine::Ui>().InWorld().Draw(list); });
    const std::string png = picture->Read().EncodePng();
    if (png.empty()) {
        Logger::Error("The picture of " + imageName + " can't be made a PNG.");
        return;
    }
    const std::string file = Files::Join(folder, imageName + ".png");
    // A failed write is only logged, so the shoot goes on with the next figure.
    try {
        Files::Write(file, png);
        Logger::Debug("Image saved successfully: " + file);
    } catch (const std::exception& why) {
        Logger::Error(std::string("Error saving image: ") + why.what());
    }
}

}  // namespace tools
