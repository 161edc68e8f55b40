#pragma once

#include <cstdint>
#include <string>

#include "runtime/time/DateTime.h"

namespace runtime {

/// Dates and times of day. Beijing time is UTC+8 all year round. The engine's clock is the only source of time.
struct TimeUtils {
    static DateTime NowUtcTime();
    static DateTime NowLocalTime();
    static DateTime BeiJingDateTime();
    /// Time since 1970-01-01 00:00 as a clock in Beijing shows it: 8 hours more than Unix time.
    static std::int64_t BeiJingTimeStampMilliseconds();
    static std::int64_t BeiJingTimeStampSeconds();
    static std::string BeiJingTimeToString();

    /// "2025/01/05 09:03:07"
    static std::string DateTimeToString(const DateTime& dateTime);
    /// "2025-01-05"
    static std::string DateTimeToYYMMDD(const DateTime& dateTime);
    /// In seconds. What isn't marked as UTC is read in the device's time zone.
    static std::int64_t ToUnixTimeByDateTime(const DateTime& dateTime);

    /// A duration in seconds as h:m:s.ms (1), h:m:s (2), h:m (3), m:s.ms (4), m:s (5) or s.ms (6); else empty. The
    /// parts that a layout leaves out are dropped, not carried over.
    static std::string ToTimeString(double time, int strType);

    /// Monday to Thursday, but for the public holidays and the make-up work days of 2025.
    static bool GetIsWorkDay(const DateTime& time);
};

}  // namespace runtime
