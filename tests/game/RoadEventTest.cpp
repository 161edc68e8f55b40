// Each option of each event that the game has, played to its end by the rules alone. In between, the player may be gone
// at any moment.
#include <gmock/gmock.h>

#include <deque>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/RuleTables.h"
#include "engine/data/Record.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "game/flow/forms/CommonPokerSelectFormData.h"
#include "game/flow/forms/DeleteAwardChooseFormData.h"
#include "game/flow/forms/EventGetAwardFormData.h"
#include "game/flow/forms/UIComposeFormData.h"
#include "game/road/AwardChooseFormParams.h"
#include "game/road/Belongings.h"
#include "game/road/EventOptions.h"
#include "game/road/RoadEvent.h"
#include "game/road/RoadScreen.h"
#include "online/LoginManager.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/AppTest.h"
#include "support/LoadedGame.h"

using namespace game;
using config::EventSelectionData;
using config::EventType;
using config::ItemType;
using config::ResourceType;
using engine::Source;
using engine::Task;

namespace {

/// Takes all that he is offered, and keeps account of it. What he is asked lies open until he has thought about it. He
/// may be one who goes back where he can, once.
class Taker : public RoadScreen {
public:
    int balance = 0;  ///< things that came and went, but for what options say that they give
    std::deque<std::function<void()>> open;
    bool hasPaid = false, goesBack = false;

    Task<Pokers> Ask(std::shared_ptr<CommonPokerSelectFormData> question) override {
        Source<Pokers> answer;
        EXPECT_TRUE(question->IsMust || !hasPaid) << "he would have paid for nothing";
        open.push_back([=, this]() mutable {
            Pokers chosen;
            if (question->IsMust || !std::exchange(goesBack, false)) chosen.push_back(Pick(*question));
            constexpr int CutOut = 30006, Copy = 30007, Pin = 31101;
            if (!chosen.empty() && (question->TitleId == CutOut || question->TitleId == Pin)) --balance;
            if (!chosen.empty() && (question->TitleId == Copy || question->TitleId == Pin)) ++balance;
            answer.Complete(chosen);
        });
        return answer.Wait();
    }
    Task<> Ask(std::shared_ptr<DeleteAwardChooseFormData> price) override {
        Source<> answer;
        open.push_back([=, this]() mutable {
            std::vector<int> which;
            if (price->ItemType == ItemType::Potion) {
                const auto& slots = Run().PotionData->PotionIds();
                for (int slot = 0; slot < std::ssize(slots); ++slot) {
                    if (slots[static_cast<std::size_t>(slot)]) which.push_back(slot);
                }
            } else {
                for (const auto* relic : Run().RemainsData->GetCanRemoveRemains()) which.push_back(relic->Id);
            }
            which.resize(static_cast<std::size_t>(price->SelectCount));
            EXPECT_EQ(GiveUp(price->ItemType, which), Deal::Done);
            balance -= price->SelectCount;
            answer.Complete();
        });
        return answer.Wait();
    }
    Task<> Ask(std::shared_ptr<AwardChooseFormParams> offer) override {
        open.push_back([=, this]() mutable {
            for (int i = 0; !offer->HasAll(); ++i) {
                if (offer->Take(i) != Deal::PocketsAreFull) continue;
                EXPECT_EQ(GiveUp(ItemType::Potion, {0}), Deal::Done);
                --balance;
                EXPECT_EQ(offer->Take(i), Deal::Done);
            }
            EXPECT_FALSE(offer->GoOn());
        });
        return offer->Over();
    }
    Task<> Ask(std::shared_ptr<UIComposeFormData>) override {
        Source<> answer;
        open.push_back([=, this]() mutable {
            if (!std::exchange(goesBack, false)) {  // of two cards one is left
                auto& deck = *Run().PokerDeckData;
                deck.RemovePokerByLocalizationId(deck.PlayerPokerLocalizationDatas().front().PokerLocalizationId);
                --balance;
            }
            answer.Complete();
        });
        return answer.Wait();
    }
    Task<> Show(std::shared_ptr<EventGetAwardFormData> change) override {
        if (change->PotionOrRemainsList) balance -= static_cast<int>(change->PotionOrRemainsList->size());
        co_return;
    }

private:
    static std::shared_ptr<Poker> Pick(const CommonPokerSelectFormData& question) {
        for (const auto& entry : question.PlayerPokerData) {
            auto card = Cards().GetPokerPileInfo(CampType::Player)->FindByLocalizationId(entry.PokerLocalizationId);
            if (!question.ExceptAce || !card->IsAce()) return card;
        }
        ADD_FAILURE() << "no card to pick";
        return nullptr;
    }
};

struct Purse {
    int gold, diamonds, hp, maxHp;
    bool operator==(const Purse&) const = default;
    friend void PrintTo(const Purse& purse, std::ostream* out) {
        *out << purse.gold << " gold, " << purse.diamonds << " diamonds, " << purse.hp << "/" << purse.maxHp;
    }
};

/// After the cost, or the gain.
Purse Paid(Purse purse, const EventSelectionData& option) {
    const int cost = option.CostAmount;
    if (option.CostType == ResourceType::Coin) purse.gold -= cost;
    if (option.CostType == ResourceType::Diamond) purse.diamonds -= cost;
    if (option.CostType == ResourceType::HP) purse.hp -= cost;
    if (option.CostType == ResourceType::HPMax) purse.maxHp -= cost;
    purse.hp = std::min(purse.hp, purse.maxHp);
    return purse;
}

/// What it gives, when he takes as much of it as he may.
int Promised(const EventSelectionData& option) {
    const int ofPool = option.LootCount > 1 ? std::max(1, option.SelectCount) : 1;
    return static_cast<int>(option.ItemGet.size()) + (option.LootPool ? ofPool : 0);
}

class RoadEventTest : public tests::AppTest {
protected:
    RoadEventTest() {
        runtime::LocalDataSaveUtil::DeleteAllData();
        tests::LoadGame();
        runtime::CustomGameEntry::Get<online::LoginManager>();
        runtime::GameConfig::SettingData::Data().IsTutorIsFinished = true;
        game::Run().InitPersistenceData(false);
        const auto& stops = Tables().TBMainline->DataList();
        const auto isEvent = [](const auto* stop) { return stop->MainlineType == config::MainlineType::Event; };
        m_Stop = (*std::ranges::find_if(stops, isEvent))->Id;
    }
    ~RoadEventTest() override { TheRoadScreen() = std::make_unique<RoadScreen>(); }

