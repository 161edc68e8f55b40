// A duel by the rules, as far as the stage shows it: no cards, no buttons. `support/Film.h` says how to see it.
#include <cstdio>

#include "engine/core/Log.h"
#include "config/ConfigComponent.h"
#include "config/tables/RuleTables.h"
#include "game/flow/SceneManager.h"
#include "boot/events/MessengerComponent.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/time/AwaitableExtensions.h"
#include "support/DuelScene.h"
#include "support/Film.h"

using namespace game;
using runtime::CustomGameEntry;

namespace {

constexpr int Marlow = 1, Hothead = 12;

/// The screen lets the glasses grow with the hands.
void FillGlasses() {
    const auto& duel = CustomGameEntry::Get<GameLogic>();
    const auto& cards = CustomGameEntry::Get<PokerManager>();
    if (!duel.CheckValid() || duel.IsBanPointChange) return;
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        const Character* hero = CustomGameEntry::Get<PlayerEntityManager>().GetPlayerRole(side);
        const float points = static_cast<float>(cards.GetCurrentCardPointByCamp(side));
        if (!hero || !hero->PhantomFigure() || points == 0) continue;
        Detach(hero->PhantomFigure()->PlayPointProgressAnim(
            points / static_cast<float>(cards.GetMaxPointByCamp(side)), 2.5f));
    }
}

}  // namespace

int main(int count, char** words) try {
    tests::Film film("duel", count, words);
    tests::DuelScene scene(Marlow, Hothead);
    scene.Await(runtime::AwaitableExtensions::LoadSceneAsync(
        runtime::GameEntry::Scene(), runtime::AssetUtility::Scene::GetSceneAsset("BusinessAssets", "BattleScene")));
    CustomGameEntry::Get<SceneManager>().SceneDataConfig = &runtime::GameEntry::Config().Tables->TBScene->Get(3);
    scene.Begin();
    runtime::GameEntry::Messenger().RegisterEvent(runtime::AZorvEventName::EVENT_CARD_EFFECTS_REFRESH_UI,
                                                  engine::On<&FillGlasses>());
    CardChooser& chooser = scene.Table().Chooser;
    chooser.Asked.Add(engine::On([&](const CardChoice& question) {
        for (const auto& card : question.Cards) {
            if (!question.IsComplete()) chooser.Press(*card);
        }
        chooser.Confirm();
    }));
    scene.Await(scene.Phases().OpeningPhase());
    scene.Duel().StartFsm();
    double over = 0;
    film.Run([&] {
        GameLogic& duel = scene.Duel();
        const double now = film.application.Clock().Time();
        if (duel.CheckValid()) over = now;
        if (now > over + 3) return true;
        if (duel.CheckValid() && duel.Controls.IsInteractive()) {
            const bool isEnough = scene.Cards().GetCurrentCardPointByCamp(CampType::Player) > 15;
            isEnough || !duel.Controls.CanDraw() ? duel.OnClickEndTurn() : duel.OnClickDrawCard();
        }
        return false;
    });
    return 0;
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
