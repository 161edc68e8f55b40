#include "game/data/run/ComposePokerData.h"

#include <charconv>
#include <set>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/MonsterTables.h"
#include "game/Game.h"
#include "game/battle/stage/SaveDrovelUnitPic.h"
#include "game/data/DataContainer.h"
#include "game/data/run/MergeChance.h"
#include "game/duel/cards/Poker.h"
#include "game/util/Lookups.h"
#include "online/LoginManager.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using boot::Logger;
using engine::Task;
using runtime::CustomGameEntry;

namespace {

constexpr int Description = 10949;
constexpr int HighestRank = 4;
/// Whatever a save says, there are numbers left to count down.
constexpr int LowestSaved = -1'000'000'000;

/// -1 of "-1_-16"; null when there is no such card.
const config::CardData_Config* RowOf(const std::string& localizationId) {
    int id = 0;
    std::from_chars(localizationId.data(), localizationId.data() + localizationId.size(), id);
    return id ? Tables().TbCard->GetOrDefault(id) : nullptr;
}

void AddRows(const ComposePokerSerData& merged) {
    if (merged.CardData) {
        Tables().TbCard->LoginLoadComposeData(std::make_shared<config::CardDataProperty>(*merged.CardData));
    }
    if (merged.MonsterSerData && merged.MonsterSerData->MonsterData) {
        const auto& creature = *merged.MonsterSerData->MonsterData;
        Tables().TbMonster->LoginLoadComposeData(std::make_shared<config::MonsterDataProperty>(creature));
    }
}

/// Copies of a merged card share its rows.
void AddAllRows(const std::vector<ComposePokerSerData>& all) {
    std::set<std::string> known;
    for (const ComposePokerSerData& merged : all) {
        if (merged.ComposePokerId.empty() || known.insert(merged.ComposePokerId).second) AddRows(merged);
    }
}

int AnyOf(const std::vector<int>& skillIds) {
    return skillIds.empty() ? 0 : skillIds[static_cast<std::size_t>(MergeChance::Index(skillIds.size()))];
}

}  // namespace

ComposePokerData::ComposePokerData(const ComposePokerPersistenceData& saved) : Model(saved) {
    if (Run().IsPvp()) {
        if (PvpSerId == 0) PvpSerId = CustomGameEntry::LoginManager().PvpStartSerId();
    } else {
        PvpSerId = 0;
        for (const ComposePokerSerData& merged : ComposePokerSerDataList) {
            if (merged.CardData) PvpSerId = std::min(PvpSerId, std::max(merged.CardData->Id, LowestSaved));
        }
    }
    // Rows of an earlier load would stand in the way of these.
    Tables().TbCard->ClearAllComposeConfig();
    Tables().TbMonster->ClearComposeConfig();
    AddAllRows(ComposePokerSerDataList);
}

// The preview -------------------------------------------------------------------------------------------------------

Task<ComposePokerData::Preview> ComposePokerData::SpawnTempComposePoker(std::string cardLocalizationId1,
                                                                        std::string cardLocalizationId2) {
    RevertComposePoker();
    Source first{cardLocalizationId1, RowOf(cardLocalizationId1)};
    Source second{cardLocalizationId2, RowOf(cardLocalizationId2)};
    const char* wrong = nullptr;
    if (!first.Row || !second.Row) {
        wrong = "合成牌不存在";
    } else if (first.LocalizationId == second.LocalizationId) {
        wrong = "不能选择同一张卡牌";
    } else if (first.Row->CardFace == "A" || second.Row->CardFace == "A") {
        wrong = "A不能参与其他牌合成";
    }
    if (wrong) {
        Logger::Error(wrong);
        co_return nullptr;
    }
    co_return co_await Merge(std::move(first), std::move(second));
}