    /// Marlow stands at an event with so much of everything.
    void SetOut(int potions) {
        Scenes().BattleEventDataCfg = nullptr;  // the fight of another event
        game::Run().ResetGameData(false);
        Way().SetAdvanced(0);
        Hero().InitMainLineRole(1);
        Hero().Gold = 500;
        Hero().Diamond = 9;
        Hero().UpdateHp(60, 80);
        for (int i = 0; i < potions; ++i) game::Run().PotionData->AddPotion(1);
        for (const int relic : {11, 12, 13}) game::Run().RemainsData->AddRemains(relic);
        Way().SelectMainLineIds({m_Stop, m_Stop}, 0);
        game::Run().WriteCacheDataToLocalStorage();
        app.FrameUntil([] { return Scenes().CanCompleteNode(); }, 60);
        m_AtStart = Saved();
        auto taker = std::make_unique<Taker>();
        player = taker.get();
        TheRoadScreen() = std::move(taker);
    }
    static Purse Now() { return {Hero().Gold, Hero().Diamond, Hero().CurrentHp, Hero().MaxHp}; }
    static int Things() {
        const DataContainer& run = game::Run();
        return static_cast<int>(run.PokerDeckData->PokerIds().size()) + run.PotionData->PotionCount() +
               run.RemainsData->RemainsCount() + static_cast<int>(run.BossSkillData->SkillIds().size());
    }
    /// The run as he would find it, had anything to be written now.
    static std::string Saved() {
        PersistenceData saved = game::Run().PersistenceData;
        saved.CardSetUnlockPersistenceData = {};  // packs that have opened stay open
        return engine::ToJson(saved).Write();
    }

    /// The hero takes that option, and from then on whatever comes first.
    void Play(int page, std::size_t wanted) {
        std::shared_ptr<RoadEvent> event;
        const auto options = Tables().TBEvent->Get(page).GetSelectionDatas();
        const auto isThere = [&] {
            return std::ranges::count(event->Options(), options[wanted].SelectionTextId,
                                      &EventSelectionData::SelectionTextId) > 0;
        };
        int things = Things();
        do {  // some come by chance
            event = std::make_shared<RoadEvent>();
            event->Begin(page);
        } while (!isThere());
        std::optional<EventSelectionData> next = options[wanted];
        while (event->Page()) {
            ASSERT_EQ(Saved(), m_AtStart) << "whoever leaves now has paid nothing";
            if (!player->open.empty()) {
                for (const auto& option : event->Options()) EXPECT_EQ(event->Choose(option), Deal::NotNow);
                const auto answer = std::move(player->open.front());
                player->open.pop_front();
                answer();
                Frames(2);
                continue;
            }
            if (event->Page()->EventType == EventType::Battle) return;
            for (const auto& option : event->Options()) {
                if (!next && EventOptions::CheckCanClick(option) && EventOptions::CanPay(option)) next = option;
            }
            ASSERT_TRUE(next) << "no way on from page " << event->Page()->Id;
            const Purse before = Now();
            ASSERT_EQ(event->Choose(*next), Deal::Done);
            EXPECT_EQ(Now(), Paid(before, *next));
            player->hasPaid |= next->CostAmount > 0;
            things += Promised(*next);
            next.reset();
        }
        while (!player->open.empty()) {
            ASSERT_EQ(Saved(), m_AtStart) << "the last choice is still to be made";
            const auto answer = std::move(player->open.front());
            player->open.pop_front();
            answer();
        }
        EXPECT_EQ(Things(), things + player->balance);
        EXPECT_EQ(Way().CurrentMainLineIdIndex, 1) << "the next stop waits";
        const std::string atTheEnd = Saved();
        game::Run().WriteCacheDataToLocalStorage();
        EXPECT_EQ(Saved(), atTheEnd) << "something of it isn't saved";
    }

