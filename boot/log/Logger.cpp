#include "boot/log/Logger.h"

#include <string_view>

#include "engine/core/CallStack.h"
#include "engine/core/DebugLines.h"
#include "engine/core/Log.h"
#include "engine/data/Text.h"

namespace boot {

using engine::Log;
using engine::LogChannel;

namespace {

struct Style {
    std::string_view color;
    std::string_view label;
    LogChannel channel;
    bool callStack;
};

constexpr std::string_view TagColor = "#1E90FF";

/// By `LogLevel`.
constexpr Style Styles[] = {
    {"bebebe", "><b>[DEBUG] ► </b> ", LogChannel::Normal, false},
    {"ffffff", "><b>[INFO] ► </b> ", LogChannel::Normal, false},
    {"00ff00", "><b>[ASSERT] ► </b> ", LogChannel::Normal, false},
    {"ffff00", "><b>[WARNING] ► </b> ", LogChannel::Warning, true},
    {"ff4500", "><b>[ERROR] ► </b> ", LogChannel::Error, true},
    {"ee82ee", "><b>[FATAL] ► </b> ", LogChannel::Error, true},
};

}  // namespace

void Logger::Debug(const std::string& message, bool isSystem) {
    isSystem ? OutLog(LogLevel::DEBUG, message, true) : Log::Write(engine::LogLevel::Debug, message);
}
void Logger::Info(const std::string& message, bool isSystem) {
    isSystem ? OutLog(LogLevel::INFO, message, true) : Log::Write(engine::LogLevel::Info, message);
}
void Logger::Warning(const std::string& message, bool isSystem) {
    isSystem ? OutLog(LogLevel::WARNING, message, true) : Log::Write(engine::LogLevel::Warning, message);
}
void Logger::Error(const std::string& message, bool isSystem) {
    isSystem ? OutLog(LogLevel::ERROR, message, true) : Log::Write(engine::LogLevel::Error, message);
}
void Logger::Fatal(const std::string& message, bool isSystem) {
    isSystem ? OutLog(LogLevel::FATAL, message, true) : Log::Write(engine::LogLevel::Fatal, message);
}
void Logger::Assert(const std::string& message, bool isSystem) {
    OutLog(LogLevel::ASSERT, message, isSystem);
}

void Logger::OutLog(LogLevel logLevel, const std::string& message, bool) {
    if (!Log::IsHeard()) return;
    const Style& style = Styles[static_cast<int>(logLevel)];
    std::string text = GetStringByColor(logLevel, message);
    if (style.callStack) {
        text += '\n';
        for (const engine::StackFrame* frame : engine::CallStack()) {
            text.append("[").append(frame->type).append("::").append(frame->method).append("\n");
        }
    }
    Log::Print(style.channel, text);
}

const std::string& Logger::GetStringByColor(LogLevel logLevel, const std::string& logString) {
    static std::string line;
    const Style& style = Styles[static_cast<int>(logLevel)];
    const std::string_view text = logString;
    const std::size_t end = text.find('\n');
    line.clear();
    line.append("<color=").append(TagColor).append("><b>[ZORV] ► </b></color><color=#").append(style.color);
    line.append(style.label).append(engine::Trimmed(text.substr(0, end))).append("</color>");
    if (end != std::string_view::npos) {
        line.append("<color=#").append(style.color).append(">");
        line.append(engine::Trimmed(text.substr(end + 1))).append("</color>");
    }
    return line;
}

std::string Logger::GetColor(ColorType colorType) {
    return fmt::format("{:06x}", static_cast<std::uint32_t>(colorType));
}

void Logger::ColorInfo(ColorType colorType, const std::string& message) {
    const std::size_t end = std::min(message.find('\n'), message.size());
    Info("<color=#" + GetColor(colorType) + "> " + message.substr(0, end) + "</color>" + message.substr(end));
}

void Logger::ColorInfo(const engine::Color& color, const std::string& message) {
    const std::size_t end = std::min(message.find('\n'), message.size());
    Info(fmt::format("<color=#{0}>color : '#{0}'   {1}</color>{2}", color.ToHex(), message.substr(0, end),
                     message.substr(end)));
}

void Logger::ProtoColorInfo(ColorType colorType, int protoId, const std::string& message) {
    Info(fmt::format("<color=#{0}> protoId:'{1}'</color>  {2}", GetColor(colorType), protoId, message));
}

void Logger::DrawLine(float startX, float startY, float startZ, float endX, float endY, float endZ,
                      const engine::Color& color) {
    engine::Get<engine::DebugLines>().Add({startX, startY, startZ}, {endX, endY, endZ}, color);
}

void Logger::DrawRay(float startX, float startY, float startZ, float endX, float endY, float endZ,
                     const engine::Color& color) {
    DrawLine(startX, startY, startZ, startX + endX, startY + endY, startZ + endZ, color);
}

}  // namespace boot
