/*
 * Tests rules that span rows or tables: cards and decks, named values, the stages of the map,
 * upgrade ladders, the duel mode, events and dialogs. CheckGameRules makes one Rules object and
 * runs its passes in turn; each reads the shared tables and adds its finds to the shared report,
 * so one run can show many mistakes. No pass needs the result of another. Several first gather ids
 * or groups from a whole table and only then look for gaps, because a row may be answered by one
 * that comes later.
 */
#include <algorithm>

#include <fmt/format.h>

#include "config/ComposedRows.h"
#include "config/source/TableCheck.h"
#include "config/source/TablePrinter.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/PvpTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"

namespace config {

namespace {

// Keeps references to the tables and the report, so both must outlive it, and no state between
// passes.
class Rules {
public:
    Rules(const Tables& tables, TableReport& report) : m_Tables(tables), m_Report(report) {}

    void Cards() {
        // Aces by card set, gathered here because a pair can only be judged once all cards have
        // been seen.
        std::map<std::string, std::vector<const CardData_Config*>> aces;
        for (const auto* card : m_Tables.TbCard->DataList()) {
            if (card->Id <= HighestComposeId) m_Report.Add("TbCard", card, "Id", "up to 500 belongs to merged cards");
            const bool isAce = card->CardFace == "A";
            if (isAce) aces[card->CardSet].push_back(card);
            // Works both ways: an ace worth 5 is reported, and so is a king worth 1.
            if (isAce != (card->CardPoint == 1 || card->CardPoint == 11)) {
                m_Report.Add("TbCard", card, "CardPoint", "only aces count 1 or 11, and they count nothing else");
            }
            if (card->CardRank < 1 || card->CardRank > 4) m_Report.Add("TbCard", card, "CardRank", "runs from 1 to 4");
        }
        // Sets without any ace have no entry here and pass. Each entry has at least one row, so
        // rows[0] exists, while the size test must come before rows[1]. The sum of 12 stands for
        // 11 and 1; a pair of 6 and 6 would fit it too, but the loop above has already reported
        // both.
        for (const auto& [set, rows] : aces) {
            if (rows.size() != 2 || rows[0]->CardPoint + rows[1]->CardPoint != 12) {
                m_Report.Add("TbCard", rows[0], "",
                             "the set " + set + " needs one ace as a pair of rows worth 11 and 1");
            }
        }
        for (const auto* monster : m_Tables.TbMonster->DataList()) {
            if (monster->Id <= HighestComposeId)
                m_Report.Add("TbMonster", monster, "Id", "up to 500 belongs to merged ones");
        }
        // The same four ranks that CardRank allows. An empty table ends the loop at once, so it
        // isn't reported.
        for (int rank = 1; rank <= 4 && m_Tables.TBCardMerg->Count(); ++rank) {
            if (!m_Tables.TBCardMerg->GetCardMergByRank(rank))
                m_Report.Add("TBCardMerg", fmt::format("lacks the rank {}", rank));
        }
    }

