/*
 * Runs the main menu: it decides which entries are visible, follows pointer and keys along them,
 * and leads to the chosen screen. `Refresh` is the centre, as it rebuilds `_buttons` from the
 * saved run and the duel unlock; `_arrowIndex` is a place in that list and is shared by the
 * pointer listener and `ReadKeys`. Each update reads the keys and, while the form is available,
 * sets the mainline volume by what lies above the menu. Duels take a longer way, through an
 * asynchronous login whose answer counts only if nothing has replaced or cancelled the request.
 */
#include "ui/forms/menu/UIDomainForm.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/forms/UIButtonSuper.h"
#include "boot/forms/UIInitRootForm.h"
#include "engine/files/Program.h"
#include "engine/motion/Tween.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Pointers.h"
#include "engine/window/Input.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/PvpEnemyServerDataManager.h"
#include "game/flow/SceneManager.h"
#include "game/road/Runs.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "online/LoginManager.h"
#include "online/WebApi.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/sound/SoundManager.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace forms {

using engine::Key;
using engine::Object;
using engine::On;
using engine::Tween;
using game::DataContainer;
using game::Hero;
using game::Run;
using game::SceneManager;
using game::Scenes;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::EUIGroupName;
using runtime::EventName;
using runtime::GameConfig;
using runtime::GameEntry;
using runtime::UIExtension;

static const runtime::FormPart<UIDomainForm> Known([](auto& part) {
    using Form = UIDomainForm;
    part("m_Img_logo", &Form::m_Img_logo)("m_Btn_StartGame", &Form::m_Btn_StartGame);
    part("m_Btn_Continue", &Form::m_Btn_Continue)("m_Btn_Challenge", &Form::m_Btn_Challenge);
    part("m_Btn_HandBook", &Form::m_Btn_HandBook)("m_Btn_Setting", &Form::m_Btn_Setting);
    part("m_Btn_Quit", &Form::m_Btn_Quit)("m_Trans_ChallengeContent", &Form::m_Trans_ChallengeContent);
    part("m_Btn_ContinueChallenge", &Form::m_Btn_ContinueChallenge)("m_Btn_NewChallenge", &Form::m_Btn_NewChallenge);
    part("m_Btn_Report", &Form::m_Btn_Report)("m_Btn_QQ", &Form::m_Btn_QQ)("m_Btn_Steam", &Form::m_Btn_Steam);
    part("m_TxtM_Version", &Form::m_TxtM_Version)("m_Trans_ArrowParent", &Form::m_Trans_ArrowParent);
    part.Calls("HideChallengeContent", &Form::HideChallengeContent);
});

namespace {

constexpr int EntryPressed = 20012;

void PlayPressed() {
    runtime::SoundManager::PlaySound(EntryPressed);
}

// Both scripts count as Chinese; the answer picks which web pages the menu offers.
bool ReadsChinese() {
    const engine::Language language = GameEntry::Localization().Language;
    return language == engine::Language::ChineseSimplified || language == engine::Language::ChineseTraditional;
}

const runtime::WebPages& Pages() {
    return CustomGameEntry::Get<GameConfig>().Pages;
}

std::string ReportPage() {
    return ReadsChinese() ? Pages().Questionnaire : Pages().Feedback;
}

// An empty result means that there is no page, and the button is then hidden. The group's address
// is tested before formatting, since the fixed parts of the query would make even an address
// without a group non-empty.
std::string ChatPage() {
    if (!ReadsChinese()) return Pages().ChatServer;
    if (Pages().ChatGroup.empty()) return "";
    return fmt::format("{}?_wv=1027&k={}&authKey={}&noverify=0&group_code={}", Pages().ChatGroup, Pages().ChatGroupKey,
                       Pages().ChatGroupAuthKey, Pages().ChatGroupCode);
}

}  // namespace

void UIDomainForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    _handleKeysConfigList = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
    // Both boards are read once, before the first `Refresh`: that overwrites the board of the
    // start button, so a later reading could take the gold one for the plain one.
    _likelyBoard = m_Btn_Continue->Owner().Get<engine::Picture>()->board;
    _plainBoard = m_Btn_StartGame->Owner().Get<engine::Picture>()->board;
    // The order matters to `CheckOnlyVisual`, which stops at the first group that has a form.
    _checkGroupNames = {engine::NameOf(EUIGroupName::Dialog), engine::NameOf(EUIGroupName::PopUI)};
    m_Btn_StartGame->Clicked.Add(On<&UIDomainForm::Btn_StartGameEvent>(this));
    m_Btn_Continue->Clicked.Add(On<&UIDomainForm::Btn_ContinueEvent>(this));
    m_Btn_Challenge->Clicked.Add(On<&UIDomainForm::Btn_ChallengeEvent>(this));
    m_Btn_ContinueChallenge->Clicked.Add(On<&UIDomainForm::Btn_ContinueChallengeEvent>(this));
    m_Btn_NewChallenge->Clicked.Add(On<&UIDomainForm::Btn_NewChallengeEvent>(this));
    m_Btn_HandBook->Clicked.Add(On<&UIDomainForm::Btn_HandBookEvent>(this));
    m_Btn_Setting->Clicked.Add(On<&UIDomainForm::Btn_SettingEvent>(this));
    m_Btn_Quit->Clicked.Add(On<&UIDomainForm::Btn_QuitEvent>(this));
    m_Btn_Report->Clicked.Add(On<&UIDomainForm::Btn_ReportEvent>(this));
    m_Btn_QQ->Clicked.Add(On<&UIDomainForm::Btn_QQEvent>(this));
    m_Btn_Steam->Clicked.Add(On<&UIDomainForm::Btn_SteamEvent>(this));
}

void UIDomainForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    Refresh();
}

void UIDomainForm::OnRegisterEvent() {
    UIFixBaseForm::OnRegisterEvent();
    RegisterEvent(EventName::EVENT_ON_UNLOCK_PVP, On<&UIDomainForm::OnUnlockPvp>(this));
    RegisterEvent(EventName::EVENT_LANGUAGE_CHANGE, On<&UIDomainForm::RefreshLanguageLogo>(this));
}

// Mirrors `OnRegisterEvent`: an event added there has to be removed here with the same handler.
void UIDomainForm::OnUnRegisterEvent() {
    UIFixBaseForm::OnUnRegisterEvent();
    UnRegisterEvent(EventName::EVENT_ON_UNLOCK_PVP, On<&UIDomainForm::OnUnlockPvp>(this));
    UnRegisterEvent(EventName::EVENT_LANGUAGE_CHANGE, On<&UIDomainForm::RefreshLanguageLogo>(this));
}

// The handlers of the two events are called directly with an empty value, so opening the menu and
// a later event give the same picture.
void UIDomainForm::Refresh() {
    RefreshLanguageLogo({});
    const bool hasRun = Hero().HasRole;
    m_Btn_Continue->Owner().SetActive(hasRun);
    m_Btn_StartGame->Owner().Get<engine::Picture>()->board = hasRun ? _plainBoard : _likelyBoard;
    OnUnlockPvp({});

    // The order here is the order in which the keys walk, and `LikelyEntry` relies on it: start is
    // at 0 and, when there is a run, continue at 1. With a run but no duels the list holds five
    // entries: start, continue, handbook, settings, quit.
    const std::pair<Entry, bool> all[] = {
        {{m_Btn_StartGame, &UIDomainForm::Btn_StartGameEvent}, true},
        {{m_Btn_Continue, &UIDomainForm::Btn_ContinueEvent}, hasRun},
        {{m_Btn_Challenge, &UIDomainForm::Btn_ChallengeEvent}, Run().HeroData->IsUnlockedPvp()},
        {{m_Btn_HandBook, &UIDomainForm::Btn_HandBookEvent}, true},
        {{m_Btn_Setting, &UIDomainForm::Btn_SettingEvent}, true},
        {{m_Btn_Quit, &UIDomainForm::Btn_QuitEvent}, true},
    };
    _buttons.clear();
    for (const auto& [entry, isShown] : all) {
        if (!isShown) continue;
        _buttons.push_back(entry);
        if (auto* button = dynamic_cast<boot::UIButtonSuper*>(entry.button.Get())) {
            button->AddPointEnterListener([this](engine::PointerEvent& event) { OnButtonPointEnter(event.hit.Get()); });
        }
    }
    // Has to follow the `SetActive` of the continue button and the filling of `_buttons`, because
    // the index is worked out from the one and used on the other.
    _arrowIndex = LikelyEntry();
    HideChallengeContent();
    m_TxtM_Version->SetText(CustomGameEntry::Get<GameConfig>().AppVersionAndChannel());
}

