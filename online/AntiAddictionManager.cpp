/*
 * Checks a player's name and ID number, turns the birth date in the number into an age group, and
 * works out how much of the evening hour for minors is left. A query passes the testers' list
 * first, then local checks, and only then goes to the web service; the callback runs only on
 * success, and a dialog tells the player of a failure. The time left is a stored snapshot, so
 * CaculateLeftGameTime has to run before the text or the label can show a current value.
 */
#include "online/AntiAddictionManager.h"

#include <algorithm>
#include <tuple>

#include <fmt/format.h>

#include "boot/launch/ZorvSettingsUtils.h"
#include "boot/log/Logger.h"
#include "engine/net/Address.h"
#include "engine/text/LocalizationComponent.h"
#include "online/HttpRequestManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/time/TimeUtils.h"
#include "runtime/time/TimerComponent.h"

namespace online {

using runtime::CustomGameEntry;
using runtime::GameEntry;
using runtime::TimeUtils;
using runtime::UIExtension;

namespace {

// Texts
constexpr const char *NoName = "94812", *NoRealName = "94813", *NoNumber = "94814", *NoRealNumber = "94815",
                     *Unknown = "94816", *UnknownWithCode = "94817", *PlayedEnough = "94819";
// A number, unlike the ids above, because it goes straight to OpenTipsLocalization and not through
// Text.
constexpr int Known = 94818;

// Hours on Beijing clocks; the first is included, the second is not.
constexpr int _startTime = 20, _endTime = 21;
// Shown in place of the service's error_code when the request itself fails.
constexpr int NoAnswer = 111;

/// What the service answers.
struct IdCardResult {
    RECORD(IdCardResult);
    FIELD(std::string, realname);
    FIELD(std::string, idcard);
    FIELD(int, res);  ///< 1: they belong together
    FIELD(std::string, orderid);
};
struct IdCardResponseData {
    RECORD(IdCardResponseData);
    FIELD(int, error_code);
    FIELD(std::string, reason);
    // May be absent, so it is tested before res is read.
    FIELD(std::optional<IdCardResult>, result);
};

// Without the asset this gives default settings, whose list of testers is empty.
IdCardSettings Settings() {
    const auto set = boot::ZorvSettingsUtils::GetSingletonAssetsByResources<IdCardSettings>("Settings/IdCardSettings");
    return set ? *set : IdCardSettings();
}

std::string Text(const char* id) {
    return GameEntry::Localization().GetString(id);
}

// True for an empty text as well, so callers have to rule that out first.
bool IsDigits(const std::string& text) {
    return text.find_first_not_of("0123456789") == std::string::npos;
}

// 18 and up is adult, 16 and 17 lessEighteen, 8 to 15 lessSixteen; anything lower, -1 included, is
// lessEight.
AgeType TypeOf(int age) {
    return age > 17   ? AgeType::adult
           : age > 15 ? AgeType::lessEighteen
           : age > 7  ? AgeType::lessSixteen
                      : AgeType::lessEight;
}

// Asked only once name and number have matched the list; a listed name other than these three
// counts as adult.
AgeType TypeOfTester(const std::string& name) {
    if (name == "未成年1") return AgeType::lessEighteen;
    if (name == "未成年2") return AgeType::lessSixteen;
    return name == "未成年3" ? AgeType::lessEight : AgeType::adult;
}

}  // namespace

void AntiAddictionManager::InitAndShowLoginTips(const std::function<void(bool mayPlay)>& callback) {
    ClearTimer();
    if (callback) callback(true);
}

// Who he is ---------------------------------------------------------------------------------------------------------

int AntiAddictionManager::CalculateAge(const std::string& idCard) {
    // Characters 6 to 13 hold the birth date as year, month and day. The length is tested first,
    // so that substr stays within the text.
    constexpr std::size_t Length = 18, Year = 6, Month = 10, Day = 12, End = 14;
    if (idCard.size() != Length || !IsDigits(idCard.substr(Year, End - Year))) return -1;
    const auto born = runtime::DateTime::Parse(
        fmt::format("{}-{}-{}", idCard.substr(Year, 4), idCard.substr(Month, 2), idCard.substr(Day, 2)));
    if (!born || born->year < 1900 || born->year > TimeUtils::NowLocalTime().year) return -1;
    const auto now = TimeUtils::BeiJingDateTime();
    // Month is compared before day, and the birthday itself counts. Born on 2010-09-15, a player
    // is 2024 - 2010 - 1 = 13 on 2024-09-14 and 14 a day later.
    const bool hadBirthday = std::tie(now.month, now.day) >= std::tie(born->month, born->day);
    return now.year - born->year - (hadBirthday ? 0 : 1);
}

void AntiAddictionManager::QueryIdCard(const std::string& name, const std::string& idCard,
                                       std::function<void(AgeType)> callback) {
    const IdCardSettings settings = Settings();
    const auto tester = settings._whiteList.find(name);
    if (tester != settings._whiteList.end() && tester->second == idCard) {
        callback(TypeOfTester(name));
        return;
    }
    // The order decides which message appears, and only the first one does. An empty name would
    // pass as digits, and an empty number would give -1, so both are tested before those checks.
    const char* wrong = name.empty()                 ? NoName
                        : IsDigits(name)             ? NoRealName
                        : idCard.empty()             ? NoNumber
                        : CalculateAge(idCard) == -1 ? NoRealNumber
                                                     : nullptr;
    if (wrong) {
        ShowDialog(Text(wrong));
        return;
    }
    const auto refuse = [](int code) { ShowDialog(Text(UnknownWithCode) + std::to_string(code)); };
    // Holds copies of callback and refuse, so it doesn't depend on the locals of this call when
    // the answer comes.
    const std::function<void(const IdCardResponseData&)> answered = [callback, refuse](const IdCardResponseData& data) {
        boot::Logger::Info(fmt::format("error_code:{}", data.error_code));
        if (data.error_code != 0) {
            refuse(data.error_code);
        } else if (!data.result || data.result->res != 1) {
            ShowDialog(Text(Unknown));
        } else {
            UIExtension::OpenTipsLocalization(Known);
            // The age comes from the number in the answer, not from the one typed in.
            callback(TypeOf(CalculateAge(data.result->idcard)));
        }
    };
    // Name and number are typed by the player, so they are escaped to stay within their own
    // parameters.
    CustomGameEntry::Get<HttpRequestManager>().HttpGetRequest(
        fmt::format("{}/idcard/query?key={}&idcard={}&realname={}&orderid=", settings.Address,
                    engine::EscapeQuery(settings.Key), engine::EscapeQuery(idCard), engine::EscapeQuery(name)),
        answered, [refuse] { refuse(NoAnswer); });
}

void AntiAddictionManager::ShowDialog(const std::string& content, std::function<void()> callback) {
    const auto pressed = [callback](const engine::Value&) {
        if (callback) callback();
    };
    UIExtension::OpenCommonDialog(content, pressed, nullptr, false, 0, "", true, false);
}

// When he may play --------------------------------------------------------------------------------------------------

int AntiAddictionManager::LeftGameTimeAt(const runtime::DateTime& now) {
    if (TimeUtils::GetIsWorkDay(now) || now.hour < _startTime || now.hour >= _endTime) return 0;
    // At 20:30:00 this is 3600 - 1800 - 0 = 1800; it runs from 3600 at 20:00:00 down to 1 at
    // 20:59:59.
    return (_endTime - now.hour) * 3600 - now.minute * 60 - now.second;
}

bool AntiAddictionManager::GetIsInGameTime() {
    return LeftGameTimeAt(TimeUtils::BeiJingDateTime()) > 0;
}

void AntiAddictionManager::CaculateLeftGameTime() {
    _leftGameTime = LeftGameTimeAt(TimeUtils::BeiJingDateTime());
}

// 1800 seconds give 0, 30 and 0, hence "00:30:00".
std::string AntiAddictionManager::GetGameTimeStr() const {
    return fmt::format("{:02}:{:02}:{:02}", _leftGameTime / 3600, _leftGameTime / 60 % 60, _leftGameTime % 60);
}

// Writes the stored time once, at the moment the label is set.
void AntiAddictionManager::SetCountDown(engine::Label* label) {
    _countDownLabel = label;
    if (label) label->SetText(GetGameTimeStr());
}

void AntiAddictionManager::StartTimer() {
    // Otherwise the old id would be overwritten and that timer could no longer be cancelled.
    ClearTimer();
    _timerId = GameEntry::Timer().AddRepeatedTimer(1, 0, engine::On<&AntiAddictionManager::UpdateAndCheckTime>(this));
}

void AntiAddictionManager::ClearTimer() {
    // -1 means that no timer runs. The id is reset as it is handed over, so a second call does
    // nothing.
    if (_timerId != -1) GameEntry::Timer().CancelTimer(std::exchange(_timerId, -1));
}

void AntiAddictionManager::_kickoutPlayer() {
    ClearTimer();
    // Quit waits for the button; until then the clock stands at speed 0.
    ShowDialog(Text(PlayedEnough), [] { engine::Application::The().Quit(); });
    engine::Application::The().Clock().SetSpeed(0);
}

}  // namespace online
