#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Look.h"
#include "engine/motion/Animator.h"

namespace toolkit {

/// On a figure: finds the animated parts below it that are drawn with one material, so that others can drive them
/// together: hits, deaths, shadows.
///
/// In every build a few keys try them out on all figures: see `EffectKeys`.
class SelectByMaterial : public engine::Component {
public:
    explicit SelectByMaterial(std::shared_ptr<engine::Material> material = nullptr)
        : targetMaterial(std::move(material)) {}

    std::shared_ptr<engine::Material> targetMaterial;
    std::vector<engine::Ref<engine::Animator>> effectAnimators;

    /// Looks for them anew. Happens by itself at the start.
    void SelectObjectsWithMaterial();
    const std::vector<engine::Ref<engine::Animator>>& GetAnimators() const { return effectAnimators; }
    void PlayAnim(const std::string& triggerName);
    void PlayBoolAnim(const std::string& boolName, bool value);

    /// Gives every figure that is made from now on, until the program ends, one that finds its effects.
    static void PutOnFigures();

    void Started() override;
};

/// Tries out the effects of all figures that are seen, together with the left control key, as players use some of them:
/// H hit, D death, F and G shadow on and off, R and T the enemy's colours on and off. It comes with the first figure.
class EffectKeys : public engine::FrameworkComponent {
public:
    void Created() override;
    void Step() override;
};

}  // namespace toolkit
