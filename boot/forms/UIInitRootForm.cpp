#include "boot/forms/UIInitRootForm.h"

#include <algorithm>

#include "boot/forms/UIExtension.h"
#include "boot/forms/ZorvUIFormHelper.h"
#include "boot/launch/GameEntryMain.h"
#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Parts.h"

namespace boot {

using engine::Files;
using engine::Task;
using engine::Tween;

static const engine::Part<UIInitRootForm> Known("UIInitRootForm", [](engine::Part<UIInitRootForm>& part) {
    using Form = UIInitRootForm;
    part("m_Trans_LaunchView", &Form::m_Trans_LaunchView)("m_Trans_LoadingForm", &Form::m_Trans_LoadingForm)(
        "m_Trans_UIDialogForm", &Form::m_Trans_UIDialogForm);
    part("UILoadingForm", &Form::UILoadingForm)("UIDialogForm", &Form::UIDialogForm)("UIFadeForm", &Form::UIFadeForm);
    part("FadeImage", &Form::FadeImage)("TransTop", &Form::TransTop)("UILoading", &Form::UILoading);
    part("UILoadingImage", &Form::UILoadingImage)("UILoadingCross", &Form::UILoadingCross);
    part.Calls("OnClickCloseLoadingUI", &Form::OnClickCloseLoadingUI);
    part.Calls("OnClickClearPersistentData", &Form::OnClickClearPersistentData);
});

void UIInitRootForm::Place() {
    auto& ui = GameEntryMain::UI();
    ui.SetUIFormHelper(engine::Object::Create("UI Form Helper", &ui.Owner()).Add<ZorvUIFormHelper>());
    UIExtension::AddUIGroup("Default", 0);
    engine::Get<engine::Layouts>().Make("UIInitRootForm", &UIExtension::GetInstanceRoot());
}

bool UIInitRootForm::CoversGame() {
    if (!s_Instance) return false;
    const UIInitRootForm& all = *s_Instance;
    const engine::Object* above[] = {all.m_Trans_LaunchView.Get(), all.m_Trans_UIDialogForm.Get(), all.UILoading.Get(),
                                     &all.UIFadeForm->Owner()};
    return std::ranges::any_of(above, &engine::Object::IsActiveInTree);
}

void UIInitRootForm::Created() {
    OnInit(this);
    UILoadingForm->RefreshProgress(1, 1, "加载中...");
}

void UIInitRootForm::OnInit(const engine::Value& userData) {
    UIBaseForm::OnInit(userData);
    s_Instance = this;
    FadeTo(0, 0.01f, nullptr);
    OnOpenLoadingForm(true);
}

void UIInitRootForm::OnOpenLaunchView(bool) {
    Logger::Debug<UIInitRootForm>("OnOpenLaunchView");
    m_Trans_LaunchView->SetActive(true);
}

void UIInitRootForm::OnCloseLaunchView() {
    m_Trans_LaunchView->SetActive(false);
}

void UIInitRootForm::OnOpenTransTop(bool isOpen) {
    TransTop->SetActive(isOpen);
}

void UIInitRootForm::OnOpenLoadingForm(bool isOpen) {
    m_Trans_LoadingForm->SetActive(isOpen);
    m_Trans_LaunchView->SetActive(false);
}

void UIInitRootForm::OnRefreshLoadingProgress(float curProgress, float totalProgress, const std::string& tips) {
    UILoadingForm->RefreshProgress(curProgress, totalProgress, tips);
}

void UIInitRootForm::OnOpenUIDialogForm(const engine::Value& userData) {
    m_Trans_UIDialogForm->SetActive(true);
    UIDialogForm->OpenView(userData);
}

void UIInitRootForm::OpenLoadingUI(std::function<void()> clickCloseAction) {
    m_OnClickCloseLoadingUI = std::move(clickCloseAction);
    UILoading->SetActive(true);
    UILoadingCross->SetActive(m_OnClickCloseLoadingUI != nullptr);
    Tween::KillAll(UILoadingImage);
    UILoadingImage->SetEuler({});
    Tween::Spin(UILoadingImage, {0, 0, -360}, 2).Ease(engine::Ease::Linear).Loop().Unscaled();
}

void UIInitRootForm::CloseLoadingUI() {
    UILoading->SetActive(false);
}

void UIInitRootForm::OnClickCloseLoadingUI() {
    Logger::Debug<UIInitRootForm>("OnClickCloseLoadingUI");
    CloseLoadingUI();
    const auto action = m_OnClickCloseLoadingUI;
    if (action) action();
}

void UIInitRootForm::LeaveLoadingUI() {
    if (s_Instance && s_Instance->UILoadingCross->IsActiveInTree()) s_Instance->OnClickCloseLoadingUI();
}

Task<> UIInitRootForm::OpenFadeForm(FadeAnimType fadeAnimType) {
    engine::Object& curtain = UIFadeForm->Owner();
    curtain.SetActive(true);
    const Task<> opening = fadeAnimType == FadeAnimType::Move ? UIFadeForm->OpenWithMove() : UIFadeForm->OpenWithFade();
    curtain.SetActive(true);  // a closing that this one ended has hidden it
    return opening;
}

Task<> UIInitRootForm::CloseFadeForm(FadeAnimType fadeAnimType) {
    const engine::Scope::Use inside(WhileAlive());  // whoever asked for it may be gone before its end
    return CloseAndHide(fadeAnimType);
}

Task<> UIInitRootForm::CloseAndHide(FadeAnimType fadeAnimType) {
    if (fadeAnimType == FadeAnimType::Move) {
        co_await UIFadeForm->CloseWithMove();
    } else {
        co_await UIFadeForm->CloseWithFade();
    }
    UIFadeForm->Owner().SetActive(false);
}

void UIInitRootForm::FadeIn(std::function<void()> complete) {
    FadeTo(1, 1, std::move(complete));
}

void UIInitRootForm::FadeOut(std::function<void()> complete) {
    FadeTo(0, 2, std::move(complete));
}

void UIInitRootForm::FadeTo(float opacity, float seconds, std::function<void()> complete) {
    const auto get = [image = FadeImage] { return image->color.a; };
    const auto set = [image = FadeImage](float value) { image->color.a = value; };
    Tween::To<float>(FadeImage, get, set, opacity, seconds).Unscaled().OnEnd(std::move(complete));
}

void UIInitRootForm::OnClickClearPersistentData() {
    DeleteFilesInDirectory(engine::Program::PersistentFolder());
    engine::Application::The().Restart();
}

void UIInitRootForm::DeleteFilesInDirectory(const std::string& path) {
    const bool exists = Files::FolderExists(path);
    Logger::Debug("DeleteFilesInDirectory: " + path + " 是否存在 = " + (exists ? "True" : "False"));
    if (!exists) return;
    Logger::Debug("DeleteFilesInDirectory delete start: " + path);
    for (const std::string& file : Files::List(path)) Files::Delete(file);
    for (const std::string& folder : Files::ListFolders(path)) DeleteFilesInDirectory(folder);
    Logger::Debug("DeleteFilesInDirectory end: " + path);
}

void UIInitRootForm::IOSQuit() {
    Logger::Debug<UIInitRootForm>("IOSQuit");
    engine::Application::The().Quit();
}

}  // namespace boot
