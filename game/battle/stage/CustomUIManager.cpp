#include "game/battle/stage/CustomUIManager.h"

#include "boot/forms/UIExtension.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "runtime/forms/UIExtension.h"

namespace game {

using engine::Task;
using engine::Tween;
using runtime::EUIFormId;
using runtime::UIExtension;

Task<> CustomUIManager::OpenUILoadingFormAndDoAnim(FadeAnimType animType) {
    if (auto* launch = boot::UIExtension::ZorvUIInitRootForm()) co_await launch->OpenFadeForm(animType);
}

Task<> CustomUIManager::CloseUILoadingFormAndDoAnim(FadeAnimType animType) {
    if (auto* launch = boot::UIExtension::ZorvUIInitRootForm()) co_await launch->CloseFadeForm(animType);
}

Task<> CustomUIManager::DoFormFade(EUIFormId formId, bool isShow, float fadeTime) {
    const boot::UIBaseForm* form = UIExtension::GetUI(formId);
    if (!form) co_return;
    const engine::Ref<engine::CanvasGroup> group(&form->Group());
    group->catchesPointer = group->interactable = isShow;  // nobody presses what he can't see
    const Tween fade = Tween::Value<float>(group, group->opacity, isShow ? 1.0f : 0.0f, fadeTime,
                                           [group](float opacity) { group->opacity = opacity; });
    co_await fade;
}

static IHurtFlash* AboveTheBattle() {
    return dynamic_cast<IHurtFlash*>(UIExtension::GetUI(EUIFormId::UIShowEffectForm));
}

void CustomUIManager::ShowHurtEffect() {
    if (IHurtFlash* form = AboveTheBattle()) form->ShowHurtEffect();
}

engine::Object* CustomUIManager::GetCharacterUITrans(CampType campType) const {
    const IHurtFlash* form = AboveTheBattle();
    return form ? &form->GetCharacterUITrans(campType) : nullptr;
}

Task<> CustomUIManager::GenerateComposeUnitPic(engine::Value composePokerSerDatas) {
    if (composePokerSerDatas.IsNone()) co_return;
    const auto form = co_await UIExtension::OpenUIAsync<boot::UIBaseForm>(EUIFormId::UIPvpMatchEnemyForm,
                                                                          runtime::FormData(composePokerSerDatas));
    if (!form) co_return;
    const engine::Ref<engine::UIForm> opening(form->Form());
    const std::function<bool()> done = [opening] {
        const auto* pictures = opening ? dynamic_cast<IUnitPictures*>(&opening->Logic()) : nullptr;
        return !pictures || pictures->GenerateCompelete();
    };
    co_await engine::Until(done);
}

}  // namespace game
