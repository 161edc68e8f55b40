/*
 * Takes an application through the loading of the game, and switches the language of its texts.
 * `LoadGame` keeps a fixed order, with the art first, then the names, the layouts and services,
 * and the tables last, and it runs frames itself while each task is under way.
 */
#include "support/LoadedGame.h"

#include "boot/updates/TableConfigComponent.h"
#include "config/ConfigComponent.h"
#include "engine/art/FigureAssets.h"
#include "engine/art/PictureAssets.h"
#include "engine/core/Application.h"
#include "engine/ui/Layouts.h"
#include "game/battle/stage/StageServices.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/time/AwaitableExtensions.h"
#include "ui/toolkit/looks/SelectByMaterial.h"

namespace tests {

using engine::Application;
using engine::Task;

void LoadGame() {
    engine::AddFigureAssets("Assets/Zorv/AssetsHotfix/BusinessAssets/Drovel/Drovel_Units");
    engine::AddPictureAssets();
    toolkit::SelectByMaterial::PutOnFigures();
    const Task<> names = runtime::GameEntry::LoadAddressableRes();
    // This function is no coroutine and can't await, so it turns frames until the task reports
    // that it is done.
    Application::The().FrameUntil([&] { return names.Done(); }, 100);
    engine::Get<engine::Layouts>().Make("Customs", &Application::The().Framework());
    runtime::GameEntry::ResetUIFormHelper();
    runtime::AwaitableExtensions::SubscribeEvent();
    game::StageServices::Offer();
    const Task<> lists = engine::Get<boot::TableConfigComponent>().InitConfigVersion();
    Application::The().FrameUntil([&] { return lists.Done(); }, 100);
    const Task<> tables = runtime::GameEntry::Config().LoadAllUserConfig();
    Application::The().FrameUntil([&] { return tables.Done(); }, 100);
}

void Speak(engine::Language language) {
    auto& texts = runtime::GameEntry::Localization();
    texts.Language = language;
    // The old strings go before the tables are parsed again, so that none of the former language
    // stays among the new ones.
    texts.RemoveAllRawStrings();
    runtime::GameEntry::Config().LocalizationParseData();
}

}  // namespace tests
