/*
 * Answers where the program keeps its files and what it runs on. The setters put their values into
 * one shared ProgramState, and a getter that finds its entry empty falls back on the environment,
 * the program's own place or the system. Folders that are set pass through FullPath, so that
 * others can add "/name" to them. The device identifier is worked out once and depends on the
 * persistent folder, so that folder has to be set before anybody asks for it.
 */
#include "engine/files/Program.h"

#include <SDL_error.h>
#include <SDL_locale.h>
#include <SDL_misc.h>
#include <SDL_stdinc.h>
#include <stdlib.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <memory>
#include <system_error>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/net/Address.h"

namespace engine {

namespace {

// Gives one spelling for a folder: "/data//x/../y/" becomes "/data/y". The root keeps its slash,
// hence the check of the size.
std::string FullPath(const std::string& path) {
    std::string full = std::filesystem::absolute(path).lexically_normal().generic_string();
    while (full.size() > 1 && full.back() == '/') full.pop_back();
    return full;
}

/// A folder that goes with the program.
struct OwnFolder {
    OwnFolder() {
        std::error_code none;
        const std::filesystem::path temporary = std::filesystem::temp_directory_path(none);
        std::string pattern = ((none ? "/tmp" : temporary) / "brimtal-XXXXXX").string();
        // mkdtemp puts the real name in place of the six X, in `pattern` itself.
        if (!mkdtemp(pattern.data())) throw Error("Can't make a folder for this run");
        path = pattern;
    }
    ~OwnFolder() {
        // With an error code nothing is thrown here, where an exception would end the program.
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    std::string path;
};

std::string UsualFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    if (data && *data) return Files::Join(data, "Brimtal");
    return Files::Join(home ? home : ".", ".local/share/Brimtal");
}

struct ProgramState {
    std::string persistent, data, platform, systemLanguage;
};

ProgramState& The() {
    static ProgramState state;
    return state;
}

constexpr const char* ThisPlatform =
#if defined(__ANDROID__)
    "Android";
#elif defined(_WIN32)
    "Windows";
#elif defined(__APPLE__)
    "MacOS";
#else
    "Linux";
#endif

}  // namespace

const std::string& Program::PersistentFolder() {
    if (!The().persistent.empty()) return The().persistent;
    if (Application::Exists() && Application::The().IsHeadless()) {
        // Made at the first question and deleted when statics are destroyed. It isn't put into
        // ProgramState, so a folder set later still wins, and DeviceIdentifier doesn't see its
        // name, which differs from run to run.
        static const OwnFolder own;
        return own.path;
    }
    SetPersistentFolder(UsualFolder());
    return The().persistent;
}

void Program::SetPersistentFolder(const std::string& path) {
    // An empty path forgets the folder, and the next question works out the default again.
    The().persistent = path.empty() ? "" : FullPath(path);
    try {
        Files::MakeFolder(The().persistent);
    } catch (const Error& why) {
        Log::Write(LogLevel::Error, why.what());  // whoever writes there tries again
    }
}

const std::string& Program::DataFolder() {
    if (The().data.empty()) {
        std::error_code ignored;
        // For "/opt/game/bin/program" this tries "/opt/game/bin/content", then takes
        // "/opt/game/content" without looking whether it is there.
        const std::filesystem::path here = std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path();
        const std::string beside = (here / "content").string(), above = (here.parent_path() / "content").string();
        SetDataFolder(Files::FolderExists(beside) ? beside : above);
    }
    return The().data;
}

void Program::SetDataFolder(const std::string& path) {
    The().data = path.empty() ? "" : FullPath(path);
}

std::string Program::ReadOnlyFolder() {
    return DataFolder() + "/Package";
}

std::string Program::AddressOf(const std::string& path) {
    if (path.find("://") != std::string::npos) return path;
    return "file://" + EscapePath(path);
}

const std::string& Program::Platform() {
    if (The().platform.empty()) The().platform = ThisPlatform;
    return The().platform;
}

void Program::SetPlatform(const std::string& name) {
    The().platform = name;
}

const std::string& Program::DeviceIdentifier() {
    static const std::string identifier = [] {
        std::string machine;
        // The second file is read only when the first is missing or empty, and the host's name
        // stands in when both gave nothing.
        for (const char* file : {"/etc/machine-id", "/var/lib/dbus/machine-id"}) {
            if (machine.empty() && Files::Exists(file)) machine = Files::Read(file);
        }
        char host[256] = {};
        if (machine.empty() && gethostname(host, sizeof host - 1) == 0) machine = host;
        // Whoever keeps his saves elsewhere is somebody else.
        const std::string& folder = The().persistent;
        // The usual folder adds nothing, and neither does one that isn't set yet: both give the
        // same identifier.
        return Md5("Brimtal " + machine + (folder == UsualFolder() ? "" : folder));
    }();
    return identifier;
}

void Program::OpenAddress(const std::string& address) {
    // Local files are refused here whatever IsSafeAddress says of them.
    if (address.starts_with("file:") || !IsSafeAddress(address)) {
        Log::Write(LogLevel::Warning, "No web page can be opened at '" + address + "'");
    } else if (Application::Exists() && Application::The().IsHeadless()) {
        Log::Write(LogLevel::Info, "Without a window, nobody sees " + address);
    } else if (SDL_OpenURL(address.c_str())) {
        Log::Write(LogLevel::Warning, std::string("The browser can't be opened: ") + SDL_GetError());
    }
}

void Program::StartAgainAtEnd(char** words) {
    // A function for atexit can't capture anything, so the words wait in a static. They are not
    // copied and must stay valid until the end.
    static char** again = words;
    // Exit handlers run last in, first out, and a successful execv never returns: those registered
    // after this one have run by then, those registered before it don't run.
    std::atexit([] { execv("/proc/self/exe", again); });
}

std::string Program::SystemLanguage() {
    if (!The().systemLanguage.empty()) return The().systemLanguage;
    // Asked after the set language, so that a test can choose one in a headless run too.
    if (Application::Exists() && Application::The().IsHeadless()) return "";
    // SDL hands over the list, which has to be given back with SDL_free.
    const std::unique_ptr<SDL_Locale, void (*)(void*)> wished(SDL_GetPreferredLocales(), SDL_free);
    const std::string first = wished && wished->language ? wished->language : "";
    return first == "POSIX" ? "" : first;  // that of machines, not of people
}

void Program::SetSystemLanguage(const std::string& language) {
    The().systemLanguage = language;
}

std::string Program::Version() {
    return "0.1.0";
}
int Program::InternalVersion() {
    return 1;
}

}  // namespace engine