Task<ComposePokerData::Preview> ComposePokerData::Merge(Source first, Source second) {
    const auto keep = shared_from_this();
    const config::CardData_Config &a = *first.Row, &b = *second.Row;
    auto merged = std::make_shared<ComposePokerSerData>();
    config::CardDataProperty card;
    card.Id = GenComposeId();
    card.CardPoint = MergeChance::Between(a.CardPoint, b.CardPoint);
    card.CardFace = std::to_string(card.CardPoint);
    card.CardCount = 1;
    card.CardMonster = std::to_string(card.Id);
    card.DescId = Description;
    card.CardSkill1 = AnyOf(a.GetSkillIds());
    card.CardSkill2 = AnyOf(b.GetSkillIds());
    if (!card.CardSkill1) std::swap(card.CardSkill1, card.CardSkill2);
    card.CardRank = std::min(HighestRank, MergeChance::Between(a.CardRank, b.CardRank) + 1);

    ComposeMonsterSerData creature = ComposeMonster(a, b, card.CardRank);
    creature.ComposeMonsterId += fmt::format("_{}", card.Id);
    card.CardSet = MergeChance::IsFirst() ? a.CardSet : b.CardSet;
    merged->ComposePokerId = fmt::format("{}_{}_{}", a.Id, b.Id, card.Id);
    merged->CardPicName = merged->ComposePokerId + "立绘";
    merged->LocalizationId = Run().PokerDeckData->GenSerId(card.Id);
    creature.MonsterData->Id = card.Id;
    creature.MonsterData->ResourceName = merged->LocalizationId;

    m_Sources = {first, second};
    const int preview = m_Previews;
    // The creature first: a card looks for its own.
    Tables().TbMonster->SpawnTempComposeData(std::make_shared<config::MonsterDataProperty>(*creature.MonsterData));
    const auto& row = Tables().TbCard->SpawnTempComposeData(std::make_shared<config::CardDataProperty>(card));
    creature.SpritePathDataList = co_await CustomGameEntry::Get<ComposeManager>().RandomAllSpriteDataList(
        a, first.LocalizationId, b, second.LocalizationId);
    if (preview != m_Previews) co_return nullptr;

    merged->CardData = std::move(card);
    merged->MonsterSerData = std::move(creature);
    m_Preview = merged;
    m_PreviewCard = Poker::Create(row, false, CampType::Player, merged->LocalizationId);
    co_return m_Preview;
}

void ComposePokerData::RevertComposePoker() {
    ++m_Previews;
    Tables().TbCard->RevertComposeData();
    Tables().TbMonster->RevertComposeData();
    m_Sources.clear();
    m_Preview = nullptr;
    m_PreviewCard = nullptr;
}

// It comes true -----------------------------------------------------------------------------------------------------

/// Both the card that is looked at and that of the deck show what lasting buffs give.
static Task<> GiveBuffs(std::shared_ptr<GameBuffData> buffs, std::shared_ptr<Poker> shown,
                        std::shared_ptr<Poker> card) {
    co_await buffs->AddAllCrossGameBuffAndEffecterAttr(shown.get());
    if (card) co_await buffs->AddAllCrossGameBuffAndEffecterAttr(card.get());
}

void ComposePokerData::ComposeCard() {
    if (!m_Preview || m_Sources.size() < 2) {
        Logger::Error(
            "willCardData or willMonsterData or willComposePokerSerData is null or willRemoveList count less 2");
        return;
    }
    const auto deck = Run().PokerDeckData;
    const auto buffs = Run().GameBuffData;
    for (const Source& source : std::exchange(m_Sources, {})) {
        buffs->PlayerPokerComposeExchange(source.LocalizationId, m_Preview->LocalizationId);
        deck->RemovePokerByLocalizationId(source.LocalizationId);
    }
    Tables().TbCard->ClearTempComposeData();
    Tables().TbMonster->ClearTempComposeData();
    AddComposePoker(*m_Preview);
    auto card = deck->AddPoker(m_Preview->CardData->Id, m_Preview->LocalizationId);
    Detach(GiveBuffs(buffs, m_PreviewCard, std::move(card)));
}

