#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string_view>

namespace runtime {

/// A date and a time of day, as a calendar and a clock show them, with the zone they are meant in.
struct DateTime {
    enum class Kind { Unspecified, Utc, Local };

    int year = 1, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0, millisecond = 0;
    Kind kind = Kind::Unspecified;

    bool operator==(const DateTime&) const = default;

    /// What a clock shows that many milliseconds after 1970-01-01 00:00, and back. No zone is applied.
    static DateTime FromMilliseconds(std::int64_t milliseconds, Kind kind = Kind::Unspecified);
    std::int64_t ToMilliseconds() const;
    /// 0 is Sunday.
    int Weekday() const;

    /// "2025-01-05", "2025/1/5 9:03", "2025-01-05T09:03:07"; nothing for other texts and for dates that don't exist.
    static std::optional<DateTime> Parse(std::string_view text);
};

}  // namespace runtime
