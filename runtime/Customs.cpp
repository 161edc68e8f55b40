// The components that "Customs.xml" lists by their names. Each layer makes its own known in this way.
#include "config/ConfigComponent.h"
#include "engine/ui/Parts.h"
#include "runtime/AssetObjectComponent.h"
#include "runtime/DataRepository.h"
#include "runtime/FileDownloadComponent.h"
#include "runtime/FileDownloadManager.h"
#include "runtime/GameConfig.h"
#include "runtime/MainThreadDispatcherComponent.h"
#include "runtime/SoundManager.h"
#include "runtime/SpriteCollectionComponent.h"
#include "runtime/TextureSetComponent.h"
#include "runtime/TimerComponent.h"

namespace runtime {

static const engine::PlainParts<AssetObjectComponent, config::ConfigComponent, DataRepository, FileDownloadComponent,
                                FileDownloadManager, GameConfig, MainThreadDispatcherComponent, SoundManager,
                                SpriteCollectionComponent, TextureSetComponent, TimerComponent>
    Known;

}  // namespace runtime
