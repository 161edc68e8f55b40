/*
 * Shows a blow on a figure through the feedback player that its object carries. UpdateData takes
 * that player over and aims its body movements at the figure's first child. The two effects then
 * switch the optional feedbacks and hand over to Play, which starts the list, sets off a spark
 * where the entity stands and waits until the feedbacks end. The switches stay on the player
 * between blows, so both effects set all three of them anew.
 */
#include "game/battle/behaviours/FeedbackPlayerBehaviour.h"

#include <cmath>

#include "boot/log/Logger.h"
#include "engine/core/Ended.h"
#include "engine/scene/Object.h"
#include "game/battle/effects/EffectManager.h"
#include "game/battle/stage/CustomEntityLogicBase.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"

namespace game {

namespace {

constexpr int SparkEffect = 12;
/// From here on a blow on a hero is a hard one.
constexpr float HardBlow = 4;

}  // namespace

void FeedbackPlayerBehaviour::UpdateData(const engine::Value& data) {
    auto* player = data.Find<engine::FeedbackPlayer>();
    if (!player) return;
    // Forgotten before the checks: a player that fails them leaves none behind, and the effects
    // then end at once.
    _feedbackPlayer = nullptr;
    const auto& children = player->Owner().Children();
    if (children.empty()) {
        boot::Logger::Error("Target is null.");
        return;
    }
    // At() indexes without a check, so the list must reach the highest place, 8: nine feedbacks or
    // more.
    if (player->items.size() <= TimescaleModifier) return;
    _feedbackPlayer = player;
    for (const Item item : {SquashAndStretch, Rotation, Position1, Position2}) {
        At(item).target = children.front().get();
    }
}

void FeedbackPlayerBehaviour::Clear() {
    AbstractBehaviourBase::Clear();
    _feedbackPlayer = nullptr;
}

// Callers have checked the entity and the player; neither is checked again here.
engine::Task<> FeedbackPlayerBehaviour::Play(float speed) {
    const auto& entity = EntityLogic()->Owner();
    // Speed 2 halves the durations; 0 or less counts as 1.
    _feedbackPlayer->durationMultiplier = 1 / (speed > 0 ? speed : 1);
    _feedbackPlayer->Play();
    runtime::CustomGameEntry::Get<EffectManager>().SpawnEffect(SparkEffect, 0, entity.WorldPosition(),
                                                               engine::Quaternion::Euler({25.9f, 174, -3.7f}),
                                                               {1, 1, 1}, nullptr, {}, nullptr, 1);
    // Rounded up to whole milliseconds: 0.2504 s waits 251.
    const auto length = static_cast<int>(std::ceil(_feedbackPlayer->TotalDuration() * 1000));
    co_await engine::Delay(length);
}

engine::Task<> FeedbackPlayerBehaviour::PlaySoldierHitEffect(float speed) {
    if (!EntityLogic() || !_feedbackPlayer) return engine::Ended();
    for (const Item item : {Flash, NVEmphasis, TimescaleModifier}) At(item).on = false;
    return Play(speed);
}

engine::Task<> FeedbackPlayerBehaviour::PlayCharacterEnemyDieEffect(float attackHp, float speed) {
    using Settings = runtime::GameConfig::SettingData;
    if (!EntityLogic() || !_feedbackPlayer) return engine::Ended();
    At(Flash).on = true;
    At(NVEmphasis).on = Settings::IsVibrateOn();
    // A blow of exactly 4 isn't hard yet. At other battle speeds, or before the tutorial is
    // finished, time isn't slowed.
    At(TimescaleModifier).on = Settings::InBattleSpeed() == 1 && Settings::IsTutorIsFinished() && attackHp > HardBlow;
    At(TimescaleModifier).duration = 0.5f;
    return Play(speed);
}

}  // namespace game
