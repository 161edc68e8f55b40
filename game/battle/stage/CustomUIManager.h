#pragma once

#include "boot/forms/UIInitRootForm.h"
#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"
#include "game/base/CampType.h"
#include "runtime/constants/ConstantUI.h"

namespace game {

/// A form above the battle: that of `EUIFormId::UIShowEffectForm`.
struct IHurtFlash {
    virtual ~IHurtFlash() = default;
    /// It flashes when the hero is hurt.
    virtual void ShowHurtEffect() = 0;
    /// Where it shows what that side's hero gets.
    virtual engine::Object& GetCharacterUITrans(CampType campType) const = 0;
};

/// A form that draws the pictures of composed units and then closes itself: that of `EUIFormId::UIPvpMatchEnemyForm`.
struct IUnitPictures {
    virtual ~IUnitPictures() = default;
    virtual bool GenerateCompelete() const = 0;
};

/// What rules and scenes ask of forms that they don't know: fades, and pictures that only a form can draw.
class CustomUIManager : public engine::FrameworkComponent {
public:
    using FadeAnimType = boot::FadeAnimType;

    /// Covers the whole screen, and uncovers it; each ends with its movement.
    engine::Task<> OpenUILoadingFormAndDoAnim(FadeAnimType animType);
    engine::Task<> CloseUILoadingFormAndDoAnim(FadeAnimType animType);

    /// Lets an open form come or go as a whole, by game time. Nothing happens to one that isn't open.
    engine::Task<> DoFormFade(runtime::EUIFormId formId, bool isShow, float fadeTime);
    void ShowHurtEffect();
    /// Null while the form above the battle isn't open.
    engine::Object* GetCharacterUITrans(CampType campType) const;
    /// Ends when the list of composed units has its pictures, or the form that draws them has closed. Without a list
    /// there is nothing to do.
    engine::Task<> GenerateComposeUnitPic(engine::Value composePokerSerDatas);
};

}  // namespace game
