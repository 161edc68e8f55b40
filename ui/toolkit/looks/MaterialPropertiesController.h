#pragma once

#include <string>
#include <vector>

#include "engine/art/Puppet.h"
#include "engine/data/Enum.h"
#include "engine/scene/Object.h"

namespace toolkit {

ENUM(MaterialPropertyType, Float, Color, Vector, Texture);

/// On a figure: gathers all its parts. Its list of properties is for whoever wants to keep some; it applies none
/// itself.
class MaterialPropertiesController : public engine::Component {
public:
    struct MaterialProperty {
        std::string name;
        float floatValue = 0;
        engine::Color colorValue;
        engine::Vector4 vectorValue;
        std::shared_ptr<engine::Texture> textureValue;
        MaterialPropertyType propertyType = MaterialPropertyType::Float;
    };
    std::vector<MaterialProperty> materialProperties;
    std::vector<engine::PuppetPart*> renderers;

    void RefreshProperties() {
        materialProperties.clear();
        renderers = Owner().GetAllInChildren<engine::PuppetPart>(true);
    }
};

/// Bounds of a figure's outline, kept with it.
struct UpdateSpriteUV : engine::Component {
    int MinXUV = 0, MaxXUV = 0, MinYUV = 0, MaxYUV = 0;
};

}  // namespace toolkit
