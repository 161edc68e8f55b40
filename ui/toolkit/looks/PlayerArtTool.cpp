#include "ui/toolkit/looks/PlayerArtTool.h"

#include <algorithm>

#include "boot/log/Logger.h"
#include "engine/scene/Object.h"

namespace toolkit {
namespace {

std::string Lower(std::string text) {
    std::transform(text.begin(), text.end(), text.begin(),
                   [](unsigned char c) { return c < 128 ? std::tolower(c) : c; });
    return text;
}

}  // namespace

std::vector<engine::PuppetPart*> PlayerArtTool::Renderers(bool shadows) const {
    auto parts = Owner().GetAllInChildren<engine::PuppetPart>();
    std::erase_if(parts, [&](const engine::PuppetPart* part) {
        return (Lower(part->Owner().Name()).find("shadow") != std::string::npos) != shadows;
    });
    return parts;
}

void PlayerArtTool::RefreshMaterials() {
    if (const auto body = GetBodyRenderers(); !body.empty()) SetBodyMaterial(body.front()->material);
    if (const auto shadows = GetShadowRenderers(); !shadows.empty()) SetShadowMaterial(shadows.front()->material);
}

void PlayerArtTool::ApplyMaterials() {
    if (m_BodyMaterial) {
        for (engine::PuppetPart* part : GetBodyRenderers()) part->material = m_BodyMaterial;
    }
    if (m_ShadowMaterial) {
        for (engine::PuppetPart* part : GetShadowRenderers()) part->material = m_ShadowMaterial;
    }
}

void PlayerArtTool::SetBodyMaterial(std::shared_ptr<engine::Material> material) {
    m_BodyMaterial = std::move(material);
    ApplyMaterials();
}

void PlayerArtTool::SetShadowMaterial(std::shared_ptr<engine::Material> material) {
    m_ShadowMaterial = std::move(material);
    ApplyMaterials();
}

void PlayerArtTool::InitAnimPair() {
    m_AnimationClips.clear();
    if (m_Anim && m_Anim->Controller()) m_AnimationClips = m_Anim->Controller()->clips;
}

void PlayerArtTool::PlayAnimation(const std::string& name) {
    boot::Logger::Debug(name);
    const std::string wanted = Lower(name);
    for (const engine::AnimationClip& clip : m_AnimationClips) {
        if (Lower(clip.name).find(wanted) == std::string::npos) continue;
        if (m_Anim) m_Anim->Play(clip.name);
        return;
    }
}

}  // namespace toolkit
