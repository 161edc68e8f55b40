#include "game/data/run/PvpEnemyData.h"

#include <algorithm>
#include <limits>

#include "boot/log/Logger.h"
#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/PvpTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/battle/stage/SaveDrovelUnitPic.h"
#include "game/data/DataContainer.h"
#include "game/data/run/TestToolsData.h"
#include "game/util/ConfigBranches.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"

namespace game {

using boot::Logger;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

const config::Tables& Tables() {
    return *GameEntry::Config().Tables;
}

constexpr std::size_t MostCards = 500, MostThings = 200, LongestText = 64;

template <class T>
void Limit(std::vector<T>& list, std::size_t most) {
    if (list.size() > most) list.resize(most);
}

/// Marks that the game's texts give a meaning to go; so does what is cut off, by whole letters.
void MakePlain(std::string& text) {
    std::erase_if(text, [](char letter) {
        return static_cast<unsigned char>(letter) < ' ' ||
               std::string_view("<>{}[]\\").find(letter) != std::string::npos;
    });
    if (text.size() <= LongestText) return;
    std::size_t end = LongestText;
    while (end > 0 && (static_cast<unsigned char>(text[end]) & 0xC0) == 0x80) --end;
    text.resize(end);
}

bool IsOfSender(const ComposePokerSerData& merged, int senderId) {
    if (!merged.CardData || !merged.MonsterSerData || !merged.MonsterSerData->MonsterData) return false;
    const int id = merged.CardData->Id;
    const int most = CustomGameEntry::LoginManager().PlayerMaxComposePokerCount;
    const auto& parts = merged.MonsterSerData->SpritePathDataList;
    return config::IsOwnCompose(id, senderId, most) && merged.MonsterSerData->MonsterData->Id == id &&
           SaveDrovelUnitPic::IsName(merged.LocalizationId) &&
           SaveDrovelUnitPic::IsName(merged.MonsterSerData->MonsterData->ResourceName) &&
           std::ranges::all_of(parts, [](const SpritePathData& part) {
               return part._texturePath.empty() ||
                      (part._texturePath.starts_with("Assets/") && part._texturePath.find("..") == std::string::npos);
           });
}

}  // namespace

bool PvpEnemyData::CheckSnapshot(PvpEnemyPersistenceData& enemy) {
    if (!enemy.GameData || enemy.UUID == 0) return false;
    // Whoever shares it goes on with his own.
    enemy.GameData = std::make_shared<PersistenceData>(*enemy.GameData);
    PersistenceData& run = *enemy.GameData;
    run.PvpEnemyPersistenceData.reset();
    BattleRoleDataPersistenceData& hero = run.BattleRoleDataPersistenceData;
    MakePlain(enemy.UserInfo);
    enemy.WinCount = Counted(enemy.WinCount);
    enemy.LoseCount = Counted(enemy.LoseCount);
    for (int* number : {&hero.Gold, &hero.Diamond, &hero.CurrentHp, &hero.MaxHp}) *number = Counted(*number);

    Limit(run.PokerPersistenceData.SinglePokerDeckDatas, MostCards);
    Limit(run.BossSkillPersistenceData.Skills, MostThings);
    Limit(run.RemainsPersistenceData.Remains, MostThings);
    Limit(run.GameBuffPersistenceData.GameBuffLocalizationDatas, MostThings);
    std::erase_if(run.BossSkillPersistenceData.Skills, [](int id) { return !Tables().TbSkill->GetOrDefault(id); });
    std::erase_if(run.RemainsPersistenceData.Remains, [](int id) { return !Tables().TbRemains->GetOrDefault(id); });
    std::erase_if(run.GameBuffPersistenceData.GameBuffLocalizationDatas,
                  [](const GameBuffLocalizationData& buff) { return !Tables().TbBuff->GetOrDefault(buff.BuffId); });

    auto& merged = run.ComposePokerPersistenceData.ComposePokerSerDataList;
    // Opponents are known by the negative of their user's id.
    const int senderId = -std::max(enemy.UUID, -std::numeric_limits<int>::max());
    std::erase_if(merged, [&](const ComposePokerSerData& one) { return !IsOfSender(one, senderId); });
    Limit(merged, MostCards);
    for (ComposePokerSerData& one : merged) {
        config::MonsterDataProperty& creature = *one.MonsterSerData->MonsterData;
        for (std::string* text : {&one.CardData->CardFace, &one.CardData->Desc, &one.CardData->SkillName,
                                  &one.CardData->SkillName2, &creature.MonsterName, &creature.Desc}) {
            MakePlain(*text);
        }
    }
    return Hero_ConfigBranch::Instance().GetOrDefault(hero.HeroId);
}

PvpEnemyData::PvpEnemyData(PvpEnemyPersistenceData saved) : Model(std::move(saved)) {
    auto& data = CustomGameEntry::Get<DataContainer>();
    if (!data.IsPvp()) {
        static_cast<PvpEnemyPersistenceData&>(*this) = {};
        return;
    }
    CheckSnapshot(*this);
    ConvertEnemyDataAndAddToTable();
    data.ComposePokerData->AddNewPvpEnemyComposePoker(EnemyComposePokerDataList());
    data.GameBuffData->AddAddNewPvpEnemyBuffData(EnemyGameBuffDatas(), UUID);
}

const PersistenceData& PvpEnemyData::Run() const {
    static const PersistenceData nobody;
    return GameData ? *GameData : nobody;
}

void PvpEnemyData::ConvertEnemyDataAndAddToTable() const {
    Tables().TbEnemy->ClearPvpConfig();
    if (UUID == 0) return;
    const auto* hero = Hero_ConfigBranch::Instance().GetOrDefault(EnemyBattleRoleData().HeroId);
    if (!hero) {
        if (!GameData) Logger::Error(" PvpEnemyData.GameData is null");
        return;
    }
    const auto* cups = Tables().TBPvpEnemy->Get(WinCount, LoseCount);
    const std::vector<int>& skills = EnemyBossSkills();
    auto row = std::make_shared<config::EnemyPvpDataProperty>();
    row->Id = UUID;
    row->HeroName = GameEntry::Localization().GetString(hero->NameId);
    row->InitHp = hero->InitHp;
    row->InitMoney = EnemyBattleRoleData().Gold;
    row->InitPoint = hero->InitPoint;
    row->StopPoint = cups ? cups->StopPoint : 0;
    row->DummyRatio = cups ? cups->DummyRatio : 0;
    row->CharImg = hero->ResourceName;
    row->CardImg = hero->CardImg;
    row->Skill1 = !skills.empty() ? skills[0] : 0;
    row->Skill2 = skills.size() > 1 ? skills[1] : 0;
    row->PhantomId = hero->PhantomId;
    Tables().TbEnemy->AddPvpEnemyData(std::move(row));
}

std::vector<PokerLocalizationData> PvpEnemyData::EnemyPokerDeckDatas() const {
    std::vector<PokerLocalizationData> cards = Run().PokerPersistenceData.SinglePokerDeckDatas;
    std::erase_if(cards,
                  [](const PokerLocalizationData& card) { return !Tables().TbCard->GetOrDefault(card.PokerId); });
    return cards;
}

std::vector<int> PvpEnemyData::EnemyRemainsIds() const {
    const std::vector<int> wished = TestToolsData::GetRemainsDicByCamp(CampType::Enemy);
    return wished.empty() ? Run().RemainsPersistenceData.Remains : wished;
}

}  // namespace game