    void Sets() {
        const auto check = [&](const char* table, const void* row, const char* column, const std::string& set) {
            // "0" and empty text mean no set. Sets are compared as text, which is why the callers
            // turn their numbers into strings first.
            if (set != "0" && !set.empty() && !m_Tables.TbCard->GetCardSetCount(set)) {
                m_Report.Add(table, row, column, "there is no card set " + set);
            }
        };
        for (const auto* hero : m_Tables.TbHero->DataList()) check("TbHero", hero, "InitCardSet", hero->InitCardSet);
        for (const auto* enemy : m_Tables.TbEnemy->DataList()) {
            check("TbEnemy", enemy, "InitCardSet", std::to_string(enemy->InitCardSet));
        }
        // What is opened together is a set of cards or a pack of items, or both.
        std::set<std::string> unlocks;
        for (const auto* unlock : m_Tables.TbCardUnlock->DataList()) {
            unlocks.insert(unlock->CardSet);
            // The number test must come first, since stoi throws on text that is no number. A row
            // passes if its number is a pack of items; otherwise it has to name a card set.
            if (!IsWholeNumber(unlock->CardSet) ||
                !m_Tables.TBItem->GetUnlockPackItemConfigs(std::stoi(unlock->CardSet))) {
                check("TbCardUnlock", unlock, "CardSet", unlock->CardSet);
            }
        }
        // Needs the finished set of unlocks from the loop above. An item with pack 7 passes if a
        // row of TbCardUnlock has "7"; if not, 7 must be a card set.
        for (const auto* item : m_Tables.TBItem->DataList()) {
            const std::string pack = std::to_string(item->UnlockPackNum);
            if (!unlocks.contains(pack)) check("TBItem", item, "UnlockPackNum", pack);
        }
        const auto& base = *m_Tables.TbBaseConfig;
        // A key that is missing isn't reported in this pass; only values that are there get
        // checked.
        if (const auto* duel = base.GetOrDefault("duel_cardset")) {
            check("TbBaseConfig", duel, "IntValue", std::to_string(duel->IntValue));
        }
        for (const char* key : {"hero_init_cards", "tutor_init_cards"}) {
            const auto* deck = base.GetOrDefault(key);
            if (!deck) continue;
            for (const std::string& id : deck->ListStringValue) {
                // An entry that is no number becomes null here instead of making stoi throw, and
                // is then reported like an unknown card.
                const auto* card = IsWholeNumber(id) ? m_Tables.TbCard->GetOrDefault(std::stoi(id)) : nullptr;
                if (!card) {
                    // Only the tutorial deck is held to this: a card with a CardCount of 3 would
                    // bring the enemy three copies.
                    m_Report.Add("TbBaseConfig", deck, "ListStringValue", "there is no card " + id);
                } else if (deck->Key == "tutor_init_cards" && card->CardCount != 1) {
                    m_Report.Add("TbBaseConfig", deck, "ListStringValue",
                                 fmt::format("the enemy would have {} copies of card {}", card->CardCount, id));
                }
            }
        }
    }

    /// The rows and texts that the named values point to.
    void NamedValues() {
        const auto& base = *m_Tables.TbBaseConfig;
        const auto check = [&](const std::string& key, const std::string& table) {
            const auto* row = base.GetOrDefault(key);
            // A missing key and a value of 0 both count as not set.
            if (!row || row->IntValue == 0) return;
            // "text" is no table but a mark for the language tables, which FindText searches
            // together. Any other name goes to FindRow as the name of a table.
            const bool found = table == "text" ? FindText(m_Tables, row->IntValue) != nullptr
                                               : FindRow(m_Tables, table, std::to_string(row->IntValue)) != nullptr;
            if (!found)
                m_Report.Add("TbBaseConfig", row, "IntValue", fmt::format("there is no {} {}", table, row->IntValue));
        };
        if (const auto* pool = base.GetOrDefault("pvp_lootpool")) {
            for (const auto& [type, name] :
                 {std::pair(ItemType::Remains, "relics"), std::pair(ItemType::Card, "cards")}) {
                const auto& loot = m_Tables.TBLootPool->DataList();
                // Counts rows of the pool, not different items. A row counts only if its item
                // exists, has the wanted type and is on sale.
                const auto offered = std::count_if(loot.begin(), loot.end(), [&](const auto* row) {
                    const auto* item = m_Tables.TBItem->GetOrDefault(row->ItemId);
                    return row->PoolId == pool->IntValue && item && item->ItemType == type && item->IsSell > 0;
                });
                if (offered < 3) {
                    m_Report.Add("TbBaseConfig", pool, "IntValue",
                                 fmt::format("the pool {} needs three {} on sale", pool->IntValue, name));
                }
            }
        }
        check("boss_id", "TbEnemy");
        check("tutor_init_potion", "TBPotion");
        for (const char* key :
             {"start_dialog", "start_dialog_last_id", "before_duel_dialog", "win_duel", "lose_duel"}) {
            check(key, "TBDialog");
        }
        // A set, so a world with many stages is looked at once.
        std::set<int> worlds;
        for (const auto* stage : m_Tables.TBPool->DataList()) worlds.insert(stage->WorldLevel);
        for (const int world : worlds) {
            for (const char* kind : {"world_title", "world_text"}) {
                const std::string key = kind + std::to_string(world);
                // check passes over a missing key, so its absence is reported here. World 2 needs
                // both world_title2 and world_text2.
                if (!base.GetOrDefault(key)) m_Report.Add("TbBaseConfig", "lacks " + key);
                check(key, "text");
            }
        }
    }

