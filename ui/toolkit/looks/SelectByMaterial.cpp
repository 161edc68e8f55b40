#include "ui/toolkit/looks/SelectByMaterial.h"

#include "boot/launch/Launch.h"
#include "engine/art/Artwork.h"
#include "engine/art/PuppetEffect.h"
#include "engine/core/Application.h"
#include "engine/window/Input.h"

namespace toolkit {

void SelectByMaterial::SelectObjectsWithMaterial() {
    effectAnimators.clear();
    Owner().Visit([this](engine::Object& object) {
        const auto* part = object.Get<engine::PuppetPart>();
        if (!part || part->material != targetMaterial) return;
        if (auto* animator = object.Get<engine::Animator>()) effectAnimators.emplace_back(animator);
    });
}

void SelectByMaterial::PlayAnim(const std::string& triggerName) {
    for (const auto& animator : effectAnimators) {
        if (animator) animator->SetTrigger(triggerName);
    }
}

void SelectByMaterial::PlayBoolAnim(const std::string& boolName, bool value) {
    for (const auto& animator : effectAnimators) {
        if (animator) animator->SetBool(boolName, value);
    }
}

void SelectByMaterial::Started() {
    engine::Get<EffectKeys>();
    if (effectAnimators.empty()) SelectObjectsWithMaterial();
}

void EffectKeys::Created() {
    engine::Get<engine::Input>().Came.Add(engine::On(this, [this] { SetIdle(false); }));
}

void EffectKeys::Step() {
    using engine::Key;
    const auto& input = engine::Get<engine::Input>();
    if (!input.IsDown(Key::LeftControl)) return SetIdle(true);
    for (SelectByMaterial* effects : engine::Application::The().Root().GetAllInChildren<SelectByMaterial>()) {
        if (input.WentDown(Key::H))
            effects->PlayAnim("hit");
        else if (input.WentDown(Key::D))
            effects->PlayAnim("death");
        else if (input.WentDown(Key::F))
            effects->PlayBoolAnim("hologram", true);
        else if (input.WentDown(Key::G))
            effects->PlayBoolAnim("hologram", false);
        else if (input.WentDown(Key::R))
            effects->PlayBoolAnim("enemyskin", true);
        else if (input.WentDown(Key::T))
            effects->PlayBoolAnim("enemyskin", false);
    }
}

static const boot::Launch::AtStart Known(&SelectByMaterial::PutOnFigures);

void SelectByMaterial::PutOnFigures() {
    engine::Get<engine::Artwork>().whenFigureMade.push_back(
        [](engine::Object& figure) { figure.Add<SelectByMaterial>(engine::PuppetEffect::HitMaterial()); });
}

}  // namespace toolkit