// What is kept ------------------------------------------------------------------------------------------------------

const ComposePokerSerData* ComposePokerData::GetComposePoker(const std::string& localizationId) const {
    const auto found = std::ranges::find(ComposePokerSerDataList, localizationId, &ComposePokerSerData::LocalizationId);
    return found == ComposePokerSerDataList.end() ? nullptr : &*found;
}

const std::vector<SpritePathData>* ComposePokerData::GetSpritePathDataList(const std::string& localizationId) const {
    const ComposePokerSerData* merged = GetComposePoker(localizationId);
    if (!merged) {
        // The figure has the name of the first card with it; copies may be all that is left.
        const auto copy = std::ranges::find_if(ComposePokerSerDataList, [&](const ComposePokerSerData& one) {
            const auto& creature = one.MonsterSerData;
            return creature && creature->MonsterData && creature->MonsterData->ResourceName == localizationId;
        });
        if (copy != ComposePokerSerDataList.end()) merged = &*copy;
    }
    return merged && merged->MonsterSerData ? &merged->MonsterSerData->SpritePathDataList : nullptr;
}

void ComposePokerData::RemoveIsComposeCard(const config::CardData_Config& cardCfg, const std::string& localizationId) {
    if (!cardCfg.IsCompose) return;
    const auto gone = std::find_if(ComposePokerSerDataList.rbegin(), ComposePokerSerDataList.rend(),
                                   [&](const auto& merged) { return merged.LocalizationId == localizationId; });
    if (gone == ComposePokerSerDataList.rend()) return;
    const std::string id = gone->ComposePokerId;
    ComposePokerSerDataList.erase(std::next(gone).base());
    const bool isShared = std::ranges::count(ComposePokerSerDataList, id, &ComposePokerSerData::ComposePokerId) > 0;
    const auto* creature = Util::GetMonsterByCardDataConfig(&cardCfg);
    if (isShared || !creature || !SaveDrovelUnitPic::IsName(creature->ResourceName)) return;
    const std::string folder = runtime::BusinessConstants::GetComposePicDir(Run().IsPvp());
    Run().DiscardWithNextWrite(fmt::format("{}/{}.png", folder, creature->ResourceName));
}

void ComposePokerData::AddNewPvpEnemyComposePoker(std::vector<ComposePokerSerData> composePokerSerDataList) {
    const auto& login = CustomGameEntry::LoginManager();
    const int player = login.UserId(), most = login.PlayerMaxComposePokerCount;
    Tables().TbCard->ClearAllEnemyComposeConfig(player, most);
    Tables().TbMonster->ClearAllEnemyComposeConfig(player, most);
    std::erase_if(ComposePokerSerDataList, &ComposePokerSerData::isEnemy);
    for (const ComposePokerSerData& own : ComposePokerSerDataList) {
        // It may have the number of another account: of the one that he began the run with.
        if (own.CardData && !Tables().TbCard->GetOrDefault(own.CardData->Id)) AddRows(own);
    }
    AddAllRows(composePokerSerDataList);
    for (ComposePokerSerData& merged : composePokerSerDataList) {
        merged.isEnemy = true;
        AddComposePoker(std::move(merged));
    }
}

void ComposePokerData::ClearOneGameTempComposePoker() {
    Tables().TbCard->ClearOneGameTempComposeCardData();
    Tables().TbMonster->ClearOnGameTempComposeMonsterData();
}

void ComposePokerData::RevertOneGameTempComposePoker() {
    Tables().TbCard->RevertOneGameComposeData();
    Tables().TbMonster->RevertOneGameComposeData();
}

void ComposePokerData::SyncData() {
    ComposePokerPersistenceData own = *this;
    std::erase_if(own.ComposePokerSerDataList, &ComposePokerSerData::isEnemy);
    Root().ComposePokerPersistenceData = std::move(own);
    RevertComposePoker();
}

}  // namespace game
