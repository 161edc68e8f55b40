#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/art/Puppet.h"
#include "engine/motion/Animator.h"

namespace toolkit {

/// On a figure: gives all parts of the body one material and all shadows another, and plays an animation by a part of
/// its name.
class PlayerArtTool : public engine::Component {
public:
    explicit PlayerArtTool(engine::Animator* animator = nullptr) : m_Anim(animator) {}

    /// Takes the materials that the first part and the first shadow have, for all.
    void RefreshMaterials();
    void ApplyMaterials();

    const std::shared_ptr<engine::Material>& BodyMaterial() const { return m_BodyMaterial; }
    const std::shared_ptr<engine::Material>& ShadowMaterial() const { return m_ShadowMaterial; }
    /// Take effect at once.
    void SetBodyMaterial(std::shared_ptr<engine::Material> material);
    void SetShadowMaterial(std::shared_ptr<engine::Material> material);

    /// Those known since `InitAnimPair`.
    const std::vector<engine::AnimationClip>& AnimationClips() const { return m_AnimationClips; }
    void InitAnimPair();
    /// The first clip whose name contains that, in any letter case. Needs `InitAnimPair` before.
    void PlayAnimation(const std::string& name);

    /// Of active objects; a shadow is what is named so.
    std::vector<engine::PuppetPart*> GetBodyRenderers() const { return Renderers(false); }
    std::vector<engine::PuppetPart*> GetShadowRenderers() const { return Renderers(true); }

    void Created() override { RefreshMaterials(); }

private:
    std::vector<engine::PuppetPart*> Renderers(bool shadows) const;

    engine::Ref<engine::Animator> m_Anim;
    std::vector<engine::AnimationClip> m_AnimationClips;
    std::shared_ptr<engine::Material> m_BodyMaterial, m_ShadowMaterial;
};

}  // namespace toolkit
