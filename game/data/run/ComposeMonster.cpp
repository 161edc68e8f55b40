#include <algorithm>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/TextTables.h"
#include "game/Game.h"
#include "game/data/run/ComposePokerData.h"
#include "game/data/run/MergeChance.h"
#include "game/util/Lookups.h"
#include "runtime/constants/BusinessConstants.h"

/// What a merged creature is made of. The order of the draws is part of what a seed means.
namespace game {

using boot::Logger;
using config::MonsterData_Config;
using config::MutationType;

namespace {

int TakeAny(std::vector<int>& ids) {
    if (ids.empty()) return 0;
    const auto place = ids.begin() + MergeChance::Index(ids.size());
    const int id = *place;
    ids.erase(place);
    return id;
}

std::vector<int> IdsOf(const config::TBMonsterSkill::Skills& skills) {
    std::vector<int> ids;
    for (const auto* skill : skills) ids.push_back(skill->Id);
    return ids;
}

}  // namespace

ComposeMonsterSerData ComposePokerData::ComposeMonster(const config::CardData_Config& cardCfg1,
                                                       const config::CardData_Config& cardCfg2, int cardRank) {
    Logger::Info(fmt::format("合成卡牌1 :{} 合成卡牌2:{} 卡牌ID1:{} 卡牌ID2:{}",
                             Util::MonsterNameByCardDataConfig(&cardCfg1), Util::MonsterNameByCardDataConfig(&cardCfg2),
                             cardCfg1.Id, cardCfg2.Id));
    const auto* first = Util::GetMonsterByCardDataConfig(&cardCfg1);
    const auto* second = Util::GetMonsterByCardDataConfig(&cardCfg2);
    if (!first || !second) throw engine::Error("A card without a creature can't be merged");
    const auto between = [&](int MonsterData_Config::*number) {
        return MergeChance::Between(first->*number, second->*number);
    };

    config::MonsterDataProperty creature;
    creature.MonsterId = Tables().TbLanguage_Config_Name->GetRandomId();
    creature.MonsterName = first->MonsterName + second->MonsterName;
    creature.RaceId = MergeChance::IsFirst() ? first->RaceId : second->RaceId;
    creature.Rank = std::max(first->Rank, second->Rank);
    creature.Attack = std::max(1, between(&MonsterData_Config::Attack));
    creature.Life = std::max(1, between(&MonsterData_Config::Life));
    creature.HitCombo = between(&MonsterData_Config::HitCombo);
    creature.DamageReduce = between(&MonsterData_Config::DamageReduce);
    creature.HolyShield = between(&MonsterData_Config::HolyShield);
    creature.AttackFirst = between(&MonsterData_Config::AttackFirst);
    creature.Consume = first->Consume + second->Consume;

    const std::vector<MonsterSkill> skills = NewTwoMonsterMergeSkill(*first, *second, cardRank);
    const std::pair<int*, int*> places[] = {{&creature.Skill1, &creature.MutationType1},
                                            {&creature.Skill2, &creature.MutationType2},
                                            {&creature.Skill3, &creature.MutationType3},
                                            {&creature.Skill4, &creature.MutationType4}};
    for (std::size_t i = 0; i < std::size(places); ++i) {
        *places[i].first = skills[i].first;
        *places[i].second = static_cast<int>(skills[i].second);
    }
    creature.AttackType = MergeChance::IsFirst() ? first->AttackType : second->AttackType;

    ComposeMonsterSerData merged;
    merged.ComposeMonsterId = fmt::format("{}_{}", first->MonsterId, second->MonsterId);
    merged.MonsterData = std::move(creature);
    return merged;
}

std::vector<ComposePokerData::MonsterSkill> ComposePokerData::NewTwoMonsterMergeSkill(
    const MonsterData_Config& monster1, const MonsterData_Config& monster2, int cardRank) {
    constexpr std::size_t Places = 4;
    const std::vector<bool> slots = Tables().TBCardMerg->GetCardSlotHasSkillByRank(cardRank);
    std::vector<int> pool = monster1.GetSkillIds();
    const std::vector<int> others = monster2.GetSkillIds();
    pool.insert(pool.end(), others.begin(), others.end());
    std::string names;
    for (const int id : pool) names += Util::MonsterSkillNameById(id) + " ";
    Logger::Info(" 合成技能列表:" + names);

    std::vector<int> useful = IdsOf(Tables().TBMonsterSkill->GetAllUsefulSkill());
    std::vector<int> harmful = IdsOf(Tables().TBMonsterSkill->GetAllHarmfulSkill());
    std::vector<MonsterSkill> skills;
    for (const bool isFilled : slots) {
        if (!isFilled) continue;
        const MonsterSkill skill = GetNewMonsterSkillId(pool, useful, harmful);
        if (skill.first > 0) skills.push_back(skill);
    }
    skills.resize(Places, {0, MutationType::None});
    return skills;
}

ComposePokerData::MonsterSkill ComposePokerData::GetNewMonsterSkillId(std::vector<int>& allSkillIds,
                                                                      std::vector<int>& allUsefulSkillList,
                                                                      std::vector<int>& allHarmfulSkillList) {
    using namespace runtime::BusinessConstants;
    const auto happens = [](const char* rate) {
        return MergeChance::Draw() < Tables().TbBaseConfig->Get(rate).FloatValue;
    };
    if (!happens(BaseKey::mutation_rate)) return {TakeAny(allSkillIds), MutationType::None};
    const bool isGood = happens(BaseKey::good_mutation_rate);
    const int id = TakeAny(isGood ? allUsefulSkillList : allHarmfulSkillList);
    if (!id) return {0, MutationType::None};
    return {id, isGood ? MutationType::Good : MutationType::Bad};
}

}  // namespace game
