#include "ui/toolkit/looks/Loops.h"

#include <algorithm>
#include <array>

#include "boot/log/Logger.h"
#include "engine/ui/Parts.h"

namespace toolkit {

using boot::Logger;
using engine::Part;
using engine::Task;
using engine::Tween;

namespace {

bool ReadProperties(engine::Component& component, engine::FieldSource& source, const std::string& name) {
    if (!source.read.Has(name)) return true;
    for (const std::string& word : source.read.Words(name)) {
        const std::size_t colon = word.find(':');
        if (colon == std::string::npos) source.read.Fail(name + " wants words like _GlowGlobal:Float");
        static_cast<ImageAnim&>(component).Property.push_back({word.substr(0, colon), word.substr(colon + 1)});
    }
    return true;
}

const Part<ImageFrameAnimation> KnownFrames("ImageFrameAnimation", [](auto& part) {
    using Animation = ImageFrameAnimation;
    part("frames", &Animation::frames)("frameInterval", &Animation::frameInterval);
    part("loop", &Animation::loop)("playOnAwake", &Animation::playOnAwake);
});
const Part<ImageAnim> KnownImageAnim("ImageAnim", [](auto& part) {
    part.fields.push_back({"Property", false, ReadProperties});
});
const Part<ShaderShining> KnownShining("ShaderShining", [](auto& part) {
    part("Image", &ShaderShining::Image).Optional();
    part("Intensity", &ShaderShining::Intensity)("IsAutoShining", &ShaderShining::IsAutoShining);
});
const Part<FlashComponent> KnownFlash("FlashComponent",
                                      [](auto& part) { part("LoopTime", &FlashComponent::LoopTime); });
const Part<UpDownMove> KnownMove("UpDownMove", [](auto& part) {
    part("DelayTime", &UpDownMove::DelayTime)("offsetY", &UpDownMove::offsetY)("AutoMove", &UpDownMove::AutoMove);
});

}  // namespace

// A flip-book -------------------------------------------------------------------------------------------------------

void ImageFrameAnimation::Created() {
    image = Owner().Get<engine::Picture>();
    if (frames.empty()) Logger::Warning("没有设置序列帧！");
}

void ImageFrameAnimation::Started() {
    if (playOnAwake) Play();
}

void ImageFrameAnimation::Play() {
    Stop();
    const engine::Scope::Use whileAwake(WhileAwake());
    m_Playing = engine::Scope();
    const engine::Scope::Use inside(m_Playing);
    Detach(Run());
}

Task<> ImageFrameAnimation::Run() {
    currentFrameIndex = 0;
    while (!frames.empty()) {
        image->Show(frames[static_cast<std::size_t>(currentFrameIndex)]);
        if (++currentFrameIndex == static_cast<int>(frames.size())) {
            if (!loop) co_return;
            currentFrameIndex = 0;
        }
        co_await engine::Delay(static_cast<std::int64_t>(frameInterval * 1000));
    }
}

void ImageFrameAnimation::SetFrameInterval(float interval) {
    frameInterval = std::max(interval, 0.01f);
}

void ImageFrameAnimation::GotoFrame(int frameIndex) {
    if (frames.empty()) return;
    currentFrameIndex = std::clamp(frameIndex, 0, static_cast<int>(frames.size()) - 1);
    image->Show(frames[static_cast<std::size_t>(currentFrameIndex)]);
}

// Light -------------------------------------------------------------------------------------------------------------

void ImageAnim::Created() {
    m_MeshRenderer = Owner().Get<engine::PuppetPart>();
    m_Image = Owner().Get<engine::Graphic>();
    if (!m_Image) return;
    m_ImageMat = m_Image->material ? std::make_shared<engine::Material>(*m_Image->material)
                                   : std::make_shared<engine::Material>();
    m_Image->material = m_ImageMat;
}

void ImageAnim::LateStep() {
    if (!m_ImageMat || !m_MeshRenderer || !m_MeshRenderer->material) return;
    constexpr std::array Numbers{"Color", "Float", "Range", "Vector"};
    for (const Data& property : Property) {
        if (!property.enable) continue;
        if (std::ranges::find(Numbers, property.type) != Numbers.end()) {
            m_ImageMat->SetVector(property.name, m_MeshRenderer->material->Vector(property.name));
        } else if (property.type != "Texture") {
            Logger::Error("Type not found:" + property.type);
        }
    }
}

void ShaderShining::Created() {
    if (!Image) Image = Owner().Get<engine::Graphic>();
    if (!Image) return;
    if (!Image->material) Image->material = std::make_shared<engine::Material>();
    _material = Image->material;
}

void ShaderShining::Enabled() {
    if (IsAutoShining) StartShining();
}

void ShaderShining::StartShining() {
    if (!_material) return;
    _tween.Kill();
    _tween = Tween::Value<float>(this, 0, Intensity, 1,
                                 [material = _material](float glow) { material->SetFloat("_GlowGlobal", glow); });
    _tween.Yoyo().Unscaled();
}

void ShaderShining::StopShining() {
    if (!_material) return;
    _tween.Kill();
    _material->SetFloat("_GlowGlobal", 0);
}

void FlashComponent::Started() {
    // Labels are graphics, too.
    for (const auto& component : Owner().Components()) {
        auto* graphic = dynamic_cast<engine::Graphic*>(component.get());
        if (!graphic) continue;
        Tween::Value<float>(graphic, graphic->color.a, 0, LoopTime, [graphic](float alpha) {
            graphic->color.a = alpha;
        }).Yoyo();
    }
}

// Up and down -------------------------------------------------------------------------------------------------------

void UpDownMove::Created() {
    intY = Owner().Position().y;
}

void UpDownMove::Enabled() {
    if (AutoMove) PingPong();
}

void UpDownMove::Disabled() {
    tween.Kill();
    const engine::Vector3 place = Owner().Position();
    Owner().SetPosition({place.x, intY, place.z});
}

void UpDownMove::PingPong() {
    const engine::Scope::Use inside(WhileAwake());
    Detach(Move());
}

Task<> UpDownMove::Move() {
    const engine::Vector3 place = Owner().Position();
    Owner().SetPosition({place.x, intY, place.z});
    co_await engine::Delay(static_cast<std::int64_t>(DelayTime * 1000));
    tween.Kill();
    tween = Tween::MoveY(&Owner(), intY + offsetY, 2);
    tween.Ease(engine::Ease::InOutSine).Yoyo();
}

}  // namespace toolkit
