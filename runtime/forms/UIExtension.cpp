/*
 * Opens, finds and closes forms by id, with the table in ConstantUI giving each form's path, group
 * and traits. OpenUI first closes the forms opened for a look if a new screen comes, then Open
 * decides whether to queue the request, refocus an open form or start a new opening in the UI
 * component. Tips, dialogs and help only pack their data and take the same way. The serial ids of
 * looks are kept in a component of their own, shared by OpenToLook, CloseLooks and IsElsewhere.
 */
#include "runtime/forms/UIExtension.h"

#include <algorithm>
#include <utility>

#include <fmt/format.h>

#include "boot/forms/UIInitRootForm.h"
#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/TextTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "runtime/forms/WaitingDialogs.h"
#include "runtime/time/AwaitableExtensions.h"

namespace runtime {

using boot::Logger;
using engine::NameOf;
using engine::UIComponent;

namespace {

constexpr int UIFormPriority = 50;

// The words of a dialog for which its opener has none
constexpr int TitleId = 90001, ConfirmId = 90002, CancelId = 90003;

/// The openings of forms that the player only wanted to look at.
struct Looks : engine::FrameworkComponent {
    // Filled by OpenToLook and emptied by CloseLooks alone. A form closed in another way leaves
    // its id here, which is why IsElsewhere asks the UI component about each one.
    std::vector<int> serialIds;
};

/// A screen on which the game goes on. Messages and effects leave the player where he was.
bool IsNext(const ConstantUI::UIFormInfo& info) {
    // Relies on the order of EUIGroupName: a group whose value is Guide or higher doesn't count as
    // a screen.
    return info.UIGroupName < EUIGroupName::Guide && !info.LiesOver && !info.LiesBeside;
}

// Takes the opener's word, else the localized text whose key is the id, else the built-in one. An
// empty title thus looks up "90001" and becomes "提示" if there is no such text.
std::string Word(const std::string& given, int id, const char* otherwise) {
    if (!given.empty()) return given;
    const std::string key = std::to_string(id);
    const auto& texts = GameEntry::Localization();
    return texts.HasRawString(key) ? texts.GetString(key) : otherwise;
}

}  // namespace

int UIExtension::OpenUI(EUIFormId uiFormId, UIFormDataPtr userData) {
    const ConstantUI::UIFormInfo* info = ConstantUI::GetUIFormInfo(uiFormId);
    // An unknown id closes no looks; Open then logs the warning and returns 0.
    if (info && IsNext(*info)) CloseLooks();
    return Open(uiFormId, std::move(userData));
}

int UIExtension::Open(EUIFormId uiFormId, UIFormDataPtr userData) {
    auto& ui = GameEntry::UI();
    // Stands before all checks, so the waiting sign goes even when the call ends with 0.
    if (auto* launch = boot::UIExtension::ZorvUIInitRootForm()) launch->CloseLoadingUI();
    const ConstantUI::UIFormInfo* info = ConstantUI::GetUIFormInfo(uiFormId);
    if (!info) {
        engine::Log::Write(engine::LogLevel::Warning, "Can not load UI from data table.");
        return 0;
    }
    const std::string path = GetAssetNameByUiFormInfo(*info);
    // Has to come before the test for single instances: that one would give a form already open
    // the new data instead of letting the request wait.
    if (info->ComesInTurn && IsOpenOrLoading(uiFormId)) {
        CustomGameEntry::Get<WaitingDialogs>().Add(uiFormId, std::move(userData));
        return 0;
    }
    if (!info->AllowMultiInstance) {
        // A form that is still loading keeps the data of its first opening; the new data isn't
        // passed on.
        if (ui.IsLoadingUIForm(path)) return 0;
        if (engine::UIForm* open = ui.GetUIForm(path)) {
            auto* form = dynamic_cast<UIFixBaseForm*>(&open->Logic());
            // Only a UIFixBaseForm can say that it is closing. A form with any other logic counts
            // as open and is refocused.
            if (!form || !form->IsClosing()) {
                ui.RefocusUIForm(*open, userData);
                return 0;
            }
            CloseUIForm(form);  // it is on its way out: now it comes anew
        }
    }
    // Placed after the early returns, so that clicks are dropped just when an opening is about to
    // be requested, and then for a new screen or one that lies over the game.
    if (IsNext(*info) || info->LiesOver) engine::Get<engine::Pointers>().DropClicks();
    Logger::Debug<UIComponent>("OpenUIForm: " + path);
    // The id travels in the data, so a form opened here gets a data object even if the caller gave
    // none. A caller's own object is written to.
    if (!userData) userData = std::make_shared<UIFormData>();
    userData->EUIFormId = uiFormId;
    return ui.OpenUIForm(path, NameOf(info->UIGroupName), UIFormPriority, info->PauseCoveredUIForm, userData);
}

void UIExtension::OpenToLook(EUIFormId uiFormId, UIFormDataPtr userData) {
    if (IsOpenOrLoading(uiFormId)) return;
    // Calls Open and not OpenUI, which could close the looks that are already there.
    engine::Get<Looks>().serialIds.push_back(Open(uiFormId, std::move(userData)));
}

void UIExtension::CloseLooks() {
    // The list is emptied before the first form closes, so each id is handled once, and an id
    // added meanwhile can't disturb the loop.
    for (const int serialId : std::exchange(engine::Get<Looks>().serialIds, {})) {
        GameEntry::UI().CloseUIForm(serialId);
    }
}

bool UIExtension::IsElsewhere() {
    const auto isOpen = [](int serialId) { return GameEntry::UI().HasUIForm(serialId); };
    // Looks are told by serial id, not by form: another opening of the same form doesn't count as
    // a look.
    return std::ranges::any_of(engine::Get<Looks>().serialIds, isOpen) || HasUIForm(&ConstantUI::UIFormInfo::LiesOver);
}

void UIExtension::CloseBeside() {
    for (const auto& [id, info] : ConstantUI::uiForms) {
        // Asking first keeps CloseUI from logging a warning for each form of the table that isn't
        // open.
        if (info.LiesBeside && HasUIForm(id)) CloseUI(id);
    }
}

engine::Task<engine::Ref<engine::UIForm>> UIExtension::OpenFormAsync(EUIFormId uiFormId, UIFormDataPtr userData) {
    engine::Ref<engine::UIForm> form;
    try {
        // An exception derived from std::exception ends here as a log entry and an empty
        // reference, so awaiting code needs one test for both failure and nothing opened. Others
        // pass through to it.
        form = co_await AwaitableExtensions::OpenUIFormAsync(uiFormId, std::move(userData));
    } catch (const std::exception& why) {
        engine::Log::Write(engine::LogLevel::Error, "The form " + NameOf(uiFormId) + " didn't open: " + why.what());
    }
    co_return form;
}

// Null also for an id that the table lacks, for an unknown group and for a form whose logic isn't
// a UIBaseForm. HasUIForm turns this pointer into its answer, so it says false in those cases.
boot::UIBaseForm* UIExtension::GetUI(EUIFormId euiFormId, const std::string& uiGroupName) {
    const ConstantUI::UIFormInfo* info = ConstantUI::GetUIFormInfo(euiFormId);
    if (!info) return nullptr;
    const std::string path = AssetUtility::UI::GetUIFormAsset(*info);
    engine::UIForm* form = nullptr;
    if (uiGroupName.empty()) {
        form = GameEntry::UI().GetUIForm(path);
    } else if (const engine::UIGroup* group = GameEntry::UI().GetUIGroup(uiGroupName)) {
        form = group->GetUIForm(path);
    }
    return form ? dynamic_cast<boot::UIBaseForm*>(&form->Logic()) : nullptr;
}

bool UIExtension::HasUIForm(EUIFormId euiFormId, const std::string& uiGroupName) {
    return GetUI(euiFormId, uiGroupName);
}

bool UIExtension::HasUIForm(const bool ConstantUI::UIFormInfo::*trait) {
    return std::ranges::any_of(ConstantUI::uiForms,
                               [trait](const auto& form) { return form.second.*trait && HasUIForm(form.first); });
}

const ConstantUI::UIFormInfo* UIExtension::InfoOf(const engine::UIForm& form) {
    // Works by the object's name, which must be spelled like an enumerator of EUIFormId; any other
    // name gives null.
    const auto id = engine::FindEnum<EUIFormId>(form.Owner().Name());
    return id ? ConstantUI::GetUIFormInfo(*id) : nullptr;
}

bool UIExtension::IsOpenOrLoading(EUIFormId uiFormId) {
    // The same path that Open hands to the UI component, so a form is recognized while it is still
    // loading.
    const std::string path = GetAssetNameByUiFormId(uiFormId);
    return GameEntry::UI().HasUIForm(path) || GameEntry::UI().IsLoadingUIForm(path);
}

void UIExtension::CloseUI(EUIFormId uiFormId) {
    if (boot::UIBaseForm* form = GetUI(uiFormId)) {
        CloseUIForm(form);
    } else {
        Logger::Warning<UIComponent>(fmt::format(" can not close ui form uiFormId :{} ", NameOf(uiFormId)));
    }
}

std::string UIExtension::GetAssetNameByUiFormInfo(const ConstantUI::UIFormInfo& info) {
    // Without a default, a compiler that checks enumerations can point out a type added without
    // its case. A value outside the cases gives an empty path.
    switch (info.FormType) {
        case EUIFormType::MainForm:
            return AssetUtility::UI::GetUIFormAsset(info);
        case EUIFormType::SubForm:
            return AssetUtility::UI::GetUISubFormAsset(info);
        case EUIFormType::ComSubForm:
            return AssetUtility::UI::GetUIComSubFormAsset(info);
    }
    return "";
}

std::string UIExtension::GetAssetNameByUiFormId(EUIFormId uiFormId) {
    const ConstantUI::UIFormInfo* info = ConstantUI::GetUIFormInfo(uiFormId);
    return info ? GetAssetNameByUiFormInfo(*info) : "";
}

void UIExtension::OpenTips(const std::string& content, bool isError, boot::TipsType tipsType) {
    auto params = engine::ReferencePool::Acquire<boot::TipsParams>();
    params->Content = content;
    params->IsError = isError;
    params->TipsType = tipsType;
    OpenUI(EUIFormId::UITipsForm, FormData(params));
}

void UIExtension::OpenTipsLocalization(int id, bool isError, boot::TipsType tipsType) {
    OpenTips(GameEntry::Localization().GetString(id), isError, tipsType);
}

void UIExtension::ToastByCode(int code, bool isError) {
    // Two steps: the code finds a row, and the row's own Code is the key of the text. For an
    // unknown code the player sees nothing.
    if (const auto* row = GameEntry::Config().Tables->TbCode->GetOrDefault(code)) {
        OpenTips(GameEntry::Localization().GetString(row->Code), isError);
    } else {
        Logger::Error(fmt::format("找不到codeid, code:{}", code));
    }
}

void UIExtension::OpenCommonDialog(const std::string& message, Callback confirmCallback, Callback cancelCallBack,
                                   bool isShowCost, int cost, const std::string& costIcon, bool showConfirmBtn,
                                   bool showCancelBtn, const std::string& confirmText, const std::string& cancelText,
                                   const std::string& title, Callback maskCloseCallBack) {
    auto params = std::make_shared<boot::DialogParams>();
    params->Title = Word(title, TitleId, "提示");
    params->Message = message;
    params->ConfirmText = Word(confirmText, ConfirmId, "确认");
    params->OnClickConfirm = std::move(confirmCallback);
    params->CancelText = Word(cancelText, CancelId, "取消");
    params->OnClickCancel = std::move(cancelCallBack);
    params->OnClickBackground = std::move(maskCloseCallBack);
    params->IsShowConfirmBtn = showConfirmBtn;
    params->IsShowCancelBtn = showCancelBtn;
    params->isShowCotItem = isShowCost;
    params->CostItemCount = cost;
    params->CostItemIcon = costIcon;
    // Whether the question waits behind an earlier one is decided in Open, by the form's
    // ComesInTurn.
    OpenUI(EUIFormId::UIDialogForm, FormData(params));
}

void UIExtension::OpenHelpForm(const std::string& messageId) {
    OpenUI(EUIFormId::UIHelpForm, FormData(messageId));
}

engine::Object* UIExtension::GetUIGroupRootTransform(EUIGroupName uiGroupName) {
    // Groups go by the enumerator's name here as in Open, so renaming an enumerator changes which
    // group is asked for.
    const engine::UIGroup* group = GameEntry::UI().GetUIGroup(NameOf(uiGroupName));
    return group ? &group->Helper()->Owner() : nullptr;
}

engine::Canvas& UIExtension::GetCanvas() {
    // Needs a Canvas on the instance root, since a reference can't report that there is none.
    return *boot::UIExtension::GetInstanceRoot().Get<engine::Canvas>();
}

engine::Object& UIExtension::ChildOfRoot(const std::string& name) {
    engine::Object& root = boot::UIExtension::GetInstanceRoot();
    engine::Object* child = root.Find(name);
    if (!child) child = &engine::Object::Create(name, &root);
    // Done for a found child too, so that one switched off earlier is active again. Later calls
    // with the same name get the same object.
    child->SetActive(true);
    return *child;
}

void UIExtension::CloseUILoadingOneForm() {
    // 0 stands for no opening, as in the result of OpenUI.
    if (m_UILoadingOneFormId) GameEntry::UI().CloseUIForm(m_UILoadingOneFormId);
}

void UIExtension::CloseUILoadingForm() {
    auto& ui = GameEntry::UI();
    // Logged before the closing, so it tells whether the form was still there at the time of the
    // call.
    engine::Log::Write(engine::LogLevel::Info, fmt::format("UILoadingFormId：{}    {}", m_UILoadingFormId,
                                                           ui.HasUIForm(m_UILoadingFormId) ? "True" : "False"));
    if (m_UILoadingFormId) ui.CloseUIForm(m_UILoadingFormId);
}

}  // namespace runtime
