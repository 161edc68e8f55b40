#pragma once

#include "engine/ui/Selectable.h"
#include "game/flow/scenes/CharacterTransitionScene.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// The way past the opening of a run.
class UITransitionSceneSkipForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Skip;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;

    void Btn_SkipEvent();

private:
    engine::Ref<toolkit::HandleKeysConfigList> m_Keys;
    engine::Ref<game::CharacterTransitionScene> _characterTransitionScene;
};

}  // namespace forms
