#pragma once

#include <functional>
#include <string>

#include "boot/forms/DialogParams.h"
#include "boot/forms/TipsParams.h"
#include "boot/forms/UIBaseForm.h"
#include "boot/forms/UIExtension.h"
#include "engine/core/Flow.h"
#include "engine/ui/UIComponent.h"
#include "runtime/constants/ConstantUI.h"
#include "runtime/forms/UIFormData.h"

namespace runtime {

/// Opens, finds and closes the game's forms by their ids:
///
///     UIExtension::OpenUI(EUIFormId::UIShopForm);
///     UIExtension::OpenUI(EUIFormId::UIHelpForm, FormData("30012"));
///     const Ref<UIDuelForm> form = co_await UIExtension::OpenUIAsync<UIDuelForm>(EUIFormId::UIDuelForm);
class UIExtension {
public:
    using Callback = boot::DialogParams::Callback;

    /// The serial id of the opening, or 0 when nothing is opened: there is no such form, or it allows one instance,
    /// which is loading or was open and came to the top with the new data; a common dialog waits for its turn. One that
    /// is just closing is opened anew. Hides the launch screens' waiting sign.
    static int OpenUI(EUIFormId uiFormId, UIFormDataPtr userData = nullptr);
    /// For a player who only wants to look: nothing happens while the form is there, where he may be asked something.
    /// It makes way for the next screen, which it would hide.
    static void OpenToLook(EUIFormId uiFormId, UIFormDataPtr userData);
    /// Something else is to be seen now.
    static void CloseLooks();
    /// Whether he looks at something, or at what lies over the game: he will be back.
    static bool IsElsewhere();
    /// What lay beside a screen has no place any more.
    static void CloseBeside();

    /// The opened form. Empty when nothing was opened, when it failed to open, which is logged, and when its class is
    /// another.
    template <class T>
    static engine::Task<engine::Ref<T>> OpenUIAsync(EUIFormId uiFormId, UIFormDataPtr userData = nullptr) {
        const engine::Ref<engine::UIForm> form = co_await OpenFormAsync(uiFormId, std::move(userData));
        engine::Ref<T> logic;
        if (form) logic = dynamic_cast<T*>(&form->Logic());
        co_return logic;
    }

    /// In any group, or in that one.
    static bool HasUIForm(EUIFormId euiFormId, const std::string& uiGroupName = "");
    /// Any of which the table says that: `HasUIForm(&ConstantUI::UIFormInfo::LiesOver)`.
    static bool HasUIForm(const bool ConstantUI::UIFormInfo::*trait);
    /// What the table says about an open form; null for those that it doesn't know.
    static const ConstantUI::UIFormInfo* InfoOf(const engine::UIForm& form);
    static bool IsOpenOrLoading(EUIFormId uiFormId);
    /// Null when it isn't open.
    static boot::UIBaseForm* GetUI(EUIFormId euiFormId, const std::string& uiGroupName = "");
    template <class T>
    static T* GetUI(EUIFormId euiFormId) {
        return dynamic_cast<T*>(GetUI(euiFormId));
    }

    /// At once, without an animation; a form closes itself with `Close()`.
    static void CloseUIForm(boot::UIBaseForm* uiForm) { boot::UIExtension::CloseUIForm(uiForm); }
    /// A warning when it isn't open.
    static void CloseUI(EUIFormId uiFormId);

    static std::string GetAssetNameByUiFormInfo(const ConstantUI::UIFormInfo& uiFormInfo);
    static std::string GetAssetNameByUiFormId(EUIFormId uiFormId);

    /// A short message that floats up.
    static void OpenTips(const std::string& content, bool isError = false,
                         boot::TipsType tipsType = boot::TipsType::Common);
    static void OpenTipsLocalization(int id, bool isError = false, boot::TipsType tipsType = boot::TipsType::Common);
    /// What a code of the server means. One that no table explains is an error in the log.
    static void ToastByCode(int code, bool isError = false);

    /// A question with up to two buttons, shown when those asked before have been answered. Empty words for its title
    /// and buttons stand for "提示", "确认" and "取消" in the player's language.
    static void OpenCommonDialog(const std::string& message, Callback confirmCallback = nullptr,
                                 Callback cancelCallBack = nullptr, bool isShowCost = false, int cost = 0,
                                 const std::string& costIcon = "", bool showConfirmBtn = true,
                                 bool showCancelBtn = true, const std::string& confirmText = "",
                                 const std::string& cancelText = "", const std::string& title = "",
                                 Callback maskCloseCallBack = nullptr);
    static void OpenHelpForm(const std::string& messageId);

    /// Below it hang the forms of the group; null when there is no such group.
    static engine::Object* GetUIGroupRootTransform(EUIGroupName uiGroupName);
    static engine::Canvas& GetCanvas();
    /// The behaviours that hold what follows figures on the screen, made on first use.
    template <class HealthbarRoot>
    static HealthbarRoot& GetHealthbarRoot() {
        return ChildOfRoot("HealthbarRoot").GetOrAdd<HealthbarRoot>();
    }
    template <class ShootTextRoot>
    static ShootTextRoot& GetShootTextRoot() {
        return ChildOfRoot("ShootTextRoot").GetOrAdd<ShootTextRoot>();
    }

    // The game has no loading form of its own: the curtain and the waiting sign of the launch screens do that. These
    // are for code that asks for one all the same.
    static void OpenUILoadingOneForm(bool isCanClose = false, const std::string& des = "加载中") {}
    static void CloseUILoadingOneForm();
    static void CloseUILoadingForm();

private:
    static int Open(EUIFormId uiFormId, UIFormDataPtr userData);
    static engine::Task<engine::Ref<engine::UIForm>> OpenFormAsync(EUIFormId uiFormId, UIFormDataPtr userData);
    static engine::Object& ChildOfRoot(const std::string& name);

    static inline int m_UILoadingFormId = 0, m_UILoadingOneFormId = 0;
};

}  // namespace runtime
