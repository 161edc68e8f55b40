#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/math/Vector.h"
#include "tools/cube/AudioPlayer.h"
#include "tools/cube/HandleFightWindow.h"
#include "tools/cube/HandleMenuWindow.h"
#include "tools/cube/HandleTipsWindow.h"

/// A small game of its own: click groups of cubes away before the time is up. It knows nothing of the card game.
///
/// Whoever shows its layout begins it with `GameRoot::InitGame`. `GameRoot` holds records and sounds together with its
/// three windows: the board (`HandleFightWindow`), the pages before it (`HandleMenuWindow`), and short messages
/// (`HandleTipsWindow`).
namespace cube {

class GameRoot : public engine::Component {
public:
    /// The one that was begun last.
    static inline engine::Ref<GameRoot> Instance;

    /// When the player leaves, `exitGameEvent` is told the score of the last game that he finished. Played in a video,
    /// a game can't be paused, and is won with `winScore` points.
    void InitGame(std::function<void(int score)> exitGameEvent, int winScore, bool isInVideo);
    bool IsInVideo = false;
    int WinScore = 0;

    void OpenFightWindow();
    void OpenMenuWindow(OpType opType);
    void OpenLobbyWindow();
    /// Shown when those before it have gone.
    void OpenTipsWindow(const std::string& tips);

    void ExitFight();
    void ReStartFight();
    /// After a pause.
    void SetFightRun() { fightWin->SetFightRun(); }

    // Records, which the device keeps
    void UpdateRecordData(int score);
    void UpdateCoinData(int coin);
    int MCoin() const { return mCoin; }
    /// The best score, and when it was made.
    int MScore() const { return mScore; }
    const std::string& MTime() const { return mTime; }
    /// Of the last game that was finished, and whether it was the best.
    int MCurScore() const { return mCurScore; }
    bool IsNewRecord() const { return isNewRecord; }

    void PlayUIClick() { uiClickAudio->Play(); }
    /// One of the effects by its name; the last one again for any other name.
    void PlayEffectAudio(const std::string& name);
    void PlayLobbyBG() { PlayBackground(lobbyBgClip); }
    void PlayFightBG() { PlayBackground(fightBgClip); }

    // From the layout
    engine::Ref<HandleTipsWindow> tipsWin;
    engine::Ref<HandleFightWindow> fightWin;
    engine::Ref<HandleMenuWindow> menuWin;
    engine::Ref<AudioPlayer> bgAudio, uiClickAudio, effectAudio;
    std::string lobbyBgClip, fightBgClip, bombClip, lightingClip, waveClip;
    std::vector<std::string> cleanClips;

    void Created() override;

private:
    void ReadRecords();
    void PlayBackground(const std::string& clip);

    std::function<void(int)> ExitGameEvent;
    int mCoin = 0, mScore = 0, mCurScore = 0;
    std::string mTime;
    bool isNewRecord = false;
    engine::Vector3 fightInitPos;
};

}  // namespace cube