    Taker* player = nullptr;

private:
    int m_Stop = 0;
    std::string m_AtStart;
};

}  // namespace

TEST_F(RoadEventTest, ItHappensAsAWholeOrNotAtAll) {
    int taken = 0;
    for (const auto* page : Tables().TBEvent->DataList()) {
        const auto options = page->GetSelectionDatas();
        for (std::size_t i = 0; i < options.size(); ++i) {
            for (const int potions : {3, PotionData::PotionSlotCount}) {
                SCOPED_TRACE(testing::Message()
                             << "page " << page->Id << ", option " << i + 1 << ", " << potions << " potions");
                SetOut(potions);
                player->goesBack = potions > 3;
                Play(page->Id, i);
                if (HasFatalFailure()) return;
                ++taken;
            }
        }
    }
    EXPECT_GT(taken, 200);
}

TEST_F(RoadEventTest, WhoGoesBackFromAChoiceOfCardsChoosesAnew) {
    constexpr int SnailMail = 271, PostACard = 1;
    SetOut(0);
    const auto event = std::make_shared<RoadEvent>();
    event->Begin(SnailMail);
    for (const bool goesBack : {true, false}) {
        player->goesBack = goesBack;
        ASSERT_EQ(event->Choose(event->Options()[PostACard]), Deal::Done);
        player->open.back()();
        Frames(2);
        EXPECT_EQ(event->Page()->Id == SnailMail, goesBack);
    }
}

TEST_F(RoadEventTest, BothWhoHasNothingAndWhoHasEverythingCanGoOn) {
    const auto& relics = Tables().TbRemains->DataList();
    int refused = 0;
    for (const bool isPoor : {true, false}) {
        SetOut(0);
        for (const auto* relic : relics) {
            const bool has = game::Run().RemainsData->HasRemains(relic->Id);
            if (relic->IsResident > 0 || has != isPoor) continue;
            isPoor ? game::Run().RemainsData->RemoveRemains(relic->Id)
                   : void(game::Run().RemainsData->AddRemains(relic->Id));
        }
        for (const auto* page : Tables().TBEvent->DataList()) {
            SCOPED_TRACE(page->Id);
            int open = page->EventType == EventType::Battle;
            for (const auto& option : page->GetSelectionDatas()) {
                if (isPoor) {
                    Hero().Gold = Hero().Diamond = 0;
                    Hero().UpdateHp(1, 1);
                }
                if (EventOptions::CheckCanClick(option) && EventOptions::CanPay(option)) {
                    ++open;
                    continue;
                }
                EXPECT_TRUE(!EventOptions::CheckCanClick(option) || option.CostType == ResourceType::Diamond)
                    << "only of diamonds he hears when he answers";
                const auto event = std::make_shared<RoadEvent>();
                event->Begin(page->Id);
                player->open.clear();
                const Purse before = Now();
                EXPECT_NE(event->Choose(option), Deal::Done);
                EXPECT_EQ(Now(), before);
                ++refused;
            }
            EXPECT_GT(open, 0);
        }
    }
    EXPECT_GT(refused, 10);
}

TEST_F(RoadEventTest, WhatACardHasLearnedMovesToItsBetterSelf) {
    constexpr int Lesson = 901;  // +2 attack for good
    const auto& pages = Tables().TBEvent->DataList();
    const auto pins = std::ranges::find(pages, EventType::CardEvolution, &config::EventData_Config::EventType);
    int attack[2];
    for (const bool isTaught : {false, true}) {
        SetOut(0);
        const std::string name = EventOptions::CardsThatEvolve().front().PokerLocalizationId;
        const auto card = Cards().GetPokerPileInfo(CampType::Player)->FindByLocalizationId(name);
        if (isTaught) Detach(game::Run().GameBuffData->AddGameBuffOutBattle(card.get(), Lesson));
        const auto event = std::make_shared<RoadEvent>();
        event->Begin((*pins)->Id);
        player->open.front()();
        Frames(2);
        const auto& deck = game::Run().PokerDeckData->PlayerPokerLocalizationDatas();
        EXPECT_EQ(std::ranges::count(deck, name, &PokerLocalizationData::PokerLocalizationId), 0);
        const std::string better = deck.back().PokerLocalizationId;
        attack[isTaught] = Cards().GetPokerPileInfo(CampType::Player)->FindByLocalizationId(better)->ExportAttack();
    }
    EXPECT_EQ(attack[1], attack[0] + 2);
}
