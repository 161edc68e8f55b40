#pragma once

#include "engine/ui/UIComponent.h"

namespace boot {

/// Makes the game's forms from their layouts and puts them into their groups, where they fill the screen.
class ZorvUIFormHelper : public engine::UIFormHelper {
public:
    engine::UIForm* CreateUIForm(engine::Object* uiFormInstance, engine::UIGroup& uiGroup,
                                 const engine::Value& userData) override;
};

}  // namespace boot
