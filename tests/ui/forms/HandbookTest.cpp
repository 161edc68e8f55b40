// The handbook has all that can be met, each thing once.
#include <gmock/gmock.h>

#include <set>

#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "engine/core/Log.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Remote.h"
#include "game/data/DataContainer.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/LoadedGame.h"
#include "ui/forms/menu/UIHandbookDetailForm.h"

using engine::Remote;
using forms::EHandbookType;
using forms::UIHandbookDetailForm;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;

namespace {

class HandbookTest : public testing::Test {
protected:
    HandbookTest() {
        engine::Log::SetTerminal(false);
        GameEntry::Localization().Language = engine::Language::English;
        tests::LoadGame();
        Run().HeroData->CheckAndAddDefaultUnlockHeroData();
    }
    ~HandbookTest() override { engine::Log::SetTerminal(true); }

    static game::DataContainer& Run() { return CustomGameEntry::Get<game::DataContainer>(); }
    void Frames(int count) {
        while (count--) app.Frame();
    }
    UIHandbookDetailForm& Open(EHandbookType type) {
        GameEntry::UI().CloseAllLoadedUIForms();
        UIExtension::OpenUI(EUIFormId::UIHandbookDetailForm, runtime::FormData(type));
        Frames(60);
        return *UIExtension::GetUI<UIHandbookDetailForm>(EUIFormId::UIHandbookDetailForm);
    }

    engine::Application app{{}};
};

}  // namespace

TEST_F(HandbookTest, ListsEveryPotionAndRelic) {
    Run().HandbookUnlockData->AddUnlock(game::EHandbookUnlockType::Potion, 1);
    for (const EHandbookType type : {EHandbookType::Potion, EHandbookType::Remains}) {
        UIHandbookDetailForm& form = Open(type);
        std::set<int> listed;
        int met = 0;
        for (auto* item : form.Owner().GetAllInChildren<forms::HandbookPosionAndRemainsItem>()) {
            const auto& thing = dynamic_cast<forms::HandbookPosionAndRemainsItemData&>(*item->GetData());
            listed.insert(thing.PotionConfig ? thing.PotionConfig->Id : thing.RemainsConfig->Id);
            met += item->Icon->Owner().IsActive();
            EXPECT_NE(item->Icon->Owner().IsActive(), item->IconHide->Owner().IsActive());
        }
        const auto& tables = *GameEntry::Config().Tables;
        EXPECT_EQ(listed.size(), type == EHandbookType::Potion ? tables.TBPotion->DataList().size()
                                                               : tables.TbRemains->DataList().size());
        EXPECT_EQ(met, type == EHandbookType::Potion ? 1 : 0);
    }
}

TEST_F(HandbookTest, EachTroupeHasAPageWithItsCards) {
    UIHandbookDetailForm& form = Open(EHandbookType::Card);
    std::set<std::string> listed;  // by their creatures: other people's decks have the same ones
    const auto races = form.m_ItemList_CardRaceList->GetAllItem();
    EXPECT_EQ(races.size(), 4u) << "empty pages are left out";
    for (const auto& race : races) {
        const auto& data = dynamic_cast<forms::CardRaceItemData&>(*race->GetData());
        const auto cards = UIHandbookDetailForm::CardsOf(data.RaceType);
        EXPECT_GE(cards.size(), 10u);
        EXPECT_EQ(cards.back()->CardFace, "A");
        for (const auto* card : cards) listed.insert(card->CardMonster);
    }
    std::set<std::string> missing;
    for (const auto* card : GameEntry::Config().Tables->TbCard->DataList()) {
        if (!listed.contains(card->CardMonster)) missing.insert(card->CardMonster);
    }
    EXPECT_THAT(missing, testing::IsEmpty());
}
