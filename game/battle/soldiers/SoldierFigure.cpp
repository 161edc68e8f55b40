// How a soldier is seen: he comes, shows his creature and his numbers, and changes with his card.
#include <algorithm>

#include "game/battle/behaviours/FigureBehaviours.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/effects/UIEffectManager.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/battle/round/GameBattleLogicContant.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffBase.h"
#include "game/duel/skills/SkillBase.h"
#include "game/util/HoverTips.h"
#include "game/util/Lookups.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using engine::Object;
using engine::Ref;
using engine::Task;
using engine::Value;
using engine::Vector3;
using runtime::CustomGameEntry;
using runtime::GameEntry;

void Soldier::OnShow(const Value& userData) {
    CustomEntityLogicBase::OnShow(userData);
    BeginAnotherLife();
    m_Buffs = {};
    m_IsShowed = false;
    m_Data = userData.Is<SoldiersData>() ? userData.As<SoldiersData>() : nullptr;
    m_Panel = Owner().GetInChildren<SoldierPanel>();
    if (!m_Data) return;
    InitSkill(true);
    Util::CreateHoverByHoverType(Id(), Util::HoverType::Creature, &Owner(), this);
    const engine::Scope::Use inside(WhileShown());
    Detach(Appear());
}

void Soldier::OnHide(bool isShutdown, const Value& userData) {
    // One who was still appearing when the duel was left has joined his line after it was cleared.
    if (auto* soldiers = engine::Find<SoldierManager>()) soldiers->RemoveFromListBySoldier(this);
    BeginAnotherLife();
    m_Data = nullptr;
    CustomEntityLogicBase::OnHide(isShutdown, userData);
}

void Soldier::RestFigures() {
    if (m_Figure) Rest(*m_Figure);
}

Task<> Soldier::Appear() {
    co_await UpdateByData(false);
    FigureBehaviours::AddTo(*this);
    GiveFigureToBehaviours();
    co_await Find<SoldierAnimationBehaviour>()->Birth();
    m_IsShowed = true;
    CustomGameEntry::Get<SoldierManager>().SoldierOnShowDone(*this);
}

void Soldier::GiveFigureToBehaviours() {
    FigureBehaviours::Use(*this, m_Figure ? &m_Figure->Owner() : nullptr);
}

bool Soldier::IsHidden() const {
    return m_Data->Poker->IsBack && !CustomGameEntry::Get<GameBattleLogic>().IsStarted();
}

Task<> Soldier::UpdateByData(bool buffChange) {
    const ObserverRef self(this);
    if (!m_Data || !Visible()) co_return;
    const float way = CampType() == game::CampType::Player ? -1.0f : 1.0f;
    Owner().SetScale({way, 1, 1});
    m_Panel->Owner().SetScale({way, 1, 1});
    OnceLanded([this, buffChange] { m_Panel->Show(*this, IsHidden(), buffChange); });
    RefreshBuff();
    if (ExportHolyShield()) co_await engine::Delay(500);
    if (self && (!m_Figure || m_FigureName != FigureName())) co_await LoadSoldierResource();
}

void Soldier::RefreshAttributeColor() {
    if (m_Data) m_Panel->ShowColors(*this);
}

void Soldier::RefreshBuff() {
    if (m_Data && !IsDie) m_Panel->ShowBuffs(this);
}

std::string Soldier::FigureName() const {
    return IsHidden() ? GameBattleLogicContant::ShadowSoldierResource : m_Data->MonsterDataConfig().ResourceName;
}

/// Until the new creature has come he keeps the figure that he has.
Task<> Soldier::LoadSoldierResource() {
    const ObserverRef self(this);
    const std::string name = FigureName();
    const std::function<Object*()> former = [this, self, name]() -> Object* {
        return self && name == FigureName() && m_Figure ? &m_Figure->Owner() : nullptr;
    };
    const Ref<Object> loaded = co_await runtime::ResourceComponentExtension::LoadDrovelCharacter(
        GameEntry::Resource(), name, &Owner(), former);
    if (!loaded) co_return;
    if (!self || name != FigureName()) {
        loaded->Destroy();
        co_return;
    }
    m_FigureName = name;
    loaded->SetPosition({});
    loaded->SetScale({1.3f, 1.3f, 1});
    m_Figure = loaded->Get<engine::Puppet>();
    GiveFigureToBehaviours();
}

Task<> Soldier::RefreshSoldierByPoker() {
    const ObserverRef self(this);
    const auto* monster = m_Data ? m_Data->Poker->GetMonster() : nullptr;
    if (!monster) co_return;
    const bool strikesFirst = m_Data->AttackFirst, hasShield = m_Data->HolyShield;
    m_Data->UpdateByMonsterDataConfig(*monster);
    // An ace that counts anew is still the same creature.
    m_Data->AttackFirst = strikesFirst;
    m_Data->HolyShield = hasShield;
    co_await UpdateByData(false);
    if (self) InitSkill(true);
}

// What he does for his skills and buffs to be seen

Task<> Soldier::BeforeSkillAddBuffExecute(SkillBase& skill, BuffBase&) {
    const auto* row = skill.MonsterSkillData();
    auto* moves = Find<SoldierAnimationBehaviour>();
    if (!row || !moves || row->Animation == config::SoldierAnimation::None) co_return;
    co_await moves->PlayAnimation(GameBattleLogicContant::GetAnimNameBySoldierAnimation(row->Animation), 0, true, 1);
}

/// Something flies from him to everybody on whom his buff acts.
Task<> Soldier::OnSkillOwnerBuffPlay(std::shared_ptr<BuffStartExcuteEventArgs> args) {
    const std::shared_ptr<BuffBase> buff = args ? args->Buff : nullptr;
    if (!buff || !buff->SkillBase || !buff->SkillBase->MonsterSkillData() || buff->Provider != ObserverRef(this)) {
        co_return;
    }
    const auto above = [](const Object& object) {
        const Vector3 place = object.WorldPosition();
        return Vector3{place.x, place.y + 1.2f, 0};
    };
    constexpr float FlightTime = 0.4f;
    const Vector3 from = above(*GetTransform(true));
    const ObserverSet effecters = args->Effecters;
    for (const ObserverRef& who : effecters) {
        if (!who || who->GetTriggerObserverType() == TriggerObserverType::Poker) continue;
        const Object* target = who->GetTransform(true);
        if (!target) continue;
        auto* entity = who.As<CustomEntityLogicBase>();
        const Vector3 to = above(*target);
        for (const EBuffCustomType kind : buff->BuffCustomTypes()) {
            const std::string effect = Util::GetSoldierFlyEffectAssetName(&buff->BuffDataConfig(), kind);
            if (effect.empty()) continue;
            co_await CustomGameEntry::Get<UIEffectManager>().SpawnBezierCurveEffect(effect, from, to, FlightTime);
            if (entity && who) entity->Expect(FlightTime);
        }
    }
}

}  // namespace game
