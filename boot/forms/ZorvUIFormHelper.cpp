/*
 * Lets the base helper make the form, then lays its instance over the whole parent; a missing
 * instance is logged and gives null.
 */
#include "boot/forms/ZorvUIFormHelper.h"

#include "engine/core/Log.h"
#include "engine/ui/RectTransform.h"

namespace boot {

engine::UIForm* ZorvUIFormHelper::CreateUIForm(engine::Object* uiFormInstance, engine::UIGroup& uiGroup,
                                               const engine::Value& userData) {
    if (!uiFormInstance) {
        engine::Log::Write(engine::LogLevel::Error, "UI form instance is invalid.");
        return nullptr;
    }
    engine::UIForm* form = UIFormHelper::CreateUIForm(uiFormInstance, uiGroup, userData);
    // Comes after the base call, so it overrides the scale and position that the instance has by
    // then.
    uiFormInstance->SetScale({1, 1, 1});
    uiFormInstance->SetPosition({});
    engine::RectTransform::On(*uiFormInstance).Fill();
    return form;
}

}  // namespace boot
