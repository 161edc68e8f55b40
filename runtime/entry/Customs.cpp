// The components that "Customs.xml" lists by their names. Each layer makes its own known in this way.
#include "config/ConfigComponent.h"
#include "engine/ui/Parts.h"
#include "runtime/assets/AssetObjectComponent.h"
#include "runtime/assets/FileDownloadComponent.h"
#include "runtime/assets/FileDownloadManager.h"
#include "runtime/assets/SpriteCollectionComponent.h"
#include "runtime/assets/TextureSetComponent.h"
#include "runtime/entry/DataRepository.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/sound/SoundManager.h"
#include "runtime/time/MainThreadDispatcherComponent.h"
#include "runtime/time/TimerComponent.h"

namespace runtime {

static const engine::PlainParts<AssetObjectComponent, config::ConfigComponent, DataRepository, FileDownloadComponent,
                                FileDownloadManager, GameConfig, MainThreadDispatcherComponent, SoundManager,
                                SpriteCollectionComponent, TextureSetComponent, TimerComponent>
    Known;

}  // namespace runtime
