#pragma once

#include <functional>
#include <string>

#include "engine/core/Value.h"
#include "engine/data/Enum.h"
#include "engine/data/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"
#include "runtime/time/DateTime.h"

namespace online {

/// How old a player is, for the rules on minors.
ENUM(AgeType, notSet, lessEight, lessSixteen, lessEighteen, adult);

/// Who knows the names behind ID numbers: "Settings/IdCardSettings". Without an address nobody is asked.
struct IdCardSettings : engine::Shared {
    using Identities = std::map<std::string, std::string>;

    RECORD(IdCardSettings);
    FIELD(std::string, Address);
    FIELD(std::string, Key);
    /// Names and numbers that testers may give, which nobody is asked about.
    FIELD(Identities, _whiteList);
};

/// Who a player is, how old, and whether he may play now: minors may for an hour on some evenings.
///
/// The rules are switched off: everybody may play, and nothing here is asked for but by the form for accounts.
class AntiAddictionManager : public engine::FrameworkComponent {
public:
    /// Tells at once whether the game may begin.
    void InitAndShowLoginTips(const std::function<void(bool mayPlay)>& callback);

    /// Asks who has that ID number. The callback hears how old he is. When it isn't he, or can't be, the player is told
    /// instead.
    void QueryIdCard(const std::string& name, const std::string& idCard, std::function<void(AgeType)> callback);
    /// In whole years; -1 for what is no ID number.
    static int CalculateAge(const std::string& idCard);

    // The hour in which minors may play
    /// The seconds that are left of it when clocks in Beijing show this; 0 outside of it.
    static int LeftGameTimeAt(const runtime::DateTime& now);
    static bool GetIsInGameTime();
    /// As of the last `CaculateLeftGameTime`.
    int GetLeftGameTimeSec() const { return _leftGameTime; }
    void CaculateLeftGameTime();
    /// "00:30:00"
    std::string GetGameTimeStr() const;
    /// Where the player sees it; null for nowhere.
    void SetCountDown(engine::Label* label);
    void StartTimer();
    void ClearTimer();

    /// It is over: the game stands still, and ends when the player has read why.
    void _kickoutPlayer();
    /// A notice with one button.
    static void ShowDialog(const std::string& content, std::function<void()> callback = {});

private:
    void UpdateAndCheckTime() { ClearTimer(); }

    int _timerId = -1;
    int _leftGameTime = 0;
    engine::Ref<engine::Label> _countDownLabel;
};

}  // namespace online
