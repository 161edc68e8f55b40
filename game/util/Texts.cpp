#include "game/util/Texts.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <limits>

#include "boot/log/Logger.h"
#include "engine/core/Flow.h"
#include "engine/core/Random.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/time/TimeUtils.h"
#include "runtime/util/StringUtils.h"

namespace game {

namespace {

constexpr bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

engine::Task<> CallLater(int frames, engine::Handler<void()> callback) {
    for (; frames > 0; --frames) co_await engine::NextFrame();
    callback();
}

}  // namespace

std::string Util::FormatInt(float amount) {
    constexpr float TenThousand = 1e4f, HundredMillion = 1e8f;
    if (amount > HundredMillion) return fmt::format("{:.0f}亿", std::floor(amount / HundredMillion));
    if (amount > TenThousand) return fmt::format("{:.0f}万", std::floor(amount / TenThousand));
    return fmt::format("{}", amount);
}

std::string Util::NumberToChinese(int number) {
    constexpr std::array Digits{"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    // Each group of four digits ends with its own word.
    constexpr std::array Places{"", "十", "百", "千", "万", "十", "百", "千", "亿", "十"};
    if (number < 0) return "";
    std::string text;
    for (std::size_t place = 0; place == 0 || number > 0; ++place, number /= 10) {
        const int digit = number % 10;
        if (place % 4 == 0 || digit > 0) text = std::string(Digits[digit]) + Places[place] + text;
    }
    return text;
}

float Util::KeepTwoDecimalFloat(float num) {
    return static_cast<float>(std::nearbyint(static_cast<double>(num) * 100) / 100);
}

int Util::GetAmountByFloat(float amount) {
    // The bounds are floats, and so is the next one above an int's largest value.
    constexpr float Least = -2147483648.0f, TooMuch = 2147483648.0f;
    if (!(amount >= Least)) return std::isnan(amount) ? 0 : std::numeric_limits<int>::min();
    if (amount >= TooMuch) return std::numeric_limits<int>::max();
    const int whole = static_cast<int>(amount);
    const float chance = amount - static_cast<float>(whole);
    return whole + (engine::RandomOf(engine::RandomStream::General).Range(0.0f, 1.0f) < chance ? 1 : 0);
}

std::vector<int> Util::StringToIntArray(std::string_view input) {
    std::vector<int> numbers;
    for (auto at = input.begin(); (at = std::find_if(at, input.end(), IsDigit)) != input.end();) {
        const auto end = std::find_if_not(at, input.end(), IsDigit);
        int number = std::numeric_limits<int>::max();
        std::from_chars(&*at, &*at + (end - at), number);
        numbers.push_back(number);
        at = end;
    }
    return numbers;
}

void Util::ToastByCode(int code, bool isError) {
    runtime::UIExtension::ToastByCode(code, isError);
}

std::string Util::JsonStringFormat(std::string_view sourceJson) {
    constexpr std::ptrdiff_t Longest = 8000;
    const auto beginsCharacter = [](char byte) { return (byte & 0xC0) != 0x80; };
    if (std::ranges::count_if(sourceJson, beginsCharacter) > Longest) return std::string(sourceJson);
    std::string text;
    std::size_t level = 0;
    const auto newLine = [&] { text += '\n' + std::string(level, '\t'); };
    for (std::size_t i = 0; i < sourceJson.size(); ++i) {
        const char c = sourceJson[i];
        const bool opens = c == '{' || c == '[', closes = c == '}' || c == ']';
        if (opens) ++level;
        if (closes) {
            if (level > 0) --level;
            newLine();
        }
        text += c;
        const bool comma = !opens && i + 1 < sourceJson.size() && sourceJson[i + 1] == ',';
        if (comma) text += sourceJson[++i];
        if (opens || closes || comma) newLine();
    }
    return text;
}

void Util::SetStopWordsDic() {
    StopWordsDic.clear();
    const auto words = runtime::StringUtils::SplitString(runtime::BusinessConstants::StopWords::stopWords(), "、");
    if (words) StopWordsDic.insert(words->begin(), words->end());
}

void Util::DelayExecuteWithFrame(int frame, engine::Handler<void()> callback) {
    engine::Detach(CallLater(frame, std::move(callback)));
}

TimeStampConverter::TimeStampConverter(std::int64_t time) : _time(runtime::TimeUtils::NowLocalTime()) {
    constexpr std::int64_t Beijing = 8 * 3600, FirstSecond = -62135596800, LastSecond = 253402300799;
    if (time < FirstSecond - Beijing || time > LastSecond - Beijing) {
        boot::Logger::Error(fmt::format("No date is {} seconds from the start of 1970", time));
        return;
    }
    _time = runtime::DateTime::FromMilliseconds((time + Beijing) * 1000);
}

}  // namespace game