    // Finds the last step of each difficulty and world, walks the worlds in order to find gaps,
    // and reports what the walk didn't reach. StageHasRoutes looks at each stage on the way.
    void Route() {
        const auto& stages = *m_Tables.TBPool;
        std::map<std::pair<int, int>, int> last;  // of a difficulty and world: its last step
        for (const auto* stage : stages.DataList()) {
            // A new entry starts at 0, so the first stage of a world sets it.
            int& step = last[{stage->Advanced, stage->WorldLevel}];
            step = std::max(step, stage->WorldStep);
            StageHasRoutes(*stage);
        }
        // Difficulty 0 is checked even if TBAdvanced has no rows.
        std::vector<int> difficulties = {0};
        for (const auto* row : m_Tables.TBAdvanced->DataList()) difficulties.push_back(row->Advanced);
        for (const int difficulty : difficulties) {
            int world = 1;
            // Worlds must follow each other from 1: the walk stops at the first one without
            // stages.
            for (; last.contains({difficulty, world}); ++world) {
                // The last step needs no search, as it was taken from a stage that exists. With
                // steps 1, 2 and 4 the last is 4, and step 3 is reported.
                for (int step = 1; step < last[{difficulty, world}]; ++step) {
                    const bool found =
                        std::any_of(stages.DataList().begin(), stages.DataList().end(), [&](const auto* stage) {
                            return stage->Advanced == difficulty && stage->WorldLevel == world &&
                                   stage->WorldStep == step;
                        });
                    if (!found)
                        m_Report.Add("TBPool",
                                     fmt::format("difficulty {}, world {} lacks step {}", difficulty, world, step));
                }
                // Taking out what was reached leaves the rest for the loop at the end. With worlds
                // 1, 2 and 4 the walk stops at 3, so 4 stays and is reported, as are the worlds of
                // a difficulty that isn't listed.
                last.erase({difficulty, world});
            }
            // A world still at 1 means that the walk never began. An empty table is let through.
            if (world == 1 && stages.Count())
                m_Report.Add("TBPool", fmt::format("difficulty {} has no stages", difficulty));
        }
        for (const auto& [place, step] : last) {
            m_Report.Add("TBPool", fmt::format("difficulty {}, world {} is never reached", place.first, place.second));
        }
        int tutors = 0;
        // Adds 1 for each node of the kind, as true counts as 1. None and two are both reported.
        for (const auto* node : m_Tables.TBMainline->DataList()) tutors += node->MainlineType == MainlineType::Tutor;
        if (tutors != 1) m_Report.Add("TBMainline", "needs exactly one node of the kind Tutor");
    }

    void Ladders() {
        // The cost is a pointer to a member, so one check serves two row types whose costs have
        // different names.
        const auto check = [&](const char* table, const auto& rows, auto cost) {
            for (std::size_t i = 0; i < rows.size(); ++i) {
                // A row that leads to its own level is one that stays: it must cost exactly 0, and
                // a real step more than 0.
                const bool isStep = rows[i]->TargetLevel != rows[i]->Level;
                if (isStep ? rows[i]->*cost <= 0 : rows[i]->*cost != 0) {
                    m_Report.Add(table, rows[i], "", "a step costs something, and staying nothing");
                }
                // Rows are compared in the order of the table, which must be that of the ladder.
                // After a row from 1 to 2, the next must begin at 2. The first row has none before
                // it.
                if (i && rows[i]->Level != rows[i - 1]->TargetLevel) {
                    m_Report.Add(table, rows[i], "Level", "isn't what the row before leads to");
                }
            }
        };
        check("TbPvpUpgrade", m_Tables.TbPvpUpgrade->DataList(), &PvpUpgrade_Config::CupCost);
        check("TbHeroUpgrade", m_Tables.TbHeroUpgrade->DataList(), &HeroUpgrade_Config::ExpCost);
        if (m_Tables.TbPvpUpgrade->Count() && !m_Tables.TbPvpUpgrade->GetOrDefault(1)) {
            m_Report.Add("TbPvpUpgrade", "needs a rank 1");
        }
    }

