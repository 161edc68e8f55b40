#pragma once

#include <vector>

#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "runtime/saves/GameConfig.h"

namespace forms {

/// The player's settings. He changes a copy: volumes are heard at once, and all is stored by Save. However else the
/// form closes, it is as if nothing had been touched.
///
/// Opened with `true` in a run, where it also offers the way back to the main menu.
class UISettingForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Slider> m_Slider_BgSound;
    engine::Ref<engine::Label> m_TxtM_BgSoundValue;
    engine::Ref<engine::Slider> m_Slider_EffectSound;
    engine::Ref<engine::Label> m_TxtM_EffectSoundValue;
    engine::Ref<engine::Button> m_Btn_Vibration;
    engine::Ref<engine::Object> m_Trans_Vibration;
    /// Chinese, English.
    engine::Ref<engine::Dropdown> m_Dropdown_Language;
    engine::Ref<engine::Object> m_Trans_Screen;
    engine::Ref<engine::Button> m_Btn_FullScreen;
    engine::Ref<engine::Object> m_Trans_FullScreenCheck;
    engine::Ref<engine::Dropdown> m_Dropdown_Resolution;
    /// Is also a button that copies the account's id; seen by those who have an account.
    engine::Ref<engine::Label> m_TxtM_PlayerId;
    engine::Ref<engine::Object> m_Trans_PlayerId;
    /// The player's number and the buttons beside it.
    engine::Ref<engine::Object> m_Trans_Account;
    engine::Ref<engine::Button> m_Btn_Service, m_Btn_BackToMain, m_Btn_TestOpenSave, m_Btn_Back, m_Btn_Save;
    engine::Ref<engine::Object> m_LanguageChangeGo;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;
    /// As the slider of the effects moves, a click tells now and then how loud they are there, and once where it stops.
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;

    void OnBgSoundSliderChange(float value);
    void OnEffectSoundSliderChange(float value);
    void OnLanguageDropdownChange(int value);
    void OnResolutionDropdownChange(int value);

private:
    /// What the player changes.
    struct SettingTempClass {
        bool IsFullScreen = false, IsVibrateOn = false;
        float Music = 0.5f, SoundEffect = 0.5f;
        engine::Language Language{};
        int ResolutionWidth = 0, ResolutionHeight = 0;
        bool operator==(const SettingTempClass&) const = default;
    };

    void InitSettingData();
    void RefreshUI();
    void CreateResolutionOptions();
    /// Of the window's size among those that are offered; the first one when it is none of them.
    int GetResolutionIndex() const;
    void UndoVolumes();

    void Btn_FullScreenEvent();
    void Btn_VibrationEvent();
    void Btn_SaveEvent();
    void Btn_BackEvent();
    void Btn_BackToMainEvent();
    void Btn_ServiceEvent();
    void Btn_PlayerId();
    void Btn_TestOpenSaveEvent();

    SettingTempClass _settingTemp, _origin;
    float _heardEffect = 0, _sinceClick = 0;  ///< the volume of the last click, and the seconds since then
    bool _isInBattle = false;
    std::vector<runtime::ResolutionModel> _resolutionOptions;
};

}  // namespace forms
