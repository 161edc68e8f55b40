#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "boot/launch/FrameworkAccess.h"
#include "engine/core/Flow.h"
#include "runtime/assets/AddressableRes.h"

namespace config {
class ConfigComponent;
}
namespace engine {
class State;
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
    /// The table of short names for assets; null until it has been loaded.
    static const runtime::AddressableRes* AddressableRes() { return _addressableRes.get(); }
    static engine::Task<> LoadAddressableRes();

    // The game's start
    /// Brings in the game's components and puts its procedures in place of the launch. Being called again before that
    /// has happened does no harm. Fails when something is missing that the game can't start without.
    static engine::Task<> Entrance(std::vector<std::string> objects);
    /// Work of an upper layer, done at each entrance: pages for the developer's console.
    struct AtEntrance {
        explicit AtEntrance(std::function<void()> work);
    };
    /// The same, done once, when the game's components are there and its procedures aren't yet: see "Managers.h".
    struct AtStart {
        explicit AtStart(std::function<void()> work);
    };

    /// The names of the game's modules; none before its start.
    static const std::vector<std::string>& GetHotfixAssemblys() { return m_HotfixAssemblys; }
    static void AddHotfixAssemblys(const std::string& hotFixAssembly);

    /// A new object of each procedure: those of the launch, then those of the game's modules in their order. None
    /// without modules.
    static std::vector<std::shared_ptr<engine::State>> GetProcedures();
    /// By its full name, "HotfixBusiness.Procedure.ProcedureLogin"; null for an unknown one.
    static std::shared_ptr<engine::State> GetProcedureByName(const std::string& procedureName);
    /// Ends the running procedures and begins anew with that one. Throws, and changes nothing, when there is none.
    static void ResetProcedure(const std::string& procedureName = "HotfixBusiness.Procedure.ProcedurePreload");
    /// Makes forms the way the game wants them, and adds its groups of forms.
    static void ResetUIFormHelper();

private:
    static engine::Task<> LoadCustoms();

    static std::vector<std::string> m_HotfixAssemblys;
    static std::shared_ptr<runtime::AddressableRes> _addressableRes;
};

}  // namespace runtime