// Also answers a change of language. The report and chat pages depend on the language, so their
// buttons are shown or hidden anew before the logo is exchanged and swept in from 0 to 1.
engine::Value UIDomainForm::RefreshLanguageLogo(const engine::Value& psender) {
    m_Btn_Report->Owner().SetActive(!ReportPage().empty());
    m_Btn_QQ->Owner().SetActive(!ChatPage().empty());
    m_Btn_Steam->Owner().SetActive(!Pages().Store.empty());
    // Without a logo the web buttons are still up to date, as they come first.
    if (!m_Img_logo) return psender;
    game::UtilExtensionsSetSprite::SetLocalizationSprite(*m_Img_logo, "GameName");
    // A sweep still running from an earlier call would write `amount` at the same time as the new
    // one.
    Tween::KillAll(m_Img_logo);
    m_Img_logo->amount = 0;
    Tween::Value<float>(m_Img_logo, 0, 1, 0.4f, [this](float amount) {
        m_Img_logo->amount = amount;
    }).Ease(engine::Ease::Linear);
    return psender;
}

engine::Value UIDomainForm::OnUnlockPvp(const engine::Value&) {
    m_Btn_Challenge->Owner().SetActive(Run().HeroData->IsUnlockedPvp());
    return {};
}

// The object hit may be a part inside the button, such as its label, so the test is whether it
// lies within the button's owner. If no entry matches, the index becomes -1, which `ReadKeys`
// doesn't take for an entry.
void UIDomainForm::OnButtonPointEnter(Object* entered) {
    const auto found = std::ranges::find_if(_buttons, [&](const Entry& entry) {
        return entry.button && entered && entered->IsInside(entry.button->Owner());
    });
    _arrowIndex = found == _buttons.end() ? -1 : static_cast<int>(found - _buttons.begin());
}

// The visibility of the continue button stands for "there is a run"; 1 is then its place in
// `_buttons`, and 0 is the start button.
int UIDomainForm::LikelyEntry() const {
    return m_Btn_Continue->Owner().IsActive() ? 1 : 0;
}

// Puts the keys back on page 0 as well, since `EnterPvp` moved them to page 1 when it showed the
// question.
void UIDomainForm::HideChallengeContent() {
    m_Trans_ChallengeContent->SetActive(false);
    _handleKeysConfigList->Init(0);
}

// Keys, and the scene behind ----------------------------------------------------------------------------------------

void UIDomainForm::OnUpdate(float elapseSeconds, float realElapseSeconds) {
    UIFixBaseForm::OnUpdate(elapseSeconds, realElapseSeconds);
    ReadKeys();
    if (Available()) CheckOnlyVisual();
}

