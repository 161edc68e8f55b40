#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// The main menu: a saved run or a new one, duels, the handbook, the settings, and the game's pages on the web.
///
/// Return runs the highlighted entry; the arrows, A and D go along them. The highlight is on what a player most likely
/// wants: to go on with his run, else to begin one. Once the game is played with the focus of keys or a gamepad (see
/// `CustomControlManager`), that takes over.
class UIDomainForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Picture> m_Img_logo;
    engine::Ref<engine::Button> m_Btn_StartGame, m_Btn_Continue, m_Btn_Challenge, m_Btn_HandBook, m_Btn_Setting,
        m_Btn_Quit;
    engine::Ref<engine::Object> m_Trans_ChallengeContent;
    engine::Ref<engine::Button> m_Btn_ContinueChallenge, m_Btn_NewChallenge, m_Btn_Report, m_Btn_QQ, m_Btn_Steam;
    engine::Ref<engine::Label> m_TxtM_Version;
    engine::Ref<engine::Object> m_Trans_ArrowParent;
    /// Page 0 is the menu, page 1 the question which duel run it shall be.
    engine::Ref<toolkit::HandleKeysConfigList> _handleKeysConfigList;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;
    void OnRegisterEvent() override;
    void OnUnRegisterEvent() override;

    /// Shows the entries that there are now.
    void Refresh();
    void HideChallengeContent();

private:
    void Btn_StartGameEvent();
    void Btn_ContinueEvent();
    void Btn_ChallengeEvent();
    void Btn_ContinueChallengeEvent();
    void Btn_NewChallengeEvent();
    void Btn_HandBookEvent();
    void Btn_SettingEvent();
    void Btn_QuitEvent();
    void Btn_ReportEvent();
    void Btn_QQEvent();
    void Btn_SteamEvent();

    engine::Value RefreshLanguageLogo(const engine::Value& psender);
    engine::Value OnUnlockPvp(const engine::Value& pSender);
    void OnButtonPointEnter(engine::Object* entered);
    /// The golden one.
    int LikelyEntry() const;
    void EnterPvp();
    void ReadKeys();
    void CheckOnlyVisual();
    bool CheckGroupHasUIForm(const std::string& groupName, bool& hasHeroSelected) const;

    struct Entry {
        engine::Ref<engine::Button> button;
        void (UIDomainForm::*event)();
    };
    std::vector<Entry> _buttons;
    int _arrowIndex = 0;
    int m_AskedForDuels = 0;
    std::vector<std::string> _checkGroupNames;
    /// Gold lies on what the player most likely wants.
    std::optional<engine::Cardboard> _likelyBoard, _plainBoard;
};

}  // namespace forms
