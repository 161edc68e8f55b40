#include <cstdio>
#include <optional>
#include <sstream>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/data/Text.h"
#include "engine/draw/Screen.h"
#include "engine/files/Files.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"

namespace engine {

namespace {

constexpr double Patience = 60;  // seconds of game time that an "until" waits
constexpr int NextMove = 220;    // milliseconds after which the arrows move the focus again

const std::pair<const char*, Key> KeyNames[] = {
    {"Enter", Key::Enter}, {"Escape", Key::Escape},       {"Space", Key::Space},
    {"Tab", Key::Tab},     {"Backspace", Key::Backspace}, {"Delete", Key::Delete},
    {"Left", Key::Left},   {"Right", Key::Right},         {"Up", Key::Up},
    {"Down", Key::Down},   {"Home", Key::Home},           {"End", Key::End},
    {"F12", Key::F12},
};

Key KeyNamed(const std::string& name) {
    for (const auto& [known, key] : KeyNames) {
        if (name == known) return key;
    }
    if (name.size() == 1 && name[0] >= 'A' && name[0] <= 'Z') {
        return static_cast<Key>(static_cast<int>(Key::A) + name[0] - 'A');
    }
    if (name.size() == 1 && name[0] >= '1' && name[0] <= '9') {
        return static_cast<Key>(static_cast<int>(Key::Digit1) + name[0] - '1');
    }
    throw Error("there is no key \"" + name + "\"");
}

const std::pair<const char*, PadButton> PadNames[] = {
    {"A", PadButton::A},
    {"B", PadButton::B},
    {"X", PadButton::X},
    {"Y", PadButton::Y},
    {"Left", PadButton::Left},
    {"Right", PadButton::Right},
    {"Up", PadButton::Up},
    {"Down", PadButton::Down},
    {"Start", PadButton::Start},
    {"Back", PadButton::Back},
    {"L", PadButton::LeftShoulder},
    {"R", PadButton::RightShoulder},
};

PadButton PadNamed(const std::string& name) {
    for (const auto& [known, button] : PadNames) {
        if (name == known) return button;
    }
    throw Error("gamepads have no button \"" + name + "\"");
}

/// "A = b", "no A", "free A" or "A".
struct Claim {
    explicit Claim(std::string_view text) {
        absent = text.starts_with("no ");
        if (absent) text.remove_prefix(3);
        isFree = text.starts_with("free ");
        if (isFree) text.remove_prefix(5);
        const std::size_t sign = text.find(" = ");
        path = Trimmed(text.substr(0, sign));
        says = sign != text.npos;
        if (says) value = Trimmed(text.substr(sign + 3));
    }
    bool Holds() const {
        if (says) return Remote::Find(path) && (Remote::Read(path) == value) != absent;
        if (isFree) return Remote::CanPress(path) != absent;
        return (Remote::Find(path) != nullptr) != absent;
    }
    std::string Instead() const {
        if (!Remote::Find(path)) return "\"" + path + "\" is not on the screen";
        if (isFree) return "\"" + path + "\" is " + (absent ? "free" : "barred");
        return says ? "\"" + path + "\" says \"" + Remote::Read(path) + "\"" : "\"" + path + "\" is on the screen";
    }
    bool absent = false, says = false, isFree = false;
    std::string path, value;
};

/// A run without a window draws nothing until somebody wants to see it.
void OpenForPictures() {
    Window::Options options;
    options.picturesOnly = true;
    options.width = Get<Screen>().Width();
    options.height = Get<Screen>().Height();
    Get<Window>().Open(options);
}

/// "960 540", in pixels of a picture.
std::optional<Vector2> PointOf(const std::string& text) {
    float x = 0, y = 0;
    if (std::sscanf(text.c_str(), "%f %f", &x, &y) != 2) return std::nullopt;
    return Vector2{x, static_cast<float>(Get<Screen>().Height()) - y};
}

Task<> Play(std::string verb, std::string rest) {
    if (verb == "press") {
        Remote::Press(rest);
        co_await NextFrame();
        co_await NextFrame();
    } else if (verb == "hover") {
        if (const auto point = PointOf(rest)) {
            Get<Input>().MovePointer(*point);
        } else {
            Remote::Hover(rest);
        }
        co_await NextFrame();
        co_await NextFrame();
    } else if (verb == "click") {
        const auto point = PointOf(rest);
        if (!point) throw Error("click wants a point such as 960 540");
        Get<Input>().MovePointer(*point);
        co_await NextFrame();
        co_await NextFrame();
        Get<Input>().PressPointer(*point);
        co_await NextFrame();
        Get<Input>().ReleasePointer(*point);
        co_await NextFrame();
        co_await NextFrame();
    } else if (verb == "hold") {
        Remote::Hold(rest);
        co_await NextFrame();
    } else if (verb == "release") {
        Remote::Release();
        co_await NextFrame();
    } else if (verb == "key") {
        Remote::PressKey(KeyNamed(rest));
        co_await Delay(NextMove, TimeKind::Unscaled);
    } else if (verb == "pad") {
        Get<Input>().PressPad(PadNamed(rest));
        co_await Delay(NextMove, TimeKind::Unscaled);
    } else if (verb == "drag") {
        const std::size_t arrow = rest.find("->");
        if (arrow == std::string::npos) throw Error("drag wants \"A -> B\"");
        std::string from(Trimmed(rest.substr(0, arrow))), to(Trimmed(rest.substr(arrow + 2)));
        co_await Remote::Drag(std::move(from), std::move(to));
    } else if (verb == "type") {
        const std::size_t quote = rest.find('"');
        if (quote == std::string::npos || rest.back() != '"' || rest.size() < quote + 2) {
            throw Error("type wants a path and a text in \"…\"");
        }
        std::string path(Trimmed(rest.substr(0, quote))), text = rest.substr(quote + 1, rest.size() - quote - 2);
        co_await Remote::Type(std::move(path), std::move(text));
    } else if (verb == "wait") {
        const bool isTime = rest.ends_with('s');
        if (isTime) rest.pop_back();
        const auto amount = ReadNumber<float>(rest);
        if (!amount) throw Error("wait wants frames, or seconds with an s");
        if (isTime) {
            co_await Delay(static_cast<std::int64_t>(*amount * 1000), TimeKind::Unscaled);
        } else {
            for (int left = static_cast<int>(*amount); left > 0; --left) co_await NextFrame();
        }
    } else if (verb == "until") {
        const Claim claim(rest);
        const double end = Application::The().Clock().Time(TimeKind::Unscaled) + Patience;
        while (!claim.Holds()) {
            if (Application::The().Clock().Time(TimeKind::Unscaled) > end)
                throw Error("waited in vain: " + claim.Instead());
            co_await NextFrame();
        }
    } else if (verb == "expect") {
        const Claim claim(rest);
        if (!claim.Holds()) throw Error(claim.Instead());
    } else if (verb == "list") {
        fmt::print("{}\n", Remote::List(rest));
    } else if (verb == "size") {
        int width = 0, height = 0;
        if (std::sscanf(rest.c_str(), "%dx%d", &width, &height) != 2 || width < 1 || height < 1) {
            throw Error("size wants one such as 1920x1080");
        }
        Get<Screen>().SetSize(width, height);
        co_await NextFrame();
        co_await NextFrame();
    } else if (verb == "picture") {
        if (!Get<Window>().IsOpen()) OpenForPictures();
        Get<Screen>().Save(rest);
        co_await NextFrame();
    } else {
        throw Error("there is no step \"" + verb + "\"");
    }
}

}  // namespace

Task<> PlayScript(std::string text, std::string file) {
    std::istringstream lines(text);
    int number = 0;
    for (std::string whole; std::getline(lines, whole);) {
        ++number;
        const std::string line(Trimmed(whole));
        if (line.empty() || line[0] == '#') continue;
        const std::size_t space = std::min(line.find(' '), line.size());
        std::string verb = line.substr(0, space), rest(Trimmed(line.substr(space)));
        std::string why;
        try {
            co_await Play(std::move(verb), std::move(rest));
        } catch (const std::exception& error) {
            why = error.what();
        }
        if (!why.empty()) throw Error(fmt::format("{}:{}: {}: {}", file, number, line, why));
    }
}

Task<> PlayScriptFile(std::string path) {
    std::string steps = Files::Read(path);
    co_await PlayScript(std::move(steps), std::move(path));
}

Task<> PlayScriptAndQuit(std::string path) {
    std::string why;
    try {
        co_await PlayScriptFile(std::move(path));
    } catch (const std::exception& error) {
        why = error.what();
    }
    if (!why.empty()) Log::Write(LogLevel::Error, why);
    Application::The().Quit(why.empty() ? 0 : 1);
}

}  // namespace engine
