#include "online/ErrorLogger.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/files/Program.h"
#include "online/HttpRequestManager.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "online/WebApi.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/time/TimeUtils.h"

namespace online {

using boot::Logger;
using runtime::CustomGameEntry;

namespace {

constexpr std::size_t MAX_LOG_COUNT = 20;
constexpr int _Frequent = 5;

/// Where the game and its saves lie tells the player's name on this machine.
std::string WithoutFolders(std::string text) {
    for (const std::string& folder : {engine::Program::PersistentFolder(), engine::Program::DataFolder()}) {
        for (std::size_t at; (at = text.find(folder)) != std::string::npos;) text.replace(at, folder.size(), "…");
    }
    return text;
}

}  // namespace

void ErrorLogger::Listen() {
    _lastLogStrings.clear();
    // Whoever writes a line may be in the middle of anything.
    m_Listening = engine::Log::Listen([this](engine::LogChannel channel, const std::string& text) {
        if (channel == engine::LogChannel::Error && text.find(BAN_REPORT) == std::string::npos) m_New.push_back(text);
    });
}

void ErrorLogger::Step() {
    if (!CustomGameEntry::Get<HttpRequestManager>().HasServer()) {
        m_Listening = nullptr;
        return;
    }
    if (!m_Listening) Listen();
    if (_perSec <= 0 && _lastLogCount <= _Frequent) {
        _lastLogCount = 0;
        _perSec = 1;
    }
    if (_perSec > 0) _perSec -= engine::Application::The().Clock().Delta(engine::TimeKind::Game);
    for (const std::string& text : std::exchange(m_New, {})) Report(WithoutFolders(text));
}

void ErrorLogger::Report(const std::string& text) {
    if (std::ranges::count(_lastLogStrings, text) > 0) {
        Logger::Debug("ErrorLogger禁止上报");
        return;
    }
    if (_lastLogStrings.size() == MAX_LOG_COUNT) _lastLogStrings.pop_front();
    _lastLogStrings.push_back(text);
    if (++_lastLogCount > _Frequent) {
        Logger::Debug("ErrorLogger上报太过频繁");
        return;
    }
    // The calls that led there begin behind the last line's colour.
    constexpr std::string_view End = "</color>\n";
    const std::size_t end = std::min(text.rfind(End), text.size());
    const auto now = runtime::TimeUtils::NowLocalTime();
    engine::Json ErrorLogData;
    ErrorLogData.Set(
        "exception",
        fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02} Platform: {} ClientType: {} UUID: {} Message: {}"
                    "\nStackTrace: {}",
                    now.year, now.month, now.day, now.hour, now.minute, now.second, engine::Program::Platform(),
                    static_cast<int>(CustomGameEntry::Get<SDKManager>().SDK().GetClientType()),
                    CustomGameEntry::Get<LoginManager>().Uuid, text.substr(0, end),
                    text.substr(std::min(end + End.size(), text.size()))));
    CustomGameEntry::Get<WebApi>().report_exception("vantokrise error:" + ErrorLogData.Write());
}

}  // namespace online
