#pragma once

#include <memory>
#include <vector>

#include "engine/motion/Animator.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"

namespace toolkit {

/// An arrow that points from a fixed place to the pointer, in a bow of pieces that grow towards its head.
///
///     <box parts="ArrowEffectManager" startPoint="0,-300">
///       <template name="reticleBlock"><image …/></template> <template name="reticleArrow"><image …/></template>
///     </box>
class ArrowEffectManager : public engine::Component {
public:
    std::shared_ptr<engine::Template> reticleBlock, reticleArrow;
    /// Pieces, its head included.
    int MaxCount = 18;
    engine::Vector3 startPoint;
    void SetStartPos(engine::Vector3 place) { startPoint = place; }

    /// It points at something that may be chosen: it turns red, and its head moves once.
    void SetColor(bool isSelect);
    void SetColor(engine::Color color);
    bool IsSelect() const { return isSelect; }
    void SetIsSelect(bool value);

    void Created() override;
    void Step() override;

private:
    std::vector<engine::Ref<engine::Object>> ArrowItemList;
    std::vector<engine::Ref<engine::Picture>> RendererItemList;
    engine::Ref<engine::Animator> Arrow_anim;
    bool isSelect = false;
};

}  // namespace toolkit
