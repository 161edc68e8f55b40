/*
 * Fetches the stores' settings asset once and keeps it in a framework component, from which later
 * calls get the same object.
 */
#include "online/store/StoreSettings.h"

#include "boot/launch/ZorvSettingsUtils.h"

namespace online {

const StoreSettings& StoreSettings::The() {
    struct Loaded : engine::FrameworkComponent {
        std::shared_ptr<StoreSettings> settings;
    };
    auto& settings = engine::Get<Loaded>().settings;
    if (!settings) {
        settings = boot::ZorvSettingsUtils::GetSingletonAssetsByResources<StoreSettings>("Settings/StoreSettings");
    }
    // Without the asset, default-made settings take its place and are kept likewise.
    if (!settings) settings = std::make_shared<StoreSettings>();
    return *settings;
}

}  // namespace online
