/*
 * Turns the engine clock's Unix milliseconds into calendar times for UTC, the device's zone and
 * Beijing, and formats times and durations. A zone is applied by shifting the millisecond count
 * before it is split into a date, and ToUnixTimeByDateTime takes that shift back out. The work-day
 * test formats its date and looks it up as text in two fixed lists before it falls back on the
 * weekday.
 */
#include "runtime/time/TimeUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <string_view>

#include "engine/core/Application.h"

namespace runtime {

namespace {

constexpr std::int64_t BeijingAhead = 8 * 3600 * 1000;

// Days off whatever their weekday. Entries must have the zero-padded form of DateTimeToYYMMDD,
// since they are compared as text, and the array's size must grow with the list.
constexpr std::array<std::string_view, 28> jrdate_2025{
    "2025-01-01", "2025-01-28", "2025-01-29", "2025-01-30", "2025-01-31", "2025-02-01", "2025-02-02",
    "2025-02-03", "2025-02-04", "2025-04-04", "2025-04-05", "2025-04-06", "2025-05-01", "2025-05-02",
    "2025-05-03", "2025-05-04", "2025-05-05", "2025-05-31", "2025-06-01", "2025-06-02", "2025-10-01",
    "2025-10-02", "2025-10-03", "2025-10-04", "2025-10-05", "2025-10-06", "2025-10-07", "2025-10-08"};
constexpr std::array<std::string_view, 5> txrq_2025{"2025-01-26", "2025-02-08", "2025-04-27", "2025-09-28",
                                                    "2025-11-11"};

const engine::Clock& TheClock() {
    return engine::Application::The().Clock();
}

template <class List>
bool Holds(const List& list, std::string_view date) {
    return std::find(list.begin(), list.end(), date) != list.end();
}

/// At least that many digits, a minus sign not counted.
std::string Digits(int value, int digits) {
    return fmt::format("{}{:0{}}", value < 0 ? "-" : "", std::abs(value), digits);
}

}  // namespace

DateTime TimeUtils::NowUtcTime() {
    return DateTime::FromMilliseconds(TheClock().UnixMilliseconds(), DateTime::Kind::Utc);
}

DateTime TimeUtils::NowLocalTime() {
    const std::int64_t now = TheClock().UnixMilliseconds();
    // The zone is looked up for the unshifted moment. A zone of 480 minutes adds 28,800,000 ms.
    return DateTime::FromMilliseconds(now + TheClock().ZoneMinutes(now) * 60'000LL, DateTime::Kind::Local);
}

DateTime TimeUtils::BeiJingDateTime() {
    // The kind stays Unspecified, so ToUnixTimeByDateTime would read this value in the device's
    // zone, not as UTC+8.
    return DateTime::FromMilliseconds(BeiJingTimeStampMilliseconds());
}

std::int64_t TimeUtils::BeiJingTimeStampMilliseconds() {
    return TheClock().UnixMilliseconds() + BeijingAhead;
}

std::int64_t TimeUtils::BeiJingTimeStampSeconds() {
    return BeiJingTimeStampMilliseconds() / 1000;
}

std::string TimeUtils::BeiJingTimeToString() {
    return DateTimeToString(BeiJingDateTime());
}

std::string TimeUtils::DateTimeToString(const DateTime& time) {
    return fmt::format("{:03}/{:02}/{:02} {:02}:{:02}:{:02}", time.year, time.month, time.day, time.hour, time.minute,
                       time.second);
}

std::string TimeUtils::DateTimeToYYMMDD(const DateTime& time) {
    return fmt::format("{:04}-{:02}-{:02}", time.year, time.month, time.day);
}

std::int64_t TimeUtils::ToUnixTimeByDateTime(const DateTime& time) {
    std::int64_t moment = time.ToMilliseconds();
    if (time.kind != DateTime::Kind::Utc) {
        // The zone is asked for the moment itself, since summer time may differ from today's.
        const std::int64_t near = moment - TheClock().ZoneMinutes(moment) * 60'000LL;
        // The first lookup took the clock reading for UTC and gave only a near moment; this one
        // uses the zone in force there. With 120 minutes, 12:00 becomes 10:00 UTC.
        moment -= TheClock().ZoneMinutes(near) * 60'000LL;
    }
    // Rounds down also before 1970: -1 ms gives -1, where an integer division would give 0.
    return static_cast<std::int64_t>(std::floor(static_cast<double>(moment) / 1000));
}

std::string TimeUtils::ToTimeString(double time, int strType) {
    if (!std::isfinite(time)) time = 0;
    const double whole = std::trunc(time);
    // Converting a double that doesn't fit an int is undefined, hence the clamp. 3725.5 gives
    // 3725, which splits into 01, 02 and 05, with 500 ms.
    const int s = static_cast<int>(std::clamp(whole, -2147483648.0, 2147483647.0));
    const std::string h = Digits(s / 3600, 2), m = Digits(s % 3600 / 60, 2), sec = Digits(s % 60, 2);
    // Subtracts the unclamped whole part, so the rest stays below one second even for huge times.
    const std::string ms = Digits(static_cast<int>((time - whole) * 1000), 3);
    switch (strType) {
        case 1:
            return h + ':' + m + ':' + sec + '.' + ms;
        case 2:
            return h + ':' + m + ':' + sec;
        case 3:
            return h + ':' + m;
        case 4:
            return m + ':' + sec + '.' + ms;
        case 5:
            return m + ':' + sec;
        case 6:
            return sec + '.' + ms;
        default:
            return {};
    }
}

bool TimeUtils::GetIsWorkDay(const DateTime& time) {
    const std::string date = DateTimeToYYMMDD(time);
    if (Holds(jrdate_2025, date)) return false;
    // Must come before the weekday test: 2025-01-26 is a Sunday and still a work day.
    if (Holds(txrq_2025, date)) return true;
    const int weekday = time.Weekday();
    return weekday >= 1 && weekday <= 4;
}

}  // namespace runtime