// Moves the highlight by keys until the focus takes over. Bounds are checked through `isEntry`
// before `_buttons` is indexed, as `_arrowIndex` can be -1 after a pointer event.
void UIDomainForm::ReadKeys() {
    // They rest under whatever lies above the menu, and while the focus of keys and gamepads does their work.
    auto& control = CustomGameEntry::Get<toolkit::CustomControlManager>();
    const auto& input = engine::Get<engine::Input>();
    if (control.TopForm() != Form() || m_Trans_ChallengeContent->IsActive() || control.IsUseHandle()) return;
    // While a text is being typed, A, D and Return belong to it.
    if (input.TakesText()) return;

    const int count = static_cast<int>(_buttons.size());
    const auto isEntry = [&] { return _arrowIndex >= 0 && _arrowIndex < count; };
    const Object* at = engine::Get<engine::Pointers>().Hovered();
    // The pointer has left it, so nothing marks it any more but the gold.
    if (isEntry() && !(at && at->IsInside(_buttons[_arrowIndex].button->Owner()))) _arrowIndex = LikelyEntry();
    // Runs before the arrows are read, so if both go down in one frame, it is the entry
    // highlighted until then that is used.
    if (input.WentDown(Key::Enter) && isEntry()) (this->*_buttons[_arrowIndex].event)();
    const int before = _arrowIndex;
    // Both pairs wrap round: with six entries, left from 0 gives 5 and right from 5 gives 0. Each
    // pair is read on its own, so left and A in one frame move two places, while left and right
    // cancel out.
    for (const auto& [back, on] : {std::pair{Key::Left, Key::Right}, {Key::A, Key::D}}) {
        if (input.WentDown(back)) _arrowIndex = _arrowIndex == 0 ? count - 1 : _arrowIndex - 1;
        if (input.WentDown(on)) _arrowIndex = _arrowIndex == count - 1 ? 0 : _arrowIndex + 1;
    }
    // Without a real move the focus isn't switched on, so a cancelled pair of keys changes
    // nothing.
    if (_arrowIndex == before || !isEntry()) return;
    // From here on the focus shows where the player is.
    if (auto* key = _buttons[_arrowIndex].button->Owner().Get<toolkit::HandleKey>()) {
        control.SkipMove();
        control.SetIsUseHandle(true);
        _handleKeysConfigList->GoTo(*key);
    }
}

// The first group with an open form decides and ends the search. An ordinary dialog lowers the
// volume to 0.7; if that group contains the hero selection, the volume is left as it is. Only when
// both groups are empty does it return to 1.
void UIDomainForm::CheckOnlyVisual() {
    for (const std::string& groupName : _checkGroupNames) {
        bool hasHeroSelected = false;
        if (!CheckGroupHasUIForm(groupName, hasHeroSelected)) continue;
        // The choice of a hero has a light of its own.
        if (!hasHeroSelected) Scenes().SetMainlineVolume(0.7f);
        return;
    }
    Scenes().SetMainlineVolume(1);
}

// A missing group counts as empty and leaves `hasHeroSelected` untouched, so the caller has to set
// it to false beforehand.
bool UIDomainForm::CheckGroupHasUIForm(const std::string& groupName, bool& hasHeroSelected) const {
    const engine::UIGroup* group = GameEntry::UI().GetUIGroup(groupName);
    if (!group) return false;
    const auto forms = group->GetAllUIForms();
    hasHeroSelected = std::ranges::any_of(forms, [](const engine::UIForm* form) {
        // A part of the asset's name is enough, so a folder or an ending around it doesn't matter.
        return form->UIFormAssetName().find("UIHeroSelect") != std::string::npos;
    });
    return !forms.empty();
}

// What the entries do -----------------------------------------------------------------------------------------------

void UIDomainForm::Btn_StartGameEvent() {
    PlayPressed();
    UIExtension::OpenUI(EUIFormId::UIHeroSelectForm);
}

void UIDomainForm::Btn_ContinueEvent() {
    PlayPressed();
    Close();
    // Asked again at the click, because the button's visibility dates from the last `Refresh`. If
    // the run is gone, the player chooses a hero instead.
    if (Hero().HasRole) {
        Scenes().GotoMainline(false);
    } else {
        UIExtension::OpenUI(EUIFormId::UIHeroSelectForm);
    }
}