    void DuelMode() {
        const auto* wins = m_Tables.TbBaseConfig->GetOrDefault("total_win");
        const auto* losses = m_Tables.TbBaseConfig->GetOrDefault("total_lose");
        // Without both limits the size of the grid isn't known, so nothing is checked.
        if (!wins || !losses) return;
        // Both loops stop below their limit, because a run ends when it is reached. With 3 wins
        // and 2 losses there are 6 standings to cover, from 0:0 to 2:1.
        for (int win = 0; win < wins->IntValue; ++win) {
            for (int lose = 0; lose < losses->IntValue; ++lose) {
                const std::string after = fmt::format("lacks a row for {} wins and {} losses", win, lose);
                if (!m_Tables.TBPvpEnemy->Get(win, lose)) m_Report.Add("TBPvpEnemy", after);
                const auto find = [&](MainlineType type) {
                    return m_Tables.TBPvpMainLine->GetByWinAndLoseCount(type, win, lose);
                };
                if (!find(MainlineType::Monster)) m_Report.Add("TBPvpMainLine", after + ", Monster");
                // Before the first duel no shop is needed. After it, either of the two kinds will
                // do.
                if ((win || lose) && !find(MainlineType::Shop) && !find(MainlineType::WorkShop)) {
                    m_Report.Add("TBPvpMainLine", after + ", Shop or WorkShop");
                }
            }
        }
    }

    void Stories() {
        // What an event puts on a card or hero outside a duel takes its amounts as plain numbers.
        const auto checkGift = [&](const EventData_Config* event, const char* column, int id) {
            // Ids without a row, here and for the buffs below, are passed over.
            const auto* skill = m_Tables.TbSkill->GetOrDefault(id);
            if (!skill) return;
            for (const int buffId : skill->Buffs) {
                const auto* buff = m_Tables.TbBuff->GetOrDefault(buffId);
                if (!buff) continue;
                if (!buff->IsLasting()) {
                    m_Report.Add("TBEvent", event, column, "its buff is lost before the next duel");
                }
                for (const auto& change : buff->GetFloatAttributesAndMultis()) {
                    // Stricter than IsAmount in the ability check: "1,Fuel,*,1" is a good amount
                    // for a buff in a duel, but not for one that an event gives. Only the list
                    // from GetFloatAttributesAndMultis is tested.
                    if (!IsWholeNumber(change.StringAttributesValue) || !IsWholeNumber(change.RatioMulti)) {
                        m_Report.Add("TBEvent", event, column, "its buff needs a whole amount and a whole ratio");
                    }
                }
            }
        };
        // An event is reached from a node of the map or by an option of an event. Both sources
        // must be read to the end before any event is judged.
        std::set<int> reached;
        for (const auto* stop : m_Tables.TBMainline->DataList()) {
            if (stop->MainlineType == MainlineType::Event) reached.insert(stop->TypeId);
        }
        for (const auto* event : m_Tables.TBEvent->DataList()) {
            for (const auto& option : event->GetSelectionDatas()) reached.insert(option.JumpTo);
        }
        for (const auto* event : m_Tables.TBEvent->DataList()) {
            if (!reached.contains(event->Id)) m_Report.Add("TBEvent", event, "", "is on no road, so nobody sees it");
            checkGift(event, "UpgradeSkill1", event->UpgradeSkill1);
            checkGift(event, "UpgradeSkill2", event->UpgradeSkill2);
            checkGift(event, "UpgradeSkill3", event->UpgradeSkill3);
            checkGift(event, "UpgradeSkill4", event->UpgradeSkill4);
            // A fight goes on through MianlineId1, any other event through its options.
            if (event->EventType == EventType::Battle ? !event->MianlineId1 : event->GetSelectionDatas().empty()) {
                m_Report.Add("TBEvent", event, "", "leads nowhere: it needs an option, or a fight");
            }
            // A page that offers one of its options by chance needs all of them open.
            const auto options = event->GetSelectionDatas();
            const auto isShut = [&](const EventSelectionData& option) { return CanBeShut(option); };
            // With RandomChoice one shut option is a find, as chance may pick it; elsewhere one
            // open option is enough. The test for empty matters, since all_of is true for an empty
            // list and would report the event a second time.
            if (!options.empty() &&
                (event->EventType == EventType::RandomChoice ? std::any_of(options.begin(), options.end(), isShut)
                                                             : std::all_of(options.begin(), options.end(), isShut))) {
                m_Report.Add("TBEvent", event, "", "needs an option that everybody can take");
            }
        }
        for (const auto* page : m_Tables.TBDialog->DataList()) {
            if (m_Tables.TBEvent->GetOrDefault(page->Id)) {
                m_Report.Add("TBDialog", page, "Id", "is also an event, and options would ask that one");
            }
            const auto options = page->GetSelectionDatas();
            const auto isSacrifice = [](const EventSelectionData& option) { return IsBodyPart(option.CostType); };
            // One option with another cost, or with none, is enough. Pages without options are
            // left to the next test.
            if (!options.empty() && std::all_of(options.begin(), options.end(), isSacrifice)) {
                m_Report.Add("TBDialog", page, "", "needs an option that is no sacrifice");
            }
            // A page without options must lead on through JumpTo0 or close the dialog with an
            // IsOverDialog of 1.
            if (options.empty() && !page->JumpTo0 && page->IsOverDialog != 1) {
                m_Report.Add("TBDialog", page, "", "never ends");
            }
        }
    }

