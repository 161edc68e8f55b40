#pragma once

#include <functional>
#include <string>

#include "boot/forms/UIDialogForm.h"
#include "boot/forms/UIFadeForm.h"
#include "boot/forms/UILoadingForm.h"
#include "engine/core/Flow.h"
#include "engine/data/Enum.h"

namespace boot {

ENUM(FadeAnimType, Fade, Move);

/// The launch screens: what the player sees before the game's forms exist, and over them later on. They lie below the
/// instance root from the start, are shown by `UIExtension::OpenUIInitRootForm` and last as long as the program.
class UIInitRootForm : public UIBaseForm {
public:
    /// Null before it was first shown.
    static UIInitRootForm* Instance() { return s_Instance.Get(); }
    /// Makes what the screen has from the start of the program: these screens, unseen, the helper that makes the game's
    /// forms, and the group "Default". Called once.
    static void Place();

    /// One of them lies over the game and its forms, such as the curtain between two scenes: whoever reads keys rests.
    static bool CoversGame();

    engine::Ref<engine::Object> m_Trans_LaunchView, m_Trans_LoadingForm, m_Trans_UIDialogForm;
    engine::Ref<boot::UILoadingForm> UILoadingForm;
    engine::Ref<boot::UIDialogForm> UIDialogForm;
    engine::Ref<boot::UIFadeForm> UIFadeForm;
    engine::Ref<engine::Picture> FadeImage;
    engine::Ref<engine::Object> TransTop, UILoading, UILoadingImage, UILoadingCross;

    void OnOpenLaunchView(bool isLandscape);
    void OnCloseLaunchView();
    void OnOpenTransTop(bool isOpen);
    /// The launch view goes either way.
    void OnOpenLoadingForm(bool isOpen);
    void OnRefreshLoadingProgress(float curProgress, float totalProgress, const std::string& tips);
    /// Takes `DialogParams`.
    void OnOpenUIDialogForm(const engine::Value& userData);

    /// The small sign that something is under way. With an action it has a close button, which hides it and calls that.
    void OpenLoadingUI(std::function<void()> clickCloseAction = nullptr);
    void CloseLoadingUI();
    void OnClickCloseLoadingUI();
    /// As its close button does; for whoever has no pointer. Nothing when it isn't shown.
    static void LeaveLoadingUI();

    /// Covers the screen, and uncovers it.
    engine::Task<> OpenFadeForm(FadeAnimType fadeAnimType);
    engine::Task<> CloseFadeForm(FadeAnimType fadeAnimType);
    void FadeIn(std::function<void()> complete = nullptr);
    void FadeOut(std::function<void()> complete = nullptr);

    /// Deletes everything that the game keeps for the player, then starts it anew.
    void OnClickClearPersistentData();
    void IOSQuit();

    void Created() override;
    void OnInit(const engine::Value& userData) override;

private:
    engine::Task<> CloseAndHide(FadeAnimType fadeAnimType);
    void FadeTo(float opacity, float seconds, std::function<void()> complete);
    void DeleteFilesInDirectory(const std::string& path);

    static inline engine::Ref<UIInitRootForm> s_Instance;
    std::function<void()> m_OnClickCloseLoadingUI;
};

}  // namespace boot
