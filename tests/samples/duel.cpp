// A duel that the bot plays, as far as the stage shows it: no cards, no buttons.
//   sample_duel NUMBER …     the duel that `bot --first NUMBER` plays; `support/Film.h` tells the words behind it
#include <cstdio>
#include <cstdlib>

#include "bots/Bot.h"
#include "bots/Duels.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/duel/machines/PlayerCycleEndState.h"
#include "game/flow/SceneManager.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/time/AwaitableExtensions.h"
#include "support/Film.h"

using namespace game;
using runtime::GameEntry;

namespace {

constexpr int LanternHills = 3;

/// As the screen does it, the glasses grow with the hands.
void FillGlasses() {
    const auto& duel = Duel();
    const auto& cards = Cards();
    if (!duel.CheckValid() || duel.IsBanPointChange) return;
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        const Character* hero = Heroes().GetPlayerRole(side);
        const int points = cards.GetCurrentCardPointByCamp(side);
        if (!hero || !hero->PhantomFigure() || points == 0) continue;
        const float full = static_cast<float>(points) / static_cast<float>(cards.GetMaxPointByCamp(side));
        Detach(hero->PhantomFigure()->PlayPointProgressAnim(full, 2.5f));
    }
}

}  // namespace

int main(int count, char** words) try {
    tests::Film film("duel", std::max(count - 1, 1), words + 1);
    tests::Duels duels(1);
    tests::DuelScene& scene = duels.Scene();
    const auto& place = Tables().TBScene->Get(LanternHills);
    Scenes().SceneDataConfig = &place;
    scene.Await(runtime::AwaitableExtensions::LoadSceneAsync(
        GameEntry::Scene(), runtime::AssetUtility::Scene::GetSceneAsset("BusinessAssets", place.AssetName)));
    duels.SetUp(count > 1 ? std::atoi(words[1]) : 0);
    GameEntry::Messenger().RegisterEvent(runtime::AZorvEventName::EVENT_CARD_EFFECTS_REFRESH_UI,
                                         engine::On<&FillGlasses>());
    TheSacrificeStage() = {};  // nobody would answer Boss Dang
    const tests::Bot bot;
    scene.Await(scene.Phases().OpeningPhase());
    Duel().StartFsm();
    double over = 0;
    film.Run([&] {
        const double now = film.application.Clock().Time();
        if (Duel().CheckValid()) over = now;
        return now > over + 3;
    });
    return 0;
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
