/*
 * Ties the windows, the sounds and the stored records of the game together. `InitGame` loads the
 * records, clears what an earlier game left and opens the board; the windows then come back here
 * through `Instance` to store a score, change the page, restart or leave. Records are written to
 * the settings as soon as they change, while the members keep a copy for the pages to read.
 */
#include "tools/cube/GameRoot.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/forms/UIButtonSuper.h"
#include "engine/core/Application.h"
#include "engine/files/SettingComponent.h"
#include "engine/motion/Tween.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/time/DateTime.h"

namespace cube {

using runtime::GameEntry;

static const engine::Part<GameRoot> Known("GameRoot", [](auto& part) {
    part("tipsWin", &GameRoot::tipsWin)("fightWin", &GameRoot::fightWin)("menuWin", &GameRoot::menuWin);
    part("bgAudio", &GameRoot::bgAudio)("uiClickAudio", &GameRoot::uiClickAudio);
    part("effectAudio", &GameRoot::effectAudio)("cleanClips", &GameRoot::cleanClips);
    part("lobbyBgClip", &GameRoot::lobbyBgClip)("fightBgClip", &GameRoot::fightBgClip);
    part("bombClip", &GameRoot::bombClip)("lightingClip", &GameRoot::lightingClip)("waveClip", &GameRoot::waveClip);
});

namespace {

// What the device remembers
constexpr const char *HasTips = "HasTips", *IsFirstLogin = "isFirstLogin", *Coin = "coin", *Score = "score",
                     *Time = "time";

constexpr int CoinsAtFirst = 8888;
constexpr int CoinsTip = 95201;

/// "2025-1-5 9:03:07"
std::string Now() {
    // The clock gives UTC, so the zone's offset is added in milliseconds before the date is split
    // up: 120 minutes add 7,200,000.
    const auto& clock = engine::Application::The().Clock();
    const auto now = runtime::DateTime::FromMilliseconds(clock.UnixMilliseconds() + clock.ZoneMinutes() * 60'000);
    return fmt::format("{}-{}-{} {}:{:02}:{:02}", now.year, now.month, now.day, now.hour, now.minute, now.second);
}

}  // namespace

void GameRoot::Created() {
    // Kept before the first opening, because the field slides away from this place and has to
    // start there again in each game.
    fightInitPos = fightWin->Owner().Position();
    // The game has its own clicks.
    for (auto* button : Owner().GetAllInChildren<boot::UIButtonSuper>(true)) button->m_ButtonUISounds.clear();
}

void GameRoot::InitGame(std::function<void(int)> exitGameEvent, int winScore, bool isInVideo) {
    Instance = this;
    IsInVideo = isInVideo;
    WinScore = winScore;
    ReadRecords();
    fightWin->ClearFight();  // of somebody who went without leaving
    menuWin->Owner().SetActive(false);
    OpenFightWindow();
    if (!GameEntry::Setting().Has(HasTips)) {
        // The hold has to come after `ClearFight`, which would lift it. The board is dealt already
        // but waits behind the help page until the player continues.
        fightWin->SetFightPuase();
        OpenMenuWindow(OpType::Help);
        GameEntry::Setting().SetInt(HasTips, 1);
        GameEntry::Setting().Save();
    }
    ExitGameEvent = std::move(exitGameEvent);
}

void GameRoot::ReadRecords() {
    auto& kept = GameEntry::Setting();
    // It is the presence of this key that counts, not its text. Without it the defaults are stored
    // first, so that the reads below find values.
    if (!kept.Has(IsFirstLogin)) {
        kept.SetText(IsFirstLogin, "Yes");
        kept.SetInt(Coin, CoinsAtFirst);
        kept.SetInt(Score, 0);
        kept.SetText(Time, "");
        kept.Save();
        OpenTipsWindow(GameEntry::Localization().GetString(CoinsTip));
    }
    mCoin = kept.GetInt(Coin);
    mScore = kept.GetInt(Score);
    mTime = kept.GetText(Time);
}

void GameRoot::UpdateRecordData(int score) {
    mCurScore = score;
    // Reaching the best score again also counts as a record and renews its time: 300 after 300 is
    // one. The current score is kept in either case, for the end page and for `ExitFight`.
    isNewRecord = score >= mScore;
    if (!isNewRecord) return;
    mScore = score;
    mTime = Now();
    GameEntry::Setting().SetInt(Score, mScore);
    GameEntry::Setting().SetText(Time, mTime);
    GameEntry::Setting().Save();
}

void GameRoot::UpdateCoinData(int coin) {
    mCoin = coin;
    GameEntry::Setting().SetInt(Coin, coin);
    GameEntry::Setting().Save();
}

void GameRoot::OpenFightWindow() {
    engine::Object& field = fightWin->Owner();
    fightWin->ShowWinScore(IsInVideo, WinScore);
    // A slide from an earlier opening may still be running and would go on moving the field after
    // it is put back.
    engine::Tween::KillAll(&field);
    field.SetPosition(fightInitPos);
    field.SetActive(true);
    engine::Tween::MoveWorldY(&field, 0, 0.5f).Ease(engine::Ease::InCirc);
    fightWin->Init();
    PlayFightBG();
}

void GameRoot::OpenMenuWindow(OpType opType) {
    menuWin->Owner().SetActive(true);
    menuWin->Init(opType);
}

void GameRoot::OpenLobbyWindow() {
    PlayLobbyBG();
    fightWin->Owner().SetActive(false);
    menuWin->Owner().SetActive(false);
    tipsWin->Owner().SetActive(true);
}

void GameRoot::OpenTipsWindow(const std::string& tips) {
    tipsWin->AddTips(tips);
}

void GameRoot::ExitFight() {
    fightWin->ClearFight();
    fightWin->Owner().SetActive(false);
    // Calls a copy, so the function stays alive even if the callback begins another game and
    // replaces `ExitGameEvent`. A player who leaves in the middle of a game hands over the score
    // of the last finished one, or 0 if there is none.
    if (const auto exit = ExitGameEvent) exit(mCurScore);
}

void GameRoot::ReStartFight() {
    // Besides emptying the board, this lifts the hold of the page that is open; `OpenFightWindow`
    // would leave it in place.
    fightWin->ClearFight();
    OpenFightWindow();
}

void GameRoot::PlayEffectAudio(const std::string& name) {
    // Names from the list are clip names themselves, while the three below stand for clips set in
    // the layout.
    if (std::ranges::count(cleanClips, name)) {
        effectAudio->clip = name;
    } else if (name == "bomb") {
        effectAudio->clip = bombClip;
    } else if (name == "lighting") {
        effectAudio->clip = lightingClip;
    } else if (name == "wave") {
        effectAudio->clip = waveClip;
    }
    effectAudio->Play();
}

void GameRoot::PlayBackground(const std::string& clip) {
    // Music that is already on goes on without a break when a game is restarted.
    if (bgAudio->clip == clip && bgAudio->IsPlaying()) return;
    bgAudio->clip = clip;
    bgAudio->loop = true;
    bgAudio->Play();
}

}  // namespace cube