void UIDomainForm::Btn_HandBookEvent() {
    PlayPressed();
    UIExtension::OpenUI(EUIFormId::UIHandbookForm);
}

void UIDomainForm::Btn_SettingEvent() {
    PlayPressed();
    UIExtension::OpenUI(EUIFormId::UISettingForm);
}

void UIDomainForm::Btn_QuitEvent() {
    engine::Application::The().Quit();
}

// Logs in first and enters the duels from the answer, which may come much later or not at all. The
// loading sign covers the wait, and closing it cancels the request.
void UIDomainForm::Btn_ChallengeEvent() {
    PlayPressed();
    // Whoever closes the sign, or asks again, no longer waits for this answer.
    const int asked = ++m_AskedForDuels;
    // The callbacks can outlive the menu, so they hold this reference and test it before use
    // instead of capturing `this`.
    const engine::Ref<UIDomainForm> self(this);
    // Without the launch form there is no sign to show, but the login goes ahead.
    if (auto* launch = boot::UIExtension::ZorvUIInitRootForm()) {
        launch->OpenLoadingUI([self] {
            if (self) ++self->m_AskedForDuels;
        });
    }
    // More than a question: for the current request it also takes the loading sign away. An
    // outdated answer leaves the sign alone, as it may belong to a newer request.
    const auto isWaiting = [self, asked] {
        if (!self || self->m_AskedForDuels != asked) return false;
        if (auto* launch = boot::UIExtension::ZorvUIInitRootForm()) launch->CloseLoadingUI();
        return true;
    };
    const auto ready = [self, isWaiting](const engine::Json&) {
        // `isWaiting` has to come first, so that the sign closes even when the menu isn't
        // available to go on.
        if (isWaiting() && self->Available()) self->EnterPvp();
    };
    const auto failed = [isWaiting](const engine::Json& data) {
        if (!isWaiting()) return;
        UIExtension::OpenCommonDialog(GameEntry::Localization().GetString("20142") + online::WebApi::TextOf(data));
    };
    CustomGameEntry::LoginManager().LoginGameServer(ready, failed);
}

// Chooses one of three ways: the tutorial run if it isn't finished, the question when a duel run
// is already going on, or straight to the duels.
void UIDomainForm::EnterPvp() {
    if (!GameConfig::SettingData::IsTutorIsFinished()) {
        // First it is learned how to play, from the beginning.
        Scenes().IsRunForTutorial = Scenes().IsRunForTutorial || !Hero().HasRole;
        game::Runs::Start(1, 0);
        Scenes().GotoMainline(true);
    } else if (game::PvpEnemyServerDataManager::GetIsInPvpAlready()) {
        // While this is active, `ReadKeys` does nothing, and page 1 of the key list serves the two
        // answers.
        m_Trans_ChallengeContent->SetActive(true);
        _handleKeysConfigList->Init(1);
    } else {
        Scenes().GoToPvp();
    }
}

void UIDomainForm::Btn_ContinueChallengeEvent() {
    PlayPressed();
    Scenes().GoToPvp();
}

// Differs from going on with a duel run in `ForgetDuels`, which is called after `GoToPvp` has
// returned.
void UIDomainForm::Btn_NewChallengeEvent() {
    PlayPressed();
    Scenes().GoToPvp();
    game::Runs::ForgetDuels();
}

// The address is worked out at the click, so it follows the language in use at that moment.
void UIDomainForm::Btn_ReportEvent() {
    engine::Program::OpenAddress(ReportPage());
}

void UIDomainForm::Btn_QQEvent() {
    engine::Program::OpenAddress(ChatPage());
}

void UIDomainForm::Btn_SteamEvent() {
    engine::Program::OpenAddress(Pages().Store);
}

}  // namespace forms
