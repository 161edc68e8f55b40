#pragma once

#include "boot/events/MessengerComponent.h"
#include "engine/core/Application.h"
#include "engine/core/TypeName.h"

namespace engine {
class BaseComponent;
class DataNodeComponent;
class DebuggerComponent;
class DownloadComponent;
class EntityComponent;
class EventComponent;
class FileSystemComponent;
class FsmComponent;
class LocalizationComponent;
class NetworkComponent;
class ObjectPoolComponent;
class ProcedureComponent;
class ResourceComponent;
class SceneComponent;
class SettingComponent;
class SoundComponent;
class UIComponent;
class WebRequestComponent;
}  // namespace engine

namespace boot {

class CrossPlatformComponent;

/// The component of that class. Throws when there is none yet: ask `engine::Find<T>()` where that may be.
template <class T>
T& TheComponent() {
    if (T* found = engine::Find<T>()) return *found;
    throw engine::Error("There is no " + engine::SimpleNameOf(typeid(T)));
}

/// Static access to the components that both the boot layer and the game use: `GameEntryMain` and `GameEntry` inherit
/// it. Include a component's own header to call it; only the event bus comes with this one.
struct FrameworkAccess {
    // clang-format off
    template <class T = engine::BaseComponent>
    static T& Base() { return engine::Get<T>(); }
    template <class T = engine::DataNodeComponent>
    static T& DataNode() { return engine::Get<T>(); }
    template <class T = engine::DebuggerComponent>
    static T& Debugger() { return engine::Get<T>(); }
    template <class T = engine::DownloadComponent>
    static T& Download() { return engine::Get<T>(); }
    template <class T = engine::EntityComponent>
    static T& Entity() { return engine::Get<T>(); }
    /// Framework events, which arrive a frame later; the event bus is `Messenger`.
    template <class T = engine::EventComponent>
    static T& Event() { return engine::Get<T>(); }
    template <class T = engine::FileSystemComponent>
    static T& FileSystem() { return engine::Get<T>(); }
    template <class T = engine::FsmComponent>
    static T& Fsm() { return engine::Get<T>(); }
    template <class T = engine::LocalizationComponent>
    static T& Localization() { return engine::Get<T>(); }
    template <class T = engine::NetworkComponent>
    static T& Network() { return engine::Get<T>(); }
    template <class T = engine::ObjectPoolComponent>
    static T& ObjectPool() { return engine::Get<T>(); }
    template <class T = engine::ProcedureComponent>
    static T& Procedure() { return engine::Get<T>(); }
    template <class T = engine::ResourceComponent>
    static T& Resource() { return engine::Get<T>(); }
    template <class T = engine::SceneComponent>
    static T& Scene() { return engine::Get<T>(); }
    template <class T = engine::SettingComponent>
    static T& Setting() { return engine::Get<T>(); }
    template <class T = engine::SoundComponent>
    static T& Sound() { return engine::Get<T>(); }
    template <class T = engine::UIComponent>
    static T& UI() { return engine::Get<T>(); }
    template <class T = engine::WebRequestComponent>
    static T& WebRequest() { return engine::Get<T>(); }
    template <class T = boot::MessengerComponent>
    static T& Messenger() { return engine::Get<T>(); }
    template <class T = boot::CrossPlatformComponent>
    static T& CrossPlatform() { return engine::Get<T>(); }
    // clang-format on
};

}  // namespace boot
