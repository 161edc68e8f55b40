#pragma once

#include <string>

#include <fmt/format.h>

#include "boot/log/ColorType.h"
#include "boot/util/TypeUtils.h"
#include "engine/core/TypeName.h"
#include "engine/math/Color.h"

namespace boot {

/// The game's log. Lines are rich text, coloured by level; warnings, errors and fatal ones name the calls that led to
/// them. Never log a token, a password, an identity, or the values of request headers.
///
/// A message first passes the engine's log, which drops what lies below its level and hands the rest to
/// `ZorvLogHelper`. That one calls here again with `isSystem` set, which writes the line. The forms with a type put its
/// name in front: `Logger::Warning<PokerManager>("no card")`.
class Logger {
public:
    enum class LogLevel { DEBUG, INFO, ASSERT, WARNING, ERROR, FATAL };

    static void Debug(const std::string& message, bool isSystem = false);
    static void Info(const std::string& message, bool isSystem = false);
    static void Warning(const std::string& message, bool isSystem = false);
    static void Error(const std::string& message, bool isSystem = false);
    static void Fatal(const std::string& message, bool isSystem = false);
    /// Written at once, whatever the level of the engine's log.
    static void Assert(const std::string& message, bool isSystem = false);

    template <class T>
    static void Debug(const std::string& message, bool isSystem = false) {
        Debug(Tag<T>() + message, isSystem);
    }
    template <class T>
    static void Info(const std::string& message, bool isSystem = false) {
        Info(Tag<T>() + message, isSystem);
    }
    template <class T>
    static void Warning(const std::string& message, bool isSystem = false) {
        Warning(Tag<T>() + message, isSystem);
    }
    template <class T>
    static void Error(const std::string& message, bool isSystem = false) {
        Error(Tag<T>() + message, isSystem);
    }
    template <class T>
    static void Fatal(const std::string& message, bool isSystem = false) {
        Fatal(Tag<T>() + message, isSystem);
    }
    template <class T>
    static void Assert(const std::string& message, bool isSystem = false) {
        Assert(Tag<T>() + message, isSystem);
    }

    /// Formats the line and writes it to the console's channel for the level.
    static void OutLog(LogLevel logLevel, const std::string& message, bool isSystem);
    /// The formatted line, valid until the next one.
    static const std::string& GetStringByColor(LogLevel logLevel, const std::string& logString);

    /// Six digits, "0000ff".
    static std::string GetColor(ColorType colorType);
    /// An info message whose first line has that colour.
    static void ColorInfo(ColorType colorType, const std::string& message);
    static void ColorInfo(const engine::Color& color, const std::string& message);
    static void ProtoColorInfo(ColorType colorType, int protoId, const std::string& message);

    /// A line from start to end, or from start along `end`, drawn over the scene for this frame.
    static void DrawLine(float startX, float startY, float startZ, float endX, float endY, float endZ,
                         const engine::Color& color);
    static void DrawRay(float startX, float startY, float startZ, float endX, float endY, float endZ,
                        const engine::Color& color);

    /// Writes the elements of an array or a list, a line each, without null ones; a dictionary as one text; an empty
    /// line for anything else.
    template <class T>
    static void DebugArray(const T& object) {
        std::string text;
        if constexpr (TypeUtils::IsArray<T>() || TypeUtils::IsList<T>()) {
            for (const auto& element : object) {
                if constexpr (requires {
                                  *element;
                                  static_cast<bool>(element);
                              }) {
                    if (element) text += TextOf(*element) + "\n";
                } else {
                    text += TextOf(element) + "\n";
                }
            }
        } else if constexpr (TypeUtils::IsDictionary<T>()) {
            for (const auto& [key, value] : object) {
                text += (text.empty() ? "{" : ", ") + TextOf(key) + ": " + TextOf(value);
            }
            text += text.empty() ? "{}" : "}";
        }
        Debug(text, true);
    }

private:
    template <class T>
    static const std::string& Tag() {
        static const std::string tag = engine::SimpleNameOf(typeid(T)) + ":";
        return tag;
    }
    template <class T>
    static std::string TextOf(const T& value) {
        if constexpr (fmt::is_formattable<T>::value) {
            return fmt::format("{}", value);
        } else {
            return engine::SimpleNameOf(typeid(value));
        }
    }
};

}  // namespace boot
