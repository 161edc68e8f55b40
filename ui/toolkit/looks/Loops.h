#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/art/Puppet.h"
#include "engine/core/Flow.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Picture.h"

/// Parts of layouts that keep an element alive as long as it is seen. Nobody has to call them.
namespace toolkit {

/// Shows pictures in turn, like a flip-book, in game time.
class ImageFrameAnimation : public engine::Component {
public:
    std::vector<std::string> frames;  ///< by their keys
    float frameInterval = 0.1f;
    bool loop = true, playOnAwake = true;

    /// From the first picture on.
    void Play();
    /// The present picture stays.
    void Stop() { m_Playing.End(); }
    void SetFrameInterval(float interval);
    void GotoFrame(int frameIndex);

    void Created() override;
    void Started() override;
    void Disabled() override { Stop(); }

private:
    engine::Task<> Run();

    engine::Ref<engine::Picture> image;
    int currentFrameIndex = 0;
    engine::Scope m_Playing;
};

/// Gives its image the values of the material with which the figure's part beside it is drawn: what moves the one moves
/// the other.
class ImageAnim : public engine::Component {
public:
    struct Data {
        std::string name;  ///< of a value of the material
        std::string type;  ///< "Color", "Float", "Range", "Vector" or "Texture"; materials here keep no textures
        bool enable = true;
    };
    std::vector<Data> Property;

    void Created() override;
    void LateStep() override;

private:
    engine::Ref<engine::Graphic> m_Image;
    std::shared_ptr<engine::Material> m_ImageMat;
    engine::Ref<engine::PuppetPart> m_MeshRenderer;
};

/// Makes an image glow and fade, also while the game is paused. All that share its material glow with it.
class ShaderShining : public engine::Component {
public:
    engine::Ref<engine::Graphic> Image;  ///< its own when the layout names none
    float Intensity = 1;
    bool IsAutoShining = false;

    void StartShining();
    void StopShining();

    void Created() override;
    void Enabled() override;

private:
    std::shared_ptr<engine::Material> _material;
    engine::Tween _tween;
};

/// Lets its image or its text fade away and come back.
class FlashComponent : public engine::Component {
public:
    float LoopTime = 1;
    void Started() override;
};

/// Goes up and down.
class UpDownMove : public engine::Component {
public:
    float DelayTime = 0.5f, offsetY = 10;
    bool AutoMove = true;

    void PingPong();

    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    engine::Task<> Move();

    float intY = 0;  ///< where it rests
    engine::Tween tween;
};

}  // namespace toolkit
