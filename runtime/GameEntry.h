#pragma once

#include "boot/FrameworkAccess.h"

namespace config {
class ConfigComponent;
}
namespace online {
class NetConnectorComponent;
}

namespace runtime {

class AssetObjectComponent;
class CameraComponent;
class FileDownloadComponent;
class MainThreadDispatcherComponent;
class SpriteCollectionComponent;
class TextureSetComponent;
class TimerComponent;

/// The game's way to the framework's components and to its own: `GameEntry::Messenger().SendEvent(...)`. Its own come
/// with the game's start; asking for one before that throws.
class GameEntry : public boot::FrameworkAccess {
public:
    // clang-format off
    template <class T = runtime::CameraComponent>
    static T& Camera() { return boot::TheComponent<T>(); }
    template <class T = online::NetConnectorComponent>
    static T& NetConnector() { return boot::TheComponent<T>(); }
    /// The loaded tables.
    template <class T = config::ConfigComponent>
    static T& Config() { return boot::TheComponent<T>(); }
    template <class T = runtime::MainThreadDispatcherComponent>
    static T& MainThreadDispatcher() { return boot::TheComponent<T>(); }
    template <class T = runtime::TextureSetComponent>
    static T& TextureSet() { return boot::TheComponent<T>(); }
    template <class T = runtime::SpriteCollectionComponent>
    static T& SpriteCollection() { return boot::TheComponent<T>(); }
    template <class T = runtime::TimerComponent>
    static T& Timer() { return boot::TheComponent<T>(); }
    template <class T = runtime::AssetObjectComponent>
    static T& AssetObject() { return boot::TheComponent<T>(); }
    template <class T = runtime::FileDownloadComponent>
    static T& FileDownload() { return boot::TheComponent<T>(); }
    // clang-format on
};

}  // namespace runtime
