#include "game/battle/stage/CustomEntityLogicBase.h"

#include <algorithm>
#include <cmath>

#include "engine/art/Puppet.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "game/battle/behaviours/LifeTimeBehaviour.h"
#include "game/battle/behaviours/MoveToPointBehaviour.h"

namespace game {

static engine::Task<> Fly(float seconds) {
    co_await engine::Delay(std::lround(seconds * 1000));
}

static engine::Task<> After(engine::Task<> flight, std::function<void()> act) {
    co_await flight;
    act();
}

void AbstractBehaviourBase::Run(CustomEntityLogicBase& entityLogic, const game::BehaviourDataBase& baseData,
                                const engine::Value&) {
    m_EntityLogic = &entityLogic;
    BehaviourDataBase = baseData;
}

AbstractBehaviourBase* CustomEntityLogicBase::FindBehaviour(const std::type_info* type) const {
    const auto found = std::ranges::find(_behaviours, type, &Held::type);
    return found == _behaviours.end() ? nullptr : found->behaviour.get();
}

void CustomEntityLogicBase::RemoveBehaviour(const std::type_info* type) {
    const auto found = std::ranges::find(_behaviours, type, &Held::type);
    if (found == _behaviours.end()) return;
    auto behaviour = std::move(found->behaviour);
    _behaviours.erase(found);
    engine::ReferencePool::Release(std::move(behaviour));
}

void CustomEntityLogicBase::ClearBehaviour() {
    SetIdle(true);
    for (Held& held : _behaviours) engine::ReferencePool::Release(std::move(held.behaviour));
    _behaviours.clear();
}

void CustomEntityLogicBase::UpdateBehaviour(float fixedDeltaTime, float fixedTime) {
    // A behaviour may remove others, and hide the entity.
    for (std::size_t i = 0; i < _behaviours.size(); ++i) {
        if (!_behaviours[i].steps) continue;
        AbstractBehaviourBase* behaviour = _behaviours[i].behaviour.get();
        if (!behaviour->IsDisEnable) behaviour->OnFixedStep(fixedDeltaTime, fixedTime);
    }
}

void CustomEntityLogicBase::FixedStep() {
    auto& app = engine::Application::The();
    UpdateBehaviour(app.FixedDelta(), static_cast<float>(app.FixedTime()));
}

void CustomEntityLogicBase::Expect(float seconds) {
    if (!engine::Screen::IsSeen()) return;
    const engine::Scope::Use inside(WhileShown());
    m_Flight = Fly(seconds);
}

void CustomEntityLogicBase::ShowLater(std::function<void()> show) {
    const engine::Scope::Use inside(WhileShown());
    Detach(After(m_Flight, std::move(show)));
}

void CustomEntityLogicBase::IsOpenCollider(bool isOpen) {
    if (_collider2D) _collider2D->SetEnabled(isOpen);
}

void CustomEntityLogicBase::Die() {
    IsOpenCollider(false);
    Close();
}

void CustomEntityLogicBase::OnInit(const engine::Value& userData) {
    EntityLogicBase::OnInit(userData);
    _collider2D = Owner().GetInChildren<engine::TouchArea>(true);
}

void CustomEntityLogicBase::OnShow(const engine::Value& userData) {
    EntityLogicBase::OnShow(userData);
    IsDie = false;
    m_Flight = {};
    IsOpenCollider(true);
    RestFigures();
}

void CustomEntityLogicBase::OnHide(bool isShutdown, const engine::Value& userData) {
    EntityLogicBase::OnHide(isShutdown, userData);
    ClearBehaviour();
    // Its last steps must not move whoever is shown with it next.
    engine::Tween::KillAll(Owner());
}

void CustomEntityLogicBase::RestFigures() {
    for (engine::Puppet* figure : Owner().GetAllInChildren<engine::Puppet>(true)) Rest(*figure);
}

void CustomEntityLogicBase::Rest(engine::Puppet& figure) {
    figure.Rest();
    figure.color.a = 1;
}

void CustomEntityLogicBaseExtension::AddMoveBehaviour(CustomEntityLogicBase& entity) {
    AddCustomBehaviour<MoveToPointBehaviour>(entity);
}

void CustomEntityLogicBaseExtension::AddLifeTimeBehaviour(CustomEntityLogicBase& entity, float lifeTime,
                                                          const engine::Value& userData) {
    entity.AddBehaviour<LifeTimeBehaviour>({}, std::make_shared<LifeTimeBehaviourData>(lifeTime, userData));
}

}  // namespace game
