#include "game/battle/heroes/Phantoms.h"

#include "engine/core/Ended.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/duel/cards/PokerManager.h"

namespace game {

using engine::Task;

namespace {

PhantomFigure* Of(CampType side) {
    const Character* hero = Heroes().GetPlayerRole(side);
    return hero ? hero->PhantomFigure() : nullptr;
}

/// Both at once, the enemy's first; nothing happens when one is missing.
template <class Act>
Task<> Both(Act act) {
    std::vector<Task<>> both;
    if (Of(CampType::Player) && Of(CampType::Enemy)) {
        for (const CampType side : {CampType::Enemy, CampType::Player}) both.push_back(act(side, *Of(side)));
    }
    return engine::AllEnd(std::move(both));
}

}  // namespace

Task<> Phantoms::Birth() {
    return Both([](CampType, PhantomFigure& glass) { return glass.PlayBirthAnim(); });
}

Task<> Phantoms::ShowPoints() {
    const Task<> size = Both([](CampType side, PhantomFigure& glass) {
        float progress = 0;
        Cards().TryGetPointProgress(side, progress);
        return glass.PlayPointProgressAnim(progress, 0.3f);
    });
    co_await size;
    const Task<> sway = Both([](CampType, PhantomFigure& glass) { return glass.ShiftGoat(); });
    co_await sway;
}

Task<> Phantoms::Compare() {
    const auto& cards = Cards();
    const bool isClash = !cards.IsBoom(CampType::Player) && !cards.IsBoom(CampType::Enemy);
    CampType winner{};
    bool isDraw = false;
    const float ahead = cards.GetPointCompareProgress(winner, isDraw);
    return Both([&](CampType side, PhantomFigure& glass) {
        if (isClash) return glass.PlayVsAnim(isDraw, winner, ahead, side == CampType::Enemy);
        return cards.IsBoom(side) ? glass.PlayBoomAnim() : engine::Ended();
    });
}

Task<bool> Phantoms::Strike(CampType side, CustomEntityLogicBase* target) {
    PhantomFigure* glass = Of(side);
    if (!glass) co_return true;
    const bool isDone = co_await glass->PlayAttackAnim(target);
    co_return isDone;
}

void Phantoms::Hide() {
    for (const CampType side : {CampType::Player, CampType::Enemy}) {
        if (PhantomFigure* glass = Of(side)) glass->Hide();
    }
}

}  // namespace game
