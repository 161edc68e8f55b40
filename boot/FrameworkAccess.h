#pragma once

#include "boot/MessengerComponent.h"
#include "engine/core/Application.h"
#include "engine/core/DataNodeComponent.h"
#include "engine/core/TypeName.h"
#include "engine/event/EventComponent.h"
#include "engine/fsm/FsmComponent.h"
#include "engine/fsm/ProcedureComponent.h"
#include "engine/pool/ObjectPoolComponent.h"

namespace engine {
class BaseComponent;
class DebuggerComponent;
class DownloadComponent;
class EntityComponent;
class FileSystemComponent;
class LocalizationComponent;
class NetworkComponent;
class ResourceComponent;
class SceneComponent;
class SettingComponent;
class SoundComponent;
class UIComponent;
class WebRequestComponent;
}  // namespace engine

namespace boot {

class CrossPlatformComponent;

/// The component of that class, looked up once and remembered. Throws when there is none yet: ask `engine::Find<T>()`
/// where that may be.
template <class T>
T& TheComponent() {
    static engine::Ref<T> known;
    if (!known) known = engine::Find<T>();
    if (!known) throw engine::Error("There is no " + engine::SimpleNameOf(typeid(T)));
    return *known;
}

/// Static access to the components that both the boot layer and the game use: `GameEntryMain` and `GameEntry` inherit
/// it. Include a component's own header to call it; the few that nearly everybody needs come with this one.
struct FrameworkAccess {
    template <class T = engine::BaseComponent>
    static T& Base() { return TheComponent<T>(); }
    template <class T = engine::DataNodeComponent>
    static T& DataNode() { return TheComponent<T>(); }
    template <class T = engine::DebuggerComponent>
    static T& Debugger() { return TheComponent<T>(); }
    template <class T = engine::DownloadComponent>
    static T& Download() { return TheComponent<T>(); }
    template <class T = engine::EntityComponent>
    static T& Entity() { return TheComponent<T>(); }
    /// Framework events, which arrive a frame later; the event bus is `Messenger`.
    template <class T = engine::EventComponent>
    static T& Event() { return TheComponent<T>(); }
    template <class T = engine::FileSystemComponent>
    static T& FileSystem() { return TheComponent<T>(); }
    template <class T = engine::FsmComponent>
    static T& Fsm() { return TheComponent<T>(); }
    template <class T = engine::LocalizationComponent>
    static T& Localization() { return TheComponent<T>(); }
    template <class T = engine::NetworkComponent>
    static T& Network() { return TheComponent<T>(); }
    template <class T = engine::ObjectPoolComponent>
    static T& ObjectPool() { return TheComponent<T>(); }
    template <class T = engine::ProcedureComponent>
    static T& Procedure() { return TheComponent<T>(); }
    template <class T = engine::ResourceComponent>
    static T& Resource() { return TheComponent<T>(); }
    template <class T = engine::SceneComponent>
    static T& Scene() { return TheComponent<T>(); }
    template <class T = engine::SettingComponent>
    static T& Setting() { return TheComponent<T>(); }
    template <class T = engine::SoundComponent>
    static T& Sound() { return TheComponent<T>(); }
    template <class T = engine::UIComponent>
    static T& UI() { return TheComponent<T>(); }
    template <class T = engine::WebRequestComponent>
    static T& WebRequest() { return TheComponent<T>(); }
    template <class T = boot::MessengerComponent>
    static T& Messenger() { return TheComponent<T>(); }
    template <class T = boot::CrossPlatformComponent>
    static T& CrossPlatform() { return TheComponent<T>(); }
};

}  // namespace boot
