#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include <fmt/format.h>

#include "engine/core/Handler.h"
#include "runtime/time/DateTime.h"
#include "ui/toolkit/text/GetStringByLocalization.h"

/// Numbers, texts and dates.
namespace game {
namespace Util {

// Numbers
/// In whole "亿" or "万" when it is more than one of them.
std::string FormatInt(float amount);
/// 305 is "三百五"; empty for a negative number.
std::string NumberToChinese(int number);
/// Halves go to the even neighbour.
float KeepTwoDecimalFloat(float num);
/// A whole number has none.
constexpr int KeepTwoDecimal(int num) {
    return num;
}
/// The fraction is the chance of one more: 2.25 gives 3 once in four times.
int GetAmountByFloat(float amount);
/// All runs of digits in the text. One that is too large for an int gives the largest.
std::vector<int> StringToIntArray(std::string_view input);

// Texts
/// `color` in hexadecimal digits, without "#".
template <class T>
std::string ChangeRichTextColor(const T& text, std::string_view color) {
    return fmt::format("<#{}>{}</color>", color, text);
}
template <class T>
std::string ShowTextByCondition(const T& amount, bool isSatisfyCondition, std::string_view satisfyConditionColor,
                                std::string_view notSatisfyConditionColor) {
    return ChangeRichTextColor(amount, isSatisfyCondition ? satisfyConditionColor : notSatisfyConditionColor);
}
using toolkit::GetStringByLocalization;
/// Whether it begins and ends as a JSON object does.
inline bool IsServerNormalDataStr(std::string_view str) {
    return str.starts_with('{') && str.ends_with('}');
}
/// Tells the player what a code of the server means.
void ToastByCode(int code, bool isError = false);
/// JSON with a line for each member, for the log. It takes brackets and commas within texts for structure, and leaves
/// more than 8000 characters as they are.
std::string JsonStringFormat(std::string_view sourceJson);

/// The words that players' own texts shouldn't be; none before `SetStopWordsDic`.
inline std::set<std::string> StopWordsDic;
void SetStopWordsDic();
/// Whether the whole text is one of them.
inline bool CheckStopWords(const std::string& sentence) {
    return StopWordsDic.contains(sentence);
}

/// Calls it after so many frames; with 0 or less, at once.
void DelayExecuteWithFrame(int frame, engine::Handler<void()> callback);

}  // namespace Util

/// The date and the time of day that a clock in Beijing shows so many seconds after the start of 1970 in UTC. A date
/// beyond the calendar is logged, and the present one stands in its place.
class TimeStampConverter {
public:
    explicit TimeStampConverter(std::int64_t time);

    int Year() const { return _time.year; }
    int Month() const { return _time.month; }
    int Day() const { return _time.day; }
    int Hour() const { return _time.hour; }
    int Minute() const { return _time.minute; }
    const runtime::DateTime& Time() const { return _time; }

private:
    runtime::DateTime _time;
};

}  // namespace game