    void Others() {
        // Empty is allowed, as it stands for "==".
        static const std::set<std::string> signs = {"", ">", ">=", "<", "<=", "=="};
        for (const auto* row : m_Tables.TbAchievement->DataList()) {
            if (!signs.contains(row->ConditionSign))
                m_Report.Add("TbAchievement", row, "ConditionSign", "is no comparison");
        }
        // These are counted anew in each run, and a run of the duel mode ends.
        const auto* wins = m_Tables.TbBaseConfig->GetOrDefault("total_win");
        const auto* losses = m_Tables.TbBaseConfig->GetOrDefault("total_lose");
        if (wins && losses) {
            // The duel that ends a run brings either the last win or the last loss, not both,
            // hence the 1 taken off. With 3 wins and 2 losses a run can have 2 + 1 duels and a
            // deciding one: 4 in all, so a PvpCount of 5 is reported.
            const std::map<AchievementCondition, int> most = {
                {AchievementCondition::PvpCount, wins->IntValue + losses->IntValue - 1},
                {AchievementCondition::PvpWinCount, wins->IntValue},
                {AchievementCondition::PvpFailCount, losses->IntValue}};
            for (const auto* row : m_Tables.TbAchievement->DataList()) {
                const auto limit = most.find(row->UnlockConditionType);
                // Conditions without an entry in the map have no limit here.
                if (limit == most.end() || row->UnlockConditionValue <= limit->second) continue;
                m_Report.Add("TbAchievement", row, "UnlockConditionValue",
                             fmt::format("one run has {} at most", limit->second));
            }
        }
        for (const auto* row : m_Tables.TbSounds_Config->DataList()) {
            if (!IsWholeNumber(row->SoundPriority))
                m_Report.Add("TbSounds_Config", row, "SoundPriority", "is a whole number");
        }
        for (const auto* row : m_Tables.TBLootPool->DataList()) {
            if (row->Weight < 10)
                m_Report.Add("TBLootPool", row, "Weight", "is 10 or more: each copy that one has divides it");
        }
        // May be null if no node is of the kind Tutor. Route reports that, so the steps are then
        // skipped instead of each being reported.
        const auto* tutor = m_Tables.TBMainline->GetTutor();
        for (const auto* row : m_Tables.TBTutor->DataList()) {
            if (tutor && row->Mainline != tutor->Id)
                m_Report.Add("TBTutor", row, "Mainline", "is the node of the kind Tutor");
        }
        const auto heroes = m_Tables.TbHero->DataList();
        // One and the same hero must meet both conditions. An empty table is passed over below.
        const bool hasFirst = std::any_of(heroes.begin(), heroes.end(),
                                          [](const auto* hero) { return hero->PreHero == 0 && hero->IfPvp == 0; });
        if (!heroes.empty() && !hasFirst) m_Report.Add("TbHero", "needs a hero that is open from the start");
    }

private:
    /// Whether somebody can lack what an option costs, or what the next page takes.
    bool CanBeShut(const EventSelectionData& option) const {
        // Kinds of event that take a potion, relic or card, which a player may not have.
        static const std::set<EventType> takers = {EventType::DeletePotion,        EventType::ChoiceDeletePotion,
                                                   EventType::PotionMerge,         EventType::DeleteRemains,
                                                   EventType::ChoiceDeleteRemains, EventType::RemainsMerge,
                                                   EventType::CardEvolution};
        // Null if the option leads to no event; then the cost alone decides. A cost needs both a
        // type and an amount above 0 to shut an option.
        const auto* next = m_Tables.TBEvent->GetOrDefault(option.JumpTo);
        return (option.CostType != ResourceType::None && option.CostAmount > 0) ||
               (next && takers.contains(next->EventType));
    }

