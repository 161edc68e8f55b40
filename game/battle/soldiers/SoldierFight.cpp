// What a soldier does in a fight, and what is done to him.
#include <algorithm>
#include <cmath>

#include "game/Game.h"
#include "game/battle/behaviours/CommonBattleBehaviour.h"
#include "game/battle/behaviours/CommonEffectBehaviour.h"
#include "game/battle/behaviours/MoveToPointBehaviour.h"
#include "game/battle/behaviours/SoldierAnimationBehaviour.h"
#include "game/battle/effects/DamageNumberManager.h"
#include "game/battle/heroes/Character.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/battle/stage/Camera.h"
#include "game/duel/GameLogic.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "game/flow/GuideManager.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/sound/LastingSound.h"

namespace game {

using config::SkillTriggerType;
using engine::Task;
using runtime::CustomGameEntry;

namespace {

constexpr int FirstStrike = 35;  // the effect of a blow before all others
constexpr float EffectTime = 0.5f;
constexpr int SoldierRun = 30009;  // sound

Task<> Tremble() {
    co_await engine::Delay(200);
    co_await engine::Delay(500, engine::TimeKind::Unscaled);  // however fast the game runs
    Util::CameraShake(0.2f, 0.5f);
}

}  // namespace

void Soldier::ShowNumber(int number, const char* sign, const engine::Color& color) {
    OnceLanded([=, this] {
        Detach(CustomGameEntry::Get<DamageNumberManager>().Spawn(static_cast<float>(number), m_Panel->NumberPlace(),
                                                                 sign, color, nullptr, EDamageNumberType::Heal));
    });
}

void Soldier::ShakeStage() {
    const engine::Scope::Use shown(WhileShown());
    m_Shake = engine::Scope();
    const engine::Scope::Use inside(m_Shake);
    Detach(Tremble());
}

Task<> Soldier::MoveTo(engine::Vector3 des, float duration) {
    const runtime::LastingSound march(SoldierRun);
    if (auto* legs = Find<MoveToPointBehaviour>()) co_await legs->MoveToWithAnimation(des, duration, false);
}

Task<> Soldier::DoAttack(ObserverRef enemySoldier, int attackHp, float speed, bool hasCombo, bool isAttackFirst) {
    const ObserverRef self(this);
    auto* enemy = enemySoldier.As<Soldier>();
    if (!enemy || !m_Data) co_return;
    const bool isHard = isAttackFirst || attackHp >= enemy->ExportHp();
    if (auto* battle = Find<CommonBattleBehaviour>()) {
        if (auto* effects = Find<CommonEffectBehaviour>()) {
            const int effect = isAttackFirst ? FirstStrike : m_Data->MonsterDataConfig().AttackType;
            Detach(effects->AddAttackEffect(effect, enemy, enemy->CampType(), EffectTime, 1));
        }
        if (!hasCombo) ShakeStage();
        co_await battle->PlayAnimation(isHard ? "5_Skill_Normal" : "2_Attack_Normal", 0, true, speed);
    }
    if (!self) co_return;
    m_Data->AttackFirst = false;
    co_await TriggerManager::FireAndWait(SkillTriggerType::OnSoldierAttak, self, enemySoldier);
}

Task<> Soldier::DoHit(int attackHp, ObserverRef attacker, bool hasCombo, float speed) {
    const ObserverRef self(this);
    if (!m_Data) co_return;
    const LogicEntityBase* side = Duel().GetEntityBase(CampType());
    int damage = attackHp;
    if (side && side->PlayerEffectRatio > 0) {
        damage =
            static_cast<int>(std::floor(side->PlayerEffectRatio * static_cast<float>(attackHp - ExportDamageReduce())));
    }
    damage = std::max(1, damage);
    const bool isHurt = !ExportHolyShield();
    if (isHurt) {
        m_Data->CurHp -= damage;
        m_Data->CurAttack -= damage;
        ShowNumber(damage, "-", {1, 0, 0, 1});
    } else {
        m_Data->HolyShield = false;
        co_await TriggerManager::Fire(SkillTriggerType::HolyShieldDisapper, self, attacker);
        if (!self) co_return;
    }
    Detach(UpdateByData(false));
    if (CheckDie()) co_await TriggerManager::FireAndWait(SkillTriggerType::OnSoldierKill, attacker);
    if (!self) co_return;
    if (auto* battle = Find<CommonBattleBehaviour>(); battle && isHurt) {
        co_await battle->Hit(false, false, !hasCombo, speed, 0.05f);
    }
    co_await TriggerManager::Fire(SkillTriggerType::OnSoldierBeAttacked, self, attacker);
    if (isHurt) {
        const auto data = std::make_shared<SoldierHurtEventData>(SoldierHurtType::Attack, damage, attacker, self);
        const auto hurt = TriggerEventArgs::Create(self, SkillTriggerType::OnSoldierHurt, data);
        co_await TriggerManager::Fire(SkillTriggerType::OnSoldierBeAttackedHurt, self, hurt);
        co_await CustomGameEntry::Get<TriggerManager>().AsyncTriggerEvent(self, hurt);
    }
    if (!runtime::GameConfig::SettingData::IsTutorIsFinished()) {
        m_Shake.End();
        Util::FinishShake();
        CustomGameEntry::Get<GuideManager>().TriggerGuide(10);
    }
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
}

Task<> Soldier::DoAttackRole(ObserverRef hitCharacter, int attackHp, float speed) {
    const ObserverRef self(this);
    auto* hero = hitCharacter.As<Character>();
    if (!hero || !m_Data) co_return;
    Task<> swing;
    if (auto* moves = Find<SoldierAnimationBehaviour>()) swing = moves->PlayAnimation("5_Skill_Normal", 0, true, speed);
    if (auto* effects = Find<CommonEffectBehaviour>()) {
        Detach(effects->AddAttackEffect(m_Data->MonsterDataConfig().AttackType, hero, hero->CampType(), EffectTime, 1));
    }
    if (swing) co_await swing;
    if (hitCharacter) co_await hitCharacter.As<Character>()->OnHit(attackHp, self, true, speed, false, false);
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
}

}  // namespace game
