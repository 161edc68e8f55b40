#include "game/road/Runs.h"

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/data/Text.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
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

Runs::Lessons Runs::End() {
    const int heroId = Hero().HeroId;
    Lessons lessons{.Exp = Run().HeroData->GetExp(heroId), .Gained = Way().GetTempExp()};
    Run().HeroData->CaculateExp();
    if (Run().HeroData->HasUnlockHero(heroId)) lessons.Opened = OpenPacks(heroId);
    Forget(false);
    return lessons;
}

// The duel mode -----------------------------------------------------------------------------------------------------

void Runs::StartDuels(int heroId) {
    Hero().InitPvpRole(heroId);
}

void Runs::ForgetDuels() {
    Run().ResetGameData(true);
}

int Runs::EndDuels() {
    HeroData& player = *Run().HeroData;
    const int cups = player.GetPvpProgressModel().GetFinalCupsInPvp(Way().WinCount, Way().LoseCount);
    player.AddCups(cups);
    Forget(true);
    return cups;
}

}  // namespace game