    // Compares the roads of one stage with the nodes of its pool: each kind on a road must exist,
    // and there must be enough fights for two roads at once.
    void StageHasRoutes(const PoolData_Config& stage) {
        const auto say = [&](const char* column, const std::string& text) {
            m_Report.Add("TBPool", &stage, column, text);
        };
        const auto roads = m_Tables.TbMapTemplate->GetAllMapTemplates(stage);
        if (roads.size() < 2) say("", "needs two roads or more");
        const auto count = [&](MainlineType type) {
            const auto* nodes = m_Tables.TBMainline->GetByPoolIdAndMainLineType(stage.PoolId, type);
            // A pool without nodes of this type gives null, which counts as 0.
            return nodes ? nodes->size() : 0;
        };
        // A set, so a kind that several roads lack is reported once for the stage.
        std::set<MainlineTypeName> missing;
        for (const auto* road : roads) {
            for (const MainlineTypeName kind : road->TemplateList) {
                const auto& nodes = m_Tables.TBMainline->DataList();
                if (std::none_of(nodes.begin(), nodes.end(), [&](const auto* node) {
                        return node->PoolId == stage.PoolId && node->TypeName == kind;
                    })) {
                    missing.insert(kind);
                }
                if (!m_Tables.TbMapNode->GetOrDefault(kind)) {
                    m_Report.Add("TbMapNode", "lacks a row for " + engine::NameOf(kind));
                }
            }
        }
        for (const auto kind : missing) say("PoolId", "the pool has no node of the kind " + engine::NameOf(kind));
        if (stage.Boss == 1 && count(MainlineType::Boss) < 2)
            say("Boss", "the pool needs a boss for each of the two roads");
        // No fight is offered twice, and each road begins with one.
        for (const auto& [type, kind, first] : {std::tuple(MainlineType::Monster, MainlineTypeName::Monster, 2),
                                                std::tuple(MainlineType::JYMonster, MainlineTypeName::JYMonster, 0)}) {
            std::size_t most = 0;
            for (const auto* one : roads) {
                for (const auto* other : roads) {
                    // Skips a road paired with itself, and roads that share a label. Roads with an
                    // empty label pair with any other.
                    if (one == other || (!one->Label.empty() && one->Label == other->Label)) continue;
                    // Keeps the need of the most demanding pair. If one road lists 2 monsters and
                    // the other 1, that is 3, and with the 2 first fights the pool must have 5.
                    most = std::max<std::size_t>(
                        most, std::count(one->TemplateList.begin(), one->TemplateList.end(), kind) +
                                  std::count(other->TemplateList.begin(), other->TemplateList.end(), kind));
                }
            }
            // With a single road there is no pair to compare, and the lack of a second one was
            // reported above.
            if (roads.size() > 1 && count(type) < most + first) {
                say("PoolId",
                    fmt::format("two roads can need {} nodes of the kind {}", most + first, engine::NameOf(type)));
            }
        }
        for (const auto* road : roads) {
            if (road->TemplateList.size() > 6)
                m_Report.Add("TbMapTemplate", road, "TemplateList", "has room for 6 nodes");
        }
        if (stage.WorldLevel > 3) say("WorldLevel", "there are stages for three places");
        const std::pair<const char*, const std::vector<int>*> ranges[] = {{"MonsterRange", &stage.MonsterRange},
                                                                          {"ShopRange", &stage.ShopRange},
                                                                          {"JYMonsterRange", &stage.JYMonsterRange},
                                                                          {"EventRange", &stage.EventRange}};
        for (const auto& [column, range] : ranges) {
            // The size test comes first, as both entries are read after it. [3 3] passes; [4 2]
            // and an empty range are reported.
            if (range->size() != 2 || (*range)[0] > (*range)[1]) say(column, "is [least most]");
        }
    }

    const Tables& m_Tables;
    TableReport& m_Report;
};

}  // namespace

// Runs all passes without stopping at a find. The order of the calls isn't needed by any of them.
void CheckGameRules(const Tables& tables, TableReport& report) {
    Rules rules(tables, report);
    rules.Cards();
    rules.Sets();
    rules.NamedValues();
    rules.Route();
    rules.Ladders();
    rules.DuelMode();
    rules.Stories();
    rules.Others();
}

}  // namespace config
