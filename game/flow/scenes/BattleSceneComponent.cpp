/*
 * Gives the rest of the game access to a battle scene's places, backgrounds and shock wave. The
 * layout fills the lists through the part at the end; Created then turns named objects into typed
 * points and makes this component the latest one. OnEnter looks up the shock wave controller and
 * starts the fade to the battle look. Missing pictures, points or controller are passed over.
 */
#include "game/flow/scenes/BattleSceneComponent.h"

#include "engine/core/Application.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Parts.h"

namespace game {

using engine::Tween;

void BattleSceneComponent::Created() {
    s_Latest = this;
    for (const auto& point : m_Points) {
        // An object whose name is no PointType gets no entry, so a misspelt place behaves like a
        // missing one.
        if (const auto* type = NamesOf(game::PointType{}).Find(point->Name())) {
            PointDic.push_back({static_cast<game::PointType>(type->value), point});
        }
    }
}

void BattleSceneComponent::OnEnter() {
    ShockWaveScreenController = engine::Application::The().Root().GetInChildren<toolkit::ShockWaveScreenController>();
    Detach(FadeToBattle());
}

// Both lists are taken by value, so the task has its own copies throughout its wait. All pictures
// fade side by side, and the task ends when the last one has.
engine::Task<> BattleSceneComponent::Fade(Pictures shown, Pictures hidden) {
    std::vector<engine::Task<>> fades;
    for (const auto& [pictures, to] : {std::pair(&shown, 1.0f), std::pair(&hidden, 0.0f)}) {
        for (const auto& picture : *pictures) {
            if (!picture) continue;
            // Starts from the present alpha, so a fade that begins halfway doesn't jump: a picture
            // at 0.4 goes from 0.4 to 1 in half a second.
            fades.push_back(Tween::Value(picture, picture->color.a, to, 0.5f, [picture](float now) {
                                // The picture may be gone before the fade ends, so the reference
                                // is tested at each step.
                                if (picture) picture->color.a = now;
                            }).Wait());
        }
    }
    co_await engine::AllEnd(std::move(fades));
}

engine::Task<> BattleSceneComponent::FadeToBattle() {
    return Fade(BattleBgs, SacrificeBgs);
}

engine::Task<> BattleSceneComponent::FadeToSacrifice() {
    return Fade(SacrificeBgs, BattleBgs);
}

void BattleSceneComponent::MoveBgAnim(float time) {
    constexpr float way = 21;
    for (const Pictures* layer : {&GroudBgs, &MiddleBattleBgs}) {
        for (const auto& picture : *layer) {
            if (!picture) continue;
            engine::Object& object = picture->Owner();
            // The goal is counted from where the picture is now: one at x = 5 slides to -16, and a
            // second call after that takes it to -37.
            Tween::MoveWorldX(object, object.WorldPosition().x - way, time).Ease(engine::Ease::Linear);
        }
    }
}

engine::Object* BattleSceneComponent::GetPointTransform(PointType pointType) const {
    for (const BattlePoint& point : PointDic) {
        // The search runs in the order of the layout, which is why the first of several points of
        // a type wins.
        if (point.PointType == pointType) return point.Point.Get();
    }
    return nullptr;
}

engine::Vector3 BattleSceneComponent::GetPointPosition(PointType pointType) const {
    const engine::Object* point = GetPointTransform(pointType);
    return point ? point->WorldPosition() : engine::Vector3{};
}

void BattleSceneComponent::PlayShockWaveScreen() {
    if (ShockWaveScreenController) ShockWaveScreenController->RequestWave();
}

// A befriended struct, because the part has to reach the private m_Points.
struct BattleScenePart {
    static inline const engine::Part<BattleSceneComponent> Known{
        "BattleSceneComponent", [](engine::Part<BattleSceneComponent>& part) {
            part("BattleBgs", &BattleSceneComponent::BattleBgs).Optional();
            part("SacrificeBgs", &BattleSceneComponent::SacrificeBgs).Optional();
            part("MiddleBattleBgs", &BattleSceneComponent::MiddleBattleBgs).Optional();
            part("GroudBgs", &BattleSceneComponent::GroudBgs).Optional();
            part("Points", &BattleSceneComponent::m_Points).Optional();
        }};
};

}  // namespace game
