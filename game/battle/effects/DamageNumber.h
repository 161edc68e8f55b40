#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"

namespace game {

/// A number or a short text that pops up, rises and folds away. The layout's own instance only says how; it isn't seen,
/// and copies are made of it and used again.
class DamageNumber : public engine::Component {
public:
    /// As the layout has it. Lengths are in the units of the number's parent, times in game seconds.
    float life = 0.9f, rise = 0.6f, spread = 0.2f;
    /// Of numbers on the stage: from the named place upwards and towards the middle of the world, where the other one
    /// stands, so that they hide no face. Only for those who stand so near to the middle; others have neighbours there.
    engine::Vector2 beside;
    float reach = 1.6f;
    /// The same for those who stand further out: the heroes, whose hit points would be below it.
    engine::Vector2 aloft;
    float pop = 0.12f;   ///< how long it takes to stand there
    float fold = 0.12f;  ///< how long it takes to go
    /// Begins with this text: `burst` is shown behind it.
    std::string burstFor = "-";
    engine::Ref<engine::RichLabel> Text;
    engine::Ref<engine::Object> Burst;

    /// What copies are made from.
    std::shared_ptr<engine::Template> source;

    /// A copy at that place of the world, or within `parent` at that place; it moves with `followed`.
    DamageNumber& Spawn(engine::Vector3 place, const std::string& text, engine::Color color,
                        engine::Object* followed = nullptr, engine::Object* parent = nullptr);

    const std::string& Shown() const { return Text->Text(); }

    void LateStep() override;

private:
    DamageNumber& Take(engine::Object* parent);

    std::vector<engine::Ref<DamageNumber>> m_Free;  // of the template: copies that wait
    engine::Ref<DamageNumber> m_Template;           // of a copy
    engine::Ref<engine::Object> m_Followed;
    engine::Vector3 m_Place, m_Offset;  // where it began; from whom it follows
    float m_Aside = 0;
    double m_Begun = -1;
};

}  // namespace game
