/*
 * Raises the ability triggers around the comparison of points and the arrival of soldiers, and
 * plays one exchange of blows between the two front soldiers. The trigger methods go through
 * TriggerManager and then wait for GameTaskManager, so what abilities have set off is over before
 * the fight goes on. OnAttackLogic has a fixed course: triggers, a possible first strike, a check
 * for the fallen, then rounds of simultaneous blows. A wait may cost a fighter his entity, so both
 * are held as ObserverRef and tested again afterwards.
 */
#include "game/battle/round/GameBattleBuffLogic.h"

#include <algorithm>

#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/events/TriggerManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"

namespace game {

using config::SkillTriggerType;
using engine::Delay;
using engine::Task;
using runtime::CustomGameEntry;

namespace {

constexpr int Pause = 100;  // milliseconds between blows

// Both references are taken before the first wait; the enemy's trigger goes out only when the
// player's Fire has ended.
Task<> RaiseForBoth(SkillTriggerType player, SkillTriggerType enemy) {
    const auto& heroes = Heroes();
    const ObserverRef own(heroes.CharacterEntityLogic()), other(heroes.CharacterEnemyEntityLogic());
    co_await TriggerManager::Fire(player, own, own);
    co_await TriggerManager::Fire(enemy, other, other);
}

// The result is seen from the player's side, so on a loss the two triggers change places: his hero
// gets `lose`, the enemy's `win`. A draw with `None` raises nothing, but tasks are waited for all
// the same.
Task<> RaiseByPoints(SkillTriggerType win, SkillTriggerType lose, SkillTriggerType draw) {
    switch (Cards().GetPlayerCardPointResultType()) {
        case CardPointResultType::Win:
            co_await RaiseForBoth(win, lose);
            break;
        case CardPointResultType::Lose:
            co_await RaiseForBoth(lose, win);
            break;
        case CardPointResultType::Darw:
            if (draw != SkillTriggerType::None) co_await RaiseForBoth(draw, draw);
            break;
    }
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
}

/// Where abilities act at once, one of two who fight may be gone before his next blow.
bool HasDroppedOut(const ObserverRef& one, const ObserverRef& other) {
    if (!one || !other) return true;
    // Without this setting a soldier marked as dead still plays his part; only a lost reference
    // counts.
    if (!CustomGameEntry::GameConfig().userDieImmediately()) return false;
    return one.As<Soldier>()->IsDie || other.As<Soldier>()->IsDie;
}

Task<> Then(Task<> what, std::function<void()> next) {
    co_await what;
    next();
}

}  // namespace

bool GameBattleBuffLogic::CheckPlayerOrEnemyDie() {
    const auto& heroes = Heroes();
    return std::ranges::any_of(std::array{CampType::Player, CampType::Enemy}, [&](CampType side) {
        const Character* hero = heroes.GetPlayerRole(side);
        // A side without a hero counts as not fallen.
        return hero && hero->CheckDead();
    });
}

Task<> GameBattleBuffLogic::BeforeCardPointResultEvent() {
    return RaiseByPoints(SkillTriggerType::BeforeWinCard, SkillTriggerType::BeforeLoseCard, SkillTriggerType::None);
}

Task<> GameBattleBuffLogic::CardPointResultEvent() {
    return RaiseByPoints(SkillTriggerType::WinCard, SkillTriggerType::LoseCard, SkillTriggerType::DrawCard);
}

Task<> GameBattleBuffLogic::FireBattleCreateMonsterEvent() {
    const SoldierManager::Line line = CustomGameEntry::Get<SoldierManager>().GetAllSoldiers();
    // A copy in reverse order: abilities may change the lines while the loop waits, and whoever
    // has gone by then is skipped.
    const std::vector<ObserverRef> all(line.rbegin(), line.rend());
    for (const ObserverRef& soldier : all) {
        if (soldier) co_await TriggerManager::Fire(SkillTriggerType::OnPokerToSoldier, soldier, soldier);
    }
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
}

Task<> GameBattleBuffLogic::OnAttackLogic(std::function<void()> onBlow) {
    auto& lines = CustomGameEntry::Get<SoldierManager>();
    const ObserverRef own(lines.GetFirstSoldierByCamp(CampType::Player));
    const ObserverRef other(lines.GetFirstSoldierByCamp(CampType::Enemy));
    if (HasDroppedOut(own, other)) co_return;
    // Neither can harm the other any more.
    if (lines.IsReachMaxSameSoldierCombatTimes(own.As<Soldier>(), other.As<Soldier>())) {
        // Detached, so the exchange ends at once and doesn't wait for two death effects.
        Detach(own.As<Soldier>()->DoDie(true));
        Detach(other.As<Soldier>()->DoDie(true));
        co_return;
    }
    co_await TriggerManager::Fire(SkillTriggerType::BeforeSoldierAttak, own, other);
    co_await TriggerManager::Fire(SkillTriggerType::BeforeSoldierAttak, other, own);
    co_await CustomGameEntry::Get<GameTaskManager>().WaitTaskDone();
    if (HasDroppedOut(own, other)) co_return;

    struct Fighter {
        ObserverRef who, against;
        int attack = 0, blows = 0;
        bool strikesFirst = false;
        Soldier* operator->() const { return who.As<Soldier>(); }
        void Read() { attack = (*this)->ExportAttack(); }
    };
    Fighter fighters[] = {{own, other}, {other, own}};
    // Read only now, because the triggers above may have changed attack and first strike.
    for (Fighter& one : fighters) {
        one.Read();
        one.strikesFirst = one->ExportAttackFirst();
    }
    // Two who strike first strike together.
    if (fighters[0].strikesFirst == fighters[1].strikesFirst) {
        fighters[0].strikesFirst = fighters[1].strikesFirst = false;
    }
    // At most one fighter still has the flag here. It stays set after his blow, and so `strikes`
    // leaves him out of the rounds below.
    for (const Fighter& first : fighters) {
        if (!first.strikesFirst) continue;
        co_await first->DoAttack(first.against.As<Soldier>(), first.attack, 1, false, true);
        if (!first.who || !first.against) co_return;
        co_await first.against.As<Soldier>()->DoHit(first.attack, first.who, false, 1);
        if (!first.who || !first.against) co_return;
        // The wound may have changed what either can deal, so the return blow counts with fresh
        // amounts.
        for (Fighter& one : fighters) one.Read();
        co_await Delay(300);
        if (HasDroppedOut(own, other)) co_return;
        break;
    }
    if (const bool somebodyFell = co_await lines.SoldierCheckDie(); somebodyFell) co_return;
    if (HasDroppedOut(own, other)) co_return;

    // A combo of 0 is one blow, a combo of 2 is three. With 3 against 1 and no first strike, both
    // strike in round 1 and only the first in rounds 2 and 3.
    for (Fighter& one : fighters) one.blows = one->ExportHitCombo() + 1;
    const int rounds = std::max(fighters[0].blows, fighters[1].blows);
    for (int round = 1; round <= rounds; ++round) {
        std::vector<Task<>> blows, wounds;
        const auto strikes = [&](const Fighter& one) { return one.blows >= round && !one.strikesFirst; };
        for (const Fighter& one : fighters) {
            if (!strikes(one)) continue;
            const float speed = static_cast<float>(one.blows);
            blows.push_back(
                Then(one->DoAttack(one.against.As<Soldier>(), one.attack, speed, rounds > 1, false), onBlow));
        }
        // Both blows end before a wound is dealt, and `attack` was read before the rounds, so a
        // wound doesn't weaken the blow struck in the same round.
        co_await engine::AllEnd(std::move(blows));
        if (HasDroppedOut(own, other)) co_return;
        for (const Fighter& one : fighters) {
            if (!strikes(one)) continue;
            const float speed = static_cast<float>(one.blows);
            wounds.push_back(Then(one.against.As<Soldier>()->DoHit(one.attack, one.who, rounds > 1, speed), onBlow));
        }
        co_await engine::AllEnd(std::move(wounds));
        co_await Delay(Pause);
        if (HasDroppedOut(own, other)) co_return;
    }
    co_await Delay(Pause);
}

}  // namespace game
