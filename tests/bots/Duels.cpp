/*
 * Plays whole duels without a person at the controls and reports how each went. The constructor
 * lists the heroes and the stops with a fight, one per enemy; a duel's number then picks one of
 * each, and the random seeds. Play has SetUp end the former duel, hand out loot and record the
 * deck, then runs frames until the duel is over or time is up, and compares the deck with that
 * record. Spills are counted through an event meanwhile. All duels share one scene and the game's
 * global run, so they must follow one another.
 */
#include "bots/Duels.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/events/MessengerInfo.h"
#include "bots/Bot.h"
#include "bots/Truths.h"
#include "bots/WildBot.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/machines/PlayerCycleEndState.h"
#include "game/road/BattleResultFormData.h"
#include "game/util/ConfigBranches.h"
#include "game/util/Lookups.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"

namespace tests {

using namespace game;
using config::Mainline_Config;
using engine::RandomStream;
using runtime::GameEntry;

namespace {

constexpr int LongestDuel = 60 * 60 * 60;  // frames: an hour

// Counts two stages to a level: level 1 step 1 gives 0, level 1 step 2 gives 1, level 2 step 1
// gives 2.
int StageOf(const Mainline_Config& stop) {
    return stop.WorldLevel * 2 + stop.WorldStep - 3;
}

// Mostly used as an index, so count must be above 0. It draws from the General stream, which SetUp
// seeds before any loot is chosen.
int Any(std::size_t count) {
    return engine::RandomOf(RandomStream::General).Range(0, static_cast<int>(count));
}

}  // namespace

std::string ThingOf(const config::Item_Config& item) {
    const auto text = [](int id) { return GameEntry::Localization().GetString(id); };
    switch (item.ItemType) {
        case config::ItemType::Card: {
            const auto& card = Tables().TbCard->Get(item.ReferenceId1);
            return Util::MonsterNameByCardId(card.Id) + (card.CardCount ? "" : "+");
        }
        case config::ItemType::Potion:
            return text(Tables().TBPotion->Get(item.ReferenceId1).NameId) + " (potion)";
        case config::ItemType::Remains:
            return text(Tables().TbRemains->Get(item.ReferenceId1).NameId) + " (relic)";
        // Whatever has no case above is looked up among the skills, so a new kind of item needs
        // its own case.
        default:
            return text(Tables().TbSkill->Get(item.ReferenceId1).NameId) + " (skill)";
    }
}

Duels::Duels(std::uint32_t seed) : m_Seed(seed) {
    TheSacrificeStage() = {};  // who falls, falls: nobody offers a game for his life
    game::Run().InitPersistenceData(false);
    for (const auto* hero : Hero_ConfigBranch::Instance().GetAllHeroList()) m_Heroes.push_back(hero->Id);
    for (const Mainline_Config* stop : Tables().TBMainline->DataList()) {
        const auto isHis = [stop](const Mainline_Config* other) { return other->TypeId == stop->TypeId; };
        // Rows with the same TypeId are one enemy, and the first row stands for him. Duel numbers
        // count through this list, so another order of the table gives the same number another
        // enemy.
        if (stop->IsBattleMainline() && std::ranges::none_of(m_Stops, isHis)) m_Stops.push_back(stop);
    }
    GameEntry::Messenger().RegisterEventNotReturn(runtime::AZorvEventName::EVENT_ON_BATTLE_STATE_BOOM,
                                                  engine::On<&Duels::OnSpill>(this));
}

void Duels::OnSpill(const engine::Value& side) {
    // Spills of the player's side are left out; Play sets the count back to 0 for each duel.
    if (side.As<boot::MessengerInfo>()->intParam1 == static_cast<int>(CampType::Enemy)) ++m_Spills;
}

std::string Duels::EnemyName(std::size_t enemy) const {
    return GameEntry::Localization().GetString(Tables().TbEnemy->Get(m_Stops[enemy]->TypeId).HeroName);
}

int Duels::HeroOf(int number) const {
    // The enemy changes with each number, the hero only after a full round of enemies. With 10
    // stops and 3 heroes, 27 is the third hero against enemy 7, and 30 begins again with the first
    // hero.
    return m_Heroes[static_cast<std::size_t>(number) / m_Stops.size() % m_Heroes.size()];
}

std::string Duels::NameOf(int number) const {
    const auto& hero = *Hero_ConfigBranch::Instance().GetOrDefault(HeroOf(number));
    return fmt::format("{}: {} against {}", number, GameEntry::Localization().GetString(hero.NameId),
                       EnemyName(EnemyOf(number)));
}

/// About two fights a stage, and one of the things that each offers.
void Duels::FindLoot(int stage) {
    std::vector<const Mainline_Config*> stops;
    std::ranges::copy_if(Tables().TBMainline->DataList(), std::back_inserter(stops), [stage](const auto* stop) {
        return stop->IsBattleMainline() && !stop->LootId.empty() && StageOf(*stop) <= stage;
    });
    // Any(2) is drawn anew at each check but decides only when fight has reached stage * 2: stage
    // 3 gives six or seven fights, stage 0 none or one. Each check uses up a random number, so
    // drawing it once before the loop would change the loot of all duels.
    for (int fight = 0; fight < stage * 2 + Any(2); ++fight) {
        const BattleResultFormData won(stops[static_cast<std::size_t>(Any(stops.size()))]->Id, false);
        for (const Util::Items& offer : won.Offers) {
            const config::Item_Config* item = offer[static_cast<std::size_t>(Any(offer.size()))];
            game::Run().AddItemByItemConfigs({item});
            m_Loot.push_back(ThingOf(*item));
        }
    }
}

void Duels::SetUp(int number) {
    m_Scene.Leave();  // the last one may still take its chances as it ends
    // The seeds come from m_Seed and the number alone, not from the duels played before. The
    // arithmetic is unsigned, so a large product just wraps around.
    engine::Random seeds(m_Seed * 1'000'003 + static_cast<std::uint32_t>(number));
    for (const RandomStream stream :
         {RandomStream::Run, RandomStream::General, RandomStream::Pictures, RandomStream::Names}) {
        // Each stream takes the next seed in turn, so another order of the streams would change
        // the duels.
        engine::RandomOf(stream).SetSeed(seeds.Next());
    }
    const Mainline_Config& stop = *m_Stops[EnemyOf(number)];
    // Everything can be found, whatever other duels have unlocked.
    PersistenceData& progress = game::Run().PersistenceData = {};
    for (const auto* pack : Tables().TbCardUnlock->DataList()) {
        progress.CardSetUnlockPersistenceData.UnlockCardSetIds.push_back(pack->CardSet);
    }
    m_Scene.SetOut(HeroOf(number), stop);
    m_Loot.clear();
    // A stop that StageOf puts below 0 is treated as stage 0.
    FindLoot(std::max(StageOf(stop), 0));
    // Recorded after the loot and before the duel begins: what he found must not look like a mark
    // of the duel, and what the duel does must not slip into the record.
    m_Deck = Deck();
    m_Scene.Begin();
}

std::vector<Duels::Card> Duels::Deck() {
    std::vector<Card> deck;
    for (const auto& card : Cards().GetAllBattlePokersByCamp(CampType::Player)) {
        // CompareDeck prints these facts in this order, parted by slashes. Another fact also needs
        // a larger array in Card.
        deck.push_back({card->PokerLocalizationId,
                        {static_cast<int>(card->CampType), card->CardId(), card->ExportCardPoint(),
                         card->ExportAttack(), card->ExportHp(), card->PokerHitCombo(), card->PokerDamageReduce(),
                         card->ExportPokerIsAttackFirst(), card->ExportPokerIsHolyShield(),
                         card->ExportPokerIsConsume(), card->ExportPalmingTag, card->HasDestroyed()}});
    }
    return deck;
}

/// What he has won meanwhile lies behind the others.
void Duels::CompareDeck() const {
    const auto hasLearned = [](const Card& card) {
        return !game::Run().GameBuffData->GetDatasByBuffObserverUniqueID("Player+Poker+" + card.name).empty();
    };
    const std::vector<Card> deck = Deck();
    for (std::size_t i = 0; i < m_Deck.size(); ++i) {
        // Cards are matched by their place, not looked up by name. One that differs is let pass if
        // a buff is kept under its name, and cards beyond the end of m_Deck aren't checked at all.
        if (i < deck.size() && (deck[i] == m_Deck[i] || hasLearned(deck[i]))) continue;
        engine::Log::Write(engine::LogLevel::Error,
                           fmt::format("The duel has left its marks on card {}: {} instead of {}", m_Deck[i].name,
                                       i < deck.size() ? fmt::format("{}", fmt::join(deck[i].facts, "/")) : "nothing",
                                       fmt::join(m_Deck[i].facts, "/")));
    }
}

Duels::Outcome Duels::Play(int number, bool isWild) {
    SetUp(number);
    auto& app = engine::Application::The();
    GameLogic& duel = Duel();
    const int hp = m_Scene.Hero().Data()->CurHp();
    const auto begin = app.Clock().Frame();
    // Only now, so that nothing raised during SetUp counts for this duel.
    m_Spills = 0;
    // Just one of the two bots exists, and it lives until Play returns, so it is there for the
    // opening as well as the duel.
    const auto bot = isWild ? nullptr : std::make_unique<Bot>();
    const auto wildBot = isWild ? std::make_unique<WildBot>(m_Seed + static_cast<std::uint32_t>(number)) : nullptr;
    const auto truths = isWild ? std::make_unique<Truths>() : nullptr;
    const engine::Task<bool> opening = m_Scene.Phases().OpeningPhase();
    // The opening has to be through before the state machine starts. It has a time limit of its
    // own, apart from the one for the duel below.
    app.FrameUntil([&] { return opening.Done(); }, LongestDuel);
    duel.StartFsm();
    app.FrameUntil([&] { return !duel.CheckValid(); }, LongestDuel);
    CompareDeck();
    const auto* hero = Heroes().CharacterEntityLogic();  // who falls, is gone
    // A hero who is gone or below zero counts as 0, so the damage is never more than what he began
    // with.
    const int left = hero ? std::max(hero->Data()->CurHp(), 0) : 0;
    return {.isOver = !duel.CheckValid(),
            .isWon = left > 0,
            .cycles = duel.GameInningData.CurCycle,
            .frames = static_cast<int>(app.Clock().Frame() - begin),
            .damage = hp - left,
            .spills = m_Spills,
            .loot = m_Loot};
}

}  // namespace tests
