#pragma once

#include <memory>
#include <string_view>

#include "engine/art/Puppet.h"
#include "engine/motion/ClipRun.h"

namespace engine {

/// Hits, deaths and shadows of a puppet: what comes over all of it for a moment while it goes on with its own movement.
///
/// It sits beside an animator of its own on the object "UnitRoot/Effect" and counts as a part, so that it is found with
/// the others by its material.
class PuppetEffect : public PuppetPart, public ClipPoser {
public:
    explicit PuppetEffect(Puppet& puppet) : PuppetPart(Slot::Body), m_Puppet(&puppet) {}

    void Show(std::string_view clip, float time) override;

    /// Triggers "hit", "impact", "dissapper", "undissapper", "death"; bools "hologram", "dark", "select", "enemyskin".
    /// The two differ only in the colour of their shadows: warm for the player's side, cool for the enemy's.
    static const std::shared_ptr<const AnimationController>& HitController();
    static const std::shared_ptr<const AnimationController>& EnemyHitController();
    /// All effect parts have this one material: it is how others find them.
    static const std::shared_ptr<Material>& HitMaterial();

private:
    Ref<Puppet> m_Puppet;
};

}  // namespace engine
