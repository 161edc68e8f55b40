/*
 * Keeps raw pointers to the soldiers standing on either side, and changes these two lines as
 * soldiers come, leave and fall. SpawnEntity asks for an entity and waits; the soldier enters his
 * line only when SoldierOnShowDone accepts him. Removal takes him out of the line before his
 * entity is hidden, so lookups stop finding him first. Where a coroutine needs a soldier after a
 * wait, it holds an ObserverRef and tests it again, since he may go meanwhile.
 */
#include "game/battle/soldiers/SoldierManager.h"

#include <algorithm>

#include "boot/events/MessengerInfo.h"
#include "boot/log/Logger.h"
#include "game/Game.h"
#include "game/battle/behaviours/CommonApperanceBehaviour.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/events/TriggerManager.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/EntityComponentExtension.h"
#include "runtime/time/AwaitableExtensions.h"

namespace game {

using boot::Logger;
using config::SkillTriggerType;
using engine::Task;
using runtime::CustomGameEntry;
using runtime::GameEntry;

Task<> SoldierManager::SpawnEntity(std::shared_ptr<Poker> poker, engine::Vector3 position) {
    const config::MonsterData_Config* monster = poker->GetMonster();
    if (!monster) co_return;
    const auto data = std::make_shared<SoldiersData>(runtime::EntityComponentExtension::GenEntityId(), 1,
                                                     "BusinessAssets", "Soldiers", *monster, poker, poker->CampType);
    data->IsOwner = true;
    data->Position = {position.x, position.y, -1000};  // behind the camera until the fight
    const auto entity = co_await runtime::AwaitableExtensions::ShowEntityAsync(
        GameEntry::Entity(), engine::EntityLogicType::Of<Soldier>(), "Soldiers", 1, data);
    const ObserverRef soldier(entity ? entity->Owner().Get<Soldier>() : nullptr);
    // An emptied reference ends the wait too; without that test, a soldier who goes before he is
    // shown would be dereferenced here.
    const auto hasCome = [soldier] { return !soldier || soldier.As<Soldier>()->CheckIsShowed(); };
    co_await engine::Until(hasCome);
    if (soldier) co_await TriggerManager::FireAndWait(SkillTriggerType::OnSoldieBeSummon, soldier, soldier);
}

void SoldierManager::SoldierOnShowDone(Soldier& soldier) {
    const CampType side = soldier.CampType();
    const Pokers& hand = Cards().GetHandPokersByCampType(side);
    if (std::ranges::find(hand, soldier.Data()->Poker) == hand.end()) {
        GameEntry::Entity().HideEntity(soldier.Id());  // his card has left the hand while he came
        return;
    }
    soldier.Data()->UpdateBoolValueByPoker();  // his card may have got a shield while he came
    LineOf(side).push_back(&soldier);
    // He must be in the line before the layout runs, and before the event below, so that its
    // receivers already find him there.
    ChangeEntityPosition(side, hand);
    GameEntry::Messenger().SendEventNotReturn(runtime::AZorvEventName::EVENT_ON_TIGGEROBSERVER_SPAWN,
                                              boot::MessengerInfo::Values(ObserverRef(&soldier)));
}

// Searches both lines, so callers needn't know his side, and nothing happens where he isn't found.
void SoldierManager::RemoveFromListBySoldier(const Soldier* soldier) {
    std::erase(_playerSoldiers, soldier);
    std::erase(_enemySoldiers, soldier);
}

void SoldierManager::RemoveSoldierEntityByPoker(const Poker* poker) {
    Soldier* soldier = GetSoldierByPoker(poker);
    if (!soldier) {
        Logger::Error("Soldier is null in Players and Enemies");
        return;
    }
    RemoveFromListBySoldier(soldier);
    GameEntry::Entity().HideEntity(soldier->Id());
}

// Takes the cards by value, because the list must stay valid however long this coroutine waits.
Task<> SoldierManager::RemoveEntitiesWithAnimationByPokers(Pokers pokers) {
    std::vector<ObserverRef> leaving;
    std::vector<Task<>> effects;
    for (const auto& poker : pokers) {
        Soldier* soldier = GetSoldierByPoker(poker.get());
        if (!soldier) continue;
        leaving.emplace_back(soldier);
        // He leaves before the effects are awaited, so GetSoldierByPoker no longer finds him; a
        // card listed twice is skipped the second time.
        RemoveFromListBySoldier(soldier);
        auto* appearance = soldier->Find<CommonApperanceBehaviour>();
        if (appearance) effects.push_back(appearance->ToEffectDisappear(soldier->CampType()));
    }
    co_await engine::AllEnd(std::move(effects));
    for (const ObserverRef& who : leaving) {
        if (who) GameEntry::Entity().HideEntity(who.As<Soldier>()->Id());
    }
}

Soldier* SoldierManager::GetFirstSoldierByCamp(CampType campType) const {
    const Line& line = GetSoldiersByCamp(campType);
    return line.empty() ? nullptr : line.front();
}

SoldierManager::Line SoldierManager::GetAllSoldiers() const {
    // A copy, so that SoldierCheckDie and others can walk it while the lines themselves change.
    Line all = _playerSoldiers;
    all.insert(all.end(), _enemySoldiers.begin(), _enemySoldiers.end());
    return all;
}

Soldier* SoldierManager::GetSoldierByPoker(const Poker* poker) const {
    for (const Line* line : {&_playerSoldiers, &_enemySoldiers}) {
        for (Soldier* soldier : *line) {
            if (soldier->Data() && soldier->Data()->Poker.get() == poker) return soldier;
        }
    }
    return nullptr;
}

Soldier* SoldierManager::GetSoldierByUniqueID(const std::string& uniqueID) const {
    const Line all = GetAllSoldiers();
    const auto found =
        std::ranges::find_if(all, [&](const Soldier* who) { return who->TriggerObserverUniqueID() == uniqueID; });
    return found == all.end() ? nullptr : *found;
}

SoldierManager::Line SoldierManager::GetSoldiersByRace(CampType campType, config::RaceType raceType) const {
    Line found;
    // GetSoldiersByCamp would take None for the enemy, so it is answered here with an empty list.
    if (campType == CampType::None) return found;
    std::ranges::copy_if(GetSoldiersByCamp(campType), std::back_inserter(found), [&](const Soldier* who) {
        if (who->IsDie || who->HasTriggerDie() || who->CheckDie()) return false;
        const auto* race = who->Data()->RaceDataConfig();
        // A creature without a race row is left out, even when None asks for every race.
        return race && (raceType == config::RaceType::None || race->MonsterRace == raceType);
    });
    return found;
}

// Goes over both lines until nobody new falls. If one soldier's death trigger takes another's last
// hit points, the other is handled in the same pass when he stands later in the list, otherwise in
// the next. HasTriggerDie ends the loop, since whoever is marked no longer counts as falling. The
// battle state is read once and holds for the whole call.
Task<bool> SoldierManager::SoldierCheckDie() {
    // Who falls while his line strikes the hero falls silently.
    const bool isAnnounced = CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.gameBattleStateType !=
                             GameBattleLogicData::GameBattleStateType::BattleAttackRole;
    const auto falls = [](const Soldier* who) { return who && who->CheckDie() && !who->HasTriggerDie(); };
    bool anybody = false;
    // Those who fall may take others with them.
    for (Line line = GetAllSoldiers(); std::ranges::any_of(line, falls); line = GetAllSoldiers()) {
        anybody = true;
        const std::vector<ObserverRef> all(line.begin(), line.end());
        for (const ObserverRef& who : all) {
            auto* soldier = who.As<Soldier>();
            // Asked anew for each soldier, since a trigger awaited earlier in this pass may have
            // changed or removed him.
            if (!falls(soldier)) continue;
            // Set before the wait, so that another check running during the trigger doesn't
            // announce him a second time.
            soldier->SetHasTriggerDie(true);
            if (isAnnounced) co_await TriggerManager::FireAndWait(SkillTriggerType::OnSoldierDead, soldier, false);
            // The fall isn't awaited, so this method may return while DoDie is still running.
            if (who) Detach(soldier->DoDie(true));
        }
    }
    co_return anybody;
}

void SoldierManager::OnEnterScene() {
    // Starts from empty lines and without an earlier registration, even if the scene is entered
    // twice in a row.
    OnLeaveScene();
    GameEntry::Messenger().RegisterEvent(runtime::AZorvEventName::EVENT_ON_ACE_CHANGED,
                                         engine::On<&SoldierManager::OnPokerAceChange>(this));
}

void SoldierManager::OnLeaveScene() {
    _playerSoldiers.clear();
    _enemySoldiers.clear();
    GameEntry::Messenger().UnRegisterEvent(runtime::AZorvEventName::EVENT_ON_ACE_CHANGED,
                                           engine::On<&SoldierManager::OnPokerAceChange>(this));
}

// Ignores a message without a card, and a card for which no soldier stands. The refresh is
// detached, because a plain event handler can't await it.
engine::Value SoldierManager::OnPokerAceChange(const engine::Value& sender) {
    const auto* info = sender.Find<boot::MessengerInfo>();
    const auto* card = info ? ObserverRef(info->param1).As<Poker>() : nullptr;
    if (Soldier* soldier = card ? GetSoldierByPoker(card) : nullptr) Detach(soldier->RefreshSoldierByPoker());
    return {};
}

}  // namespace game
