#include "runtime/time/DateTime.h"

#include <charconv>
#include <chrono>

namespace runtime {

using namespace std::chrono;

DateTime DateTime::FromMilliseconds(std::int64_t value, Kind kind) {
    const sys_time<milliseconds> point{milliseconds(value)};
    const auto midnight = floor<days>(point);
    const year_month_day date(midnight);
    const hh_mm_ss time(point - midnight);
    return {static_cast<int>(date.year()),
            static_cast<int>(static_cast<unsigned>(date.month())),
            static_cast<int>(static_cast<unsigned>(date.day())),
            static_cast<int>(time.hours().count()),
            static_cast<int>(time.minutes().count()),
            static_cast<int>(time.seconds().count()),
            static_cast<int>(time.subseconds().count()),
            kind};
}

namespace {

year_month_day DateOf(const DateTime& time) {
    return std::chrono::year(time.year) / static_cast<unsigned>(time.month) / static_cast<unsigned>(time.day);
}

/// Takes a number of one to four digits off the front of the text.
bool Take(std::string_view& text, int& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + std::min<std::size_t>(text.size(), 4), number);
    if (error != std::errc{} || text.front() == '-') return false;
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return true;
}

bool TakeMark(std::string_view& text, std::string_view marks) {
    if (text.empty() || marks.find(text.front()) == marks.npos) return false;
    text.remove_prefix(1);
    return true;
}

}  // namespace

std::int64_t DateTime::ToMilliseconds() const {
    const auto midnight = sys_days(DateOf(*this)).time_since_epoch();
    return (midnight + hours(hour) + minutes(minute) + seconds(second) + milliseconds(millisecond)) / milliseconds(1);
}

int DateTime::Weekday() const {
    return static_cast<int>(weekday(sys_days(DateOf(*this))).c_encoding());
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    DateTime time;
    if (!Take(text, time.year) || !TakeMark(text, "-/") || !Take(text, time.month) || !TakeMark(text, "-/") ||
        !Take(text, time.day)) {
        return std::nullopt;
    }
    if (TakeMark(text, " T")) {
        if (!Take(text, time.hour) || !TakeMark(text, ":") || !Take(text, time.minute)) return std::nullopt;
        if (TakeMark(text, ":") && !Take(text, time.second)) return std::nullopt;
    }
    const bool exists = DateOf(time).ok() && time.year > 0 && time.hour < 24 && time.minute < 60 && time.second < 60;
    return text.empty() && exists ? std::optional(time) : std::nullopt;
}

}  // namespace runtime
