#pragma once

#include <concepts>

#include "boot/launch/FrameworkAccess.h"

namespace online {
class AntiAddictionManager;
class HttpRequestManager;
class LoginManager;
class SDKManager;
class WebApi;
}  // namespace online
namespace toolkit {
class KeyCodeManager;
}

namespace runtime {

class GameConfig;
class SoundManager;

/// The game's way to its managers. The named ones must be there; `Get` makes any other on first use.
class CustomGameEntry {
public:
    // clang-format off
    template <class T = online::SDKManager>
    static T& SDKManager() { return boot::TheComponent<T>(); }
    template <class T = runtime::GameConfig>
    static T& GameConfig() { return boot::TheComponent<T>(); }
    template <class T = online::HttpRequestManager>
    static T& HttpRequestManager() { return boot::TheComponent<T>(); }
    template <class T = online::WebApi>
    static T& WebApi() { return boot::TheComponent<T>(); }
    template <class T = online::LoginManager>
    static T& LoginManager() { return boot::TheComponent<T>(); }
    template <class T = online::AntiAddictionManager>
    static T& AntiAddictionManager() { return boot::TheComponent<T>(); }
    template <class T = runtime::SoundManager>
    static T& SoundManager() { return boot::TheComponent<T>(); }
    template <class T = toolkit::KeyCodeManager>
    static T& KeyCodeManager() { return boot::TheComponent<T>(); }
    // clang-format on

    /// The manager of that class. One that is missing is made on an object of its own, named after the class, beside
    /// the game's other components; it lasts as long as the program.
    template <std::derived_from<engine::FrameworkComponent> T>
    static T& Get() {
        T* found = engine::Find<T>();
        return found ? *found : Make<T>();
    }

private:
    template <class T>
    static T& Make() {
        const engine::Scope::Use inside(engine::Application::The().Program());
        return NewPlace(engine::SimpleNameOf(typeid(T))).template Add<T>();
    }
    static engine::Object& NewPlace(const std::string& name);
};

}  // namespace runtime
