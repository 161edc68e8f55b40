#pragma once

#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/draw/Camera.h"

namespace tools {

/// Takes an icon of each figure below an object, one after the other, as soon as it is there.
///
/// Where nothing is drawn, the pictures are empty.
class CameraPicTest : public engine::Component {
public:
    /// Only sees while it takes pictures: switch the component off.
    engine::Ref<engine::Camera> photographyCamera;
    engine::Ref<engine::Object> Root;
    /// The folder for the icons: at first that of the game's own.
    std::string path;

    engine::Task<> StartShoot();
    /// One picture into the save folder.
    void Create();
    void CreateCameraCaptureAndSaveLocal(int width, int height, const std::string& folder,
                                         const std::string& imageName);

    void Started() override;

private:
    std::vector<engine::Ref<engine::Object>> m_Figures;
};

}  // namespace tools
