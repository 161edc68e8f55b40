#include "game/road/Runs.h"

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "engine/data/Text.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/road/Belongings.h"
#include "game/util/ConfigBranches.h"

namespace game {

namespace {

/// Opens the packs that his level has earned him since they were looked at last. The result is all that is in them.
Util::Items OpenPacks(int heroId) {
    Util::Items items;
    const int level = std::get<0>(Run().HeroData->GetHeroLevelProgressModel(heroId));
    const auto& packs = CardUnlock_ConfigBranch::Instance();
    for (const auto* row : packs.GetUnlockCardSetByHeroIdAndHeroLevel(heroId, level)) {
        if (Run().CardSetUnlockData->GetIsUnlock(row->CardSet)) continue;
        if (const auto pack = engine::ReadNumber<int>(row->CardSet)) {
            const auto* inIt = Tables().TBItem->GetUnlockPackItemConfigs(*pack);
            if (inIt) items.insert(items.end(), inIt->begin(), inIt->end());
        }
        Run().CardSetUnlockData->AddUnlock(row->CardSet);
    }
    return items;
}

/// The run goes; what the player has reached and seen in it stays.
void Forget(bool isPvp) {
    Run().WriteCacheDataToLocalStorage();
    Run().ResetGameData(isPvp);
}

}  // namespace

Deal Runs::Start(int heroId, int level) {
    if (!Run().HeroData->HasUnlockHero(heroId)) return Deal::NotNow;
    Run().ResetGameData(false);
    Way().SetAdvanced(level);
    Hero().InitMainLineRole(heroId);
    return Deal::Done;
}

std::shared_ptr<GameBattleResult> Runs::End(bool isWin) {
    const auto end = std::make_shared<GameBattleResult>(isWin);
    const int heroId = Hero().HeroId;
    HeroData& heroes = *Run().HeroData;
    if (isWin) {
        const int before = heroes.GetMaxAdvance(heroId);
        heroes.AddPass();
        const int now = heroes.GetMaxAdvance(heroId);
        if (now > before) end->Difficulty = now;
        end->WasHardest = Way().CurrentAdvanced == Tables().TBAdvanced->GetMaxAdvance();
        heroes.AddHeroUnlock();
    }
    heroes.CaculateExp();
    if (heroes.HasUnlockHero(heroId)) end->Opened = OpenPacks(heroId);
    Forget(false);
    return end;
}

// The duel mode -----------------------------------------------------------------------------------------------------

void Runs::StartDuels(int heroId) {
    Hero().InitPvpRole(heroId);
}

void Runs::ForgetDuels() {
    Run().ResetGameData(true);
}

std::shared_ptr<PvpBattleResultParams> Runs::EndMatch(bool isWin, const config::PvpMainLine_Config* match) {
    if (match) TakePurse(match->GoldDrop, match->DiamondDrop);
    return std::make_shared<PvpBattleResultParams>(isWin, match);
}

std::shared_ptr<PvpBattleResultParams> Runs::EndDuels(bool isWin) {
    const auto result = std::make_shared<PvpBattleResultParams>(isWin, nullptr);
    HeroData& player = *Run().HeroData;
    result->Gained = player.GetPvpProgressModel().GetFinalCupsInPvp(result->Wins, Way().LoseCount);
    player.AddCups(*result->Gained);
    Forget(true);
    return result;
}

}  // namespace game
