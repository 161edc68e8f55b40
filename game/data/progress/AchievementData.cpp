#include "game/data/progress/AchievementData.h"

#include <algorithm>
#include <limits>

#include "game/data/progress/AchievementManager.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using config::AchievementCondition;

namespace {

void Check(AchievementCondition condition) {
    runtime::CustomGameEntry::Get<AchievementManager>().SetAchievement(condition);
}

void Raise(int& highest, int value, AchievementCondition condition) {
    if (value <= highest) return;
    highest = value;
    Check(condition);
}

void CountOne(int& count, AchievementCondition condition) {
    if (count == std::numeric_limits<int>::max()) return;
    ++count;
    Check(condition);
}

void Add(std::vector<int>& ids, int id, AchievementCondition condition) {
    if (std::ranges::find(ids, id) != ids.end()) return;
    ids.push_back(id);
    Check(condition);
}

void Set(bool& flag, AchievementCondition condition) {
    if (flag) return;
    flag = true;
    Check(condition);
}

}  // namespace

void AchievementData::SetPveMaxBeatLevel(int level) {
    Raise(PveMaxBeatLevel, level, AchievementCondition::Level);
}
void AchievementData::SetPveRaces(int raceType) {
    Add(PveRaces, raceType, AchievementCondition::Race);
}
void AchievementData::SetPveKillEnemys(int enemyId) {
    Add(PveKillEnemys, enemyId, AchievementCondition::KillEnemy);
}
void AchievementData::SetGold(int gold) {
    Raise(MaxGoldCount, gold, AchievementCondition::Gold);
}
void AchievementData::SetMaxHitCombo(int hitCombo) {
    Raise(MaxHitCombo, hitCombo, AchievementCondition::HitCombo);
}
void AchievementData::AddOnePvpCount() {
    CountOne(PvpCount, AchievementCondition::PvpCount);
}
void AchievementData::AddPvpWinCount() {
    CountOne(PvpWinCount, AchievementCondition::PvpWinCount);
}
void AchievementData::AddPvpFailCount() {
    CountOne(PvpFailCount, AchievementCondition::PvpFailCount);
}
void AchievementData::SetPvpMaxLevel(int level) {
    Raise(PvpMaxLevel, level, AchievementCondition::PvpLevel);
}

void AchievementData::SetPveBeatHandCount(int handCount) {
    Raise(PveHandCountMax, handCount, AchievementCondition::HandCountBeat);
    if (PveHandCountMin != 0 && handCount >= PveHandCountMin) return;
    PveHandCountMin = handCount;
    Check(AchievementCondition::HandCountBeat);
}

void AchievementData::AddPveSacrificeMaxCountOneGame(bool isClear) {
    if (isClear) {
        PveSacrificeMaxCountOneGame = 0;
    } else {
        CountOne(PveSacrificeMaxCountOneGame, AchievementCondition::SacrificeOneGame);
    }
}
void AchievementData::TriggerPveSacrifice() {
    Check(AchievementCondition::SacrificeOneGame);
}

void AchievementData::SetIsCostGoldKillEnemy() {
    Set(IsCostGoldKillEnemy, AchievementCondition::CostGoldKillEnemy);
}
void AchievementData::SetIsPoisonKillEnemy() {
    Set(IsPoisonKillEnemy, AchievementCondition::PoisonKillEnemy);
}
void AchievementData::SetIsRejectRevive() {
    Set(IsPveRejectRevive, AchievementCondition::RejectRevive);
}
void AchievementData::SetPveLevel(int level) {
    Raise(PveMaxLevel, level, AchievementCondition::PveLevel);
}

bool AchievementData::CheckPveKillEnemy(int enemyId) const {
    return std::ranges::find(PveKillEnemys, enemyId) != PveKillEnemys.end();
}

int AchievementData::GetPveBeatHandCount(const std::string& conditionSign) const {
    if (conditionSign.starts_with('>')) return PveHandCountMax;
    return conditionSign.starts_with('<') ? PveHandCountMin : 0;
}

}  // namespace game
