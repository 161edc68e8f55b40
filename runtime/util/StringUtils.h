#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"
#include "runtime/time/DateTime.h"

namespace runtime {

/// Tolerant reading, splitting and checking of texts. Nothing here fails: what can't be read gives 0 or a default.
/// Numbers are read the same in every language: blanks around them and a sign may stand, the decimal mark is a point.
struct StringUtils {
    static std::int32_t ToInt(std::string_view value);
    static std::int64_t ToLong(std::string_view value);
    static std::int16_t ToShort(std::string_view value);
    static float ToFloat(std::string_view value);
    static double ToDouble(std::string_view value);

    /// The pieces between the separators as numbers, empty ones left out; a piece that is no number gives the default.
    static std::vector<std::int32_t> ToInts(std::string_view value, std::string_view strSplit,
                                            std::int32_t defValue = 0);
    static std::vector<std::int64_t> ToLongs(std::string_view value, std::string_view strSplit,
                                             std::int64_t defValue = 0);
    static std::vector<std::int16_t> ToShorts(std::string_view value, std::string_view strSplit,
                                              std::int16_t defValue = 0);
    static std::vector<float> ToFloats(std::string_view value, std::string_view strSplit, float defValue = 0);
    static std::vector<double> ToDoubles(std::string_view value, std::string_view strSplit, double defValue = 0);

    static std::vector<std::string> ToStrings(std::string_view value, std::string_view strSplit) {
        return SplitRemoveEmpty(value, strSplit);
    }
    static std::vector<std::string> SplitRemoveEmpty(std::string_view value, std::string_view strSplit);
    /// All pieces, empty ones too; nothing for an empty text.
    static std::optional<std::vector<std::string>> SplitString(std::string_view value, std::string_view strSplit);

    static bool IsNullOrEmpty(std::string_view value) { return value.empty(); }
    static std::string Replace(std::string_view value, std::string_view oldchar, std::string_view newchar);
    /// Takes out, or finds, the marks that have a meaning in commands, queries and paths. No safeguard by itself.
    static std::string ReplaceBadChar(std::string_view value);
    static bool ChkBadChar(std::string_view value);

    /// A whole number of at most ten characters without blanks; of ten, only one that starts with 0 or 1.
    static int StrToInt(const engine::Value& strValue, int defValue = -1);
    static DateTime StrToDateTime(const engine::Value& strValue, DateTime defValue);

    static bool IsNumber(std::string_view value);
    static bool IsURL(std::string_view value);
    static bool IsPhoneNumber(std::string_view value);
    static bool IsIdentityNumber(std::string_view value);
    static bool IsValidEmail(std::string_view value);

    static std::string ToLowerCase(std::string_view value) { return ToToLowerFirst(value); }
    static std::string ToUpperFirst(std::string_view value);
    static std::string ToToLowerFirst(std::string_view value);
};

}  // namespace runtime
