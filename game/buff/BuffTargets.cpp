// Whom the rows of buffs mean.
#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/battle/heroes/Character.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "game/duel/cards/PokerManager.h"
#include "game/util/TargetSelection.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using boot::Logger;
using config::TargetRangeType;
using config::TargetSelectType;
using config::TargetType;
using runtime::CustomGameEntry;

namespace {

Candidates InRange(const config::TargetSpec& spec, CampType side) {
    Candidates found;
    switch (spec.Range) {
        case TargetRangeType::Hand:
        case TargetRangeType::Draw:
        case TargetRangeType::Drop:
        case TargetRangeType::Palming: {
            const PokerPileInfo* piles = Cards().GetPokerPileInfo(side);
            const PokerPile* pile = piles ? piles->GetPokerPileByTargetRangeType(spec.Range) : nullptr;
            if (!pile) break;
            for (const auto& card : pile->GetPokersByRaceType(spec.Race)) found.push_back(card.get());
            break;
        }
        case TargetRangeType::Creature:
            for (Soldier* soldier : CustomGameEntry::Get<SoldierManager>().GetSoldiersByRace(side, spec.Race)) {
                found.push_back(soldier);
            }
            break;
        case TargetRangeType::Player:
            if (Character* hero = Heroes().GetPlayerRole(side)) found.push_back(hero);
            break;
        default:
            break;
    }
    return found;
}

ObserverSet Active(const Candidates& who) {
    ObserverSet active;
    for (const Observer* one : who) {
        if (one->IsBuffObserverActive()) active.emplace_back(one);
    }
    return active;
}

const config::BuffData_Config* RowOf(int buffId) {
    return Tables().TbBuff->GetOrDefault(buffId);
}

}  // namespace

ObserverSet BuffManager::Choose(const config::BuffData_Config& row, int block, CampType side,
                                const ObserverRef& provider, bool isDry) const {
    const config::TargetSpec spec = row.Target(block);
    if (spec.Range == TargetRangeType::GameBuffOwner) return {&m_GameBuffOwner};
    if (side != CampType::Player && side != CampType::Enemy) return {};
    Candidates found;
    if (spec.Type == TargetType::Own) found = InRange(spec, side);
    if (spec.Type == TargetType::Enemy) found = InRange(spec, Util::GetOpponentCamp(side));
    if (spec.Type == TargetType::All) {
        found = InRange(spec, CampType::Player);
        const Candidates others = InRange(spec, CampType::Enemy);
        found.insert(found.end(), others.begin(), others.end());
    }
    return Active(Util::GetArrayByTargetSelectType(std::move(found), spec.Select, spec.Amount, provider.Get(), isDry));
}

ObserverSet BuffManager::Owners(const config::BuffData_Config& row, const ObserverRef& provider, bool isDry) const {
    if (!provider) return {};
    const config::TargetSpec spec = row.Target(1);
    if (spec.Range != TargetRangeType::GameBuffOwner &&
        (spec.Select == TargetSelectType::Self || spec.Select == TargetSelectType::BuffOwner)) {
        return {provider};
    }
    return Choose(row, 1, provider->TriggerObserverCampType(), provider, isDry);
}

ObserverSet BuffManager::Effecters(const config::BuffData_Config& row, const ObserverRef& owner,
                                   const ObserverRef& provider, CampType side, bool isDry) const {
    if (!owner || !owner->IsBuffObserverActive()) return {};
    const TargetSelectType select = row.Target(2).Select;
    if (select == TargetSelectType::BuffOwner) return {owner};
    if (side == CampType::None) Logger::Error<BuffManager>("GetBuffEffectersByBuff 没有找到 provider ");
    if (select == TargetSelectType::Self) return provider ? ObserverSet{provider} : ObserverSet{};
    return Choose(row, 2, side, provider, isDry);
}

ObserverSet BuffManager::GetBuffObserversByBuffId(const ObserverRef& provider, int buffId) const {
    const auto* row = RowOf(buffId);
    return row ? Owners(*row, provider, false) : ObserverSet();
}

ObserverSet BuffManager::GetBuffEffectersByBuff(const BuffBase& buff) const {
    if (!CheckBuffExist(&buff)) return {};
    // The provider may be gone: then his side still counts.
    return Effecters(buff.BuffDataConfig(), buff.BuffObserver, buff.Provider, buff.BuffProviderCampType, false);
}

bool BuffManager::FindsSomebody(int buffId, const ObserverRef& provider) const {
    const auto* row = RowOf(buffId);
    if (!row || !provider) return false;
    for (const ObserverRef& owner : Owners(*row, provider, true)) {
        if (!Effecters(*row, owner, provider, provider->TriggerObserverCampType(), true).empty()) return true;
    }
    return false;
}

}  // namespace game
