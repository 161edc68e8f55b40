#include "engine/draw/Look.h"

namespace engine {

Vector4 Material::Vector(std::string_view property) const {
    for (const auto& [known, value] : m_Values) {
        if (known == property) return value;
    }
    return {property == "_Alpha" ? 1.0f : 0, 0, 0, 0};
}

void Material::SetVector(std::string_view property, Vector4 value) {
    for (auto& [known, old] : m_Values) {
        if (known == property) {
            old = value;
            return;
        }
    }
    m_Values.emplace_back(property, value);
}

Look::Look(Color tint, const Material& material)
    : tint(tint), effect(material.effect), accent(material.accent), blend(material.blend) {
    this->tint.a *= material.Float("_Alpha");
    glow = material.Float("_GlowGlobal");
    amount = material.Float(effect == Effect::Ring ? "_WaveDistanceFromCenter" : "_Amount");
    if (effect == Effect::Hole) {
        values[0] = {material.Float("_MaskType"), material.Float("_Raid"), material.Float("_Margin"),
                     material.Float("_Line")};
        values[1] = material.Vector("_Origin");
        values[2] = material.Vector("_TopOri");
    }
}

}  // namespace engine
