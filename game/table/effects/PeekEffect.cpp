#include "game/Game.h"
#include "game/duel/GameLogic.h"
#include "game/table/CardTable.h"
#include "game/table/effects/CardEffect.h"

namespace game {

using engine::Task;

Task<Pokers> PeekEffect(CardEffect effect) {
    Pokers seen;
    const EffectTarget at = effect.Target2;
    if (!at.Pile || effect.Owner != CampType::Player) co_return seen;
    auto& table = Table();
    if (at.Side == CampType::Enemy) {
        const CardChoice question(EChoicePlace::Peek, at.Pile->GetPokers(), at.Amount, effect.SkillBase);
        seen = co_await table.Chooser.Choose(question);
    } else {
        if (at.Pile->GetName() == EDeckName::OwnDraw) co_await Duel().player->CheckShuffleAnim();
        seen = at.Pile->PeekPokers(at.Amount);
        co_await table.ShowArea.StarGazingShow(seen);
    }
    co_return seen;
}

}  // namespace game
