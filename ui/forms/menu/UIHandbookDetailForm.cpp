/*
 * Fills one page of the handbook, for potions, cards or relics, according to the type passed in
 * when it opens. Potions and relics become groups by rank in one list. Cards go through two lists:
 * the troupes are gathered from the heroes, and choosing one refills the card list. Key rows for
 * the cards are built only once their list has been applied, since they are collected from the
 * items themselves.
 */
#include "ui/forms/menu/UIHandbookDetailForm.h"

#include <algorithm>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/LayoutGroup.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/util/ConfigBranches.h"
#include "game/util/LootRolls.h"
#include "runtime/entry/GameEntry.h"

namespace forms {

using config::CardData_Config;
using config::RaceType;
using game::Tables;
using runtime::GameEntry;
using toolkit::CommonItemDataPtr;

static const runtime::FormPart<UIHandbookDetailForm> Known([](auto& part) { DescribeHandbook(part); });

namespace {

/// Where a card stands in its troupe.
int OrderOf(const CardData_Config& card) {
    // The letters decide before the points do, so a king stands at 13 whatever its `CardPoint`. An
    // ace worth 1 or 11 gets 14 and so comes after the king; an ace with other points, like the
    // remaining cards, stands at its `CardPoint`.
    if (card.CardFace == "K") return 13;
    if (card.CardFace == "Q") return 12;
    if (card.CardFace == "J") return 11;
    return card.CardFace == "A" && (card.CardPoint == 11 || card.CardPoint == 1) ? 14 : card.CardPoint;
}

}  // namespace

void UIHandbookDetailForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_handleKeysConfigList = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
    m_Btn_Back->Clicked.Add(this, [this] { Close(); });
}

void UIHandbookDetailForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    // Without form data there is no type to show, so the form closes again before anything is
    // filled.
    if (!m_UIFormData) {
        boot::Logger::Error("UIFormData is null");
        Close();
        return;
    }
    if (Take(m_UIFormData->UserData)) Refresh();
}

bool UIHandbookDetailForm::Take(const engine::Value& data) {
    // Data that holds no `EHandbookType` opens the potions.
    _handbookType = data.Or(EHandbookType::Potion);
    return true;
}

void UIHandbookDetailForm::Refresh() {
    RefreshTitle();
    RefreshContent();
}

void UIHandbookDetailForm::RefreshTitle() {
    constexpr int PotionsTitleId = 92602, CardsTitleId = 92603, RelicsTitleId = 92604;
    const int title = _handbookType == EHandbookType::Potion ? PotionsTitleId
                      : _handbookType == EHandbookType::Card ? CardsTitleId
                                                             : RelicsTitleId;
    m_TxtM_Title->SetText(GameEntry::Localization().GetString(title));
}

void UIHandbookDetailForm::RefreshContent() {
    // Removes the rows of the content shown before, whose keys would otherwise stay reachable.
    ClearAllCustomRow();
    const bool isCards = _handbookType == EHandbookType::Card;
    m_cardContentGo->SetActive(isCards);
    m_PosionListGo->SetActive(!isCards);
    if (isCards) {
        ShowRaces();
        return;
    }
    std::vector<CommonItemDataPtr> groups;
    const auto add = [&](const auto& ranks) {
        for (const auto& rows : ranks) {
            // `front()` may not be called on an empty vector, so a group without rows gets rank 1.
            const int rank = rows.empty() ? 1 : rows.front()->Rank;
            groups.push_back(std::make_shared<HandbookPoAndReOuterItemData>(rows, rank, *this));
        }
    };
    if (_handbookType == EHandbookType::Potion) {
        add(Tables().TBPotion->GetPotionConfigsByRank());
    } else {
        add(Tables().TbRemains->GetRemainConfigsByRank());
    }
    m_posionAndRemainsItemList->ApplyData(std::move(groups), -1);
}

// Cards ------------------------------------------------------------------------------------------------------------

std::string UIHandbookDetailForm::PictureOf(const std::vector<std::string>& pictures, RaceType raceType) const {
    // The unsigned type makes one comparison enough: a negative number would turn into a huge one
    // and yield the empty string as well.
    const auto race = static_cast<std::size_t>(raceType);
    return race < pictures.size() ? pictures[race] : "";
}

void UIHandbookDetailForm::ShowRaces() {
    // All troupes to which a hero belongs, then the guests; those without cards have no page.
    const auto& heroes = *game::Run().HeroData;
    std::vector<std::pair<RaceType, bool>> races;
    for (const auto* hero : game::Hero_ConfigBranch::Instance().GetHeroList(false)) {
        const bool isUnlock = ShowsAll || heroes.HasUnlockHero(hero->Id);
        for (const int id : hero->HeroRace) {
            const auto race = static_cast<RaceType>(id);
            // A search in a vector keeps the troupes in the order in which the heroes first name
            // them, which a sorted map would lose.
            const auto known = std::ranges::find(races, race, &std::pair<RaceType, bool>::first);
            if (known == races.end()) {
                races.emplace_back(race, isUnlock);
            } else {
                // A troupe opens with its first unlocked hero. If a locked hero has races 1 and 2
                // and an unlocked one has race 2, race 1 stays locked and race 2 is open.
                known->second |= isUnlock;
            }
        }
    }
    // Added after the heroes' troupes, so it comes last, and it is open whatever the player has
    // unlocked.
    races.emplace_back(RaceType::Myth, true);
    std::erase_if(races, [](const auto& race) { return CardsOf(race.first).empty(); });

    std::vector<CommonItemDataPtr> items;
    for (const auto& [race, isUnlock] : races) {
        const auto& row = Tables().TBRace->Get(static_cast<int>(race));
        const std::string name = isUnlock ? GameEntry::Localization().GetString(row.NameId) : "???";
        items.push_back(std::make_shared<CardRaceItemData>(name, race, PictureOf(RaceItemBgs, race), isUnlock));
    }
    m_ItemList_CardRaceList->ApplyData(std::move(items), 0, true);
}

void UIHandbookDetailForm::OnCardRaceSelected(const CardRaceItemData& cardRaceItemData) {
    // Stored first, because the picture below is looked up with it.
    _currentSelectedRaceType = cardRaceItemData.RaceType;
    m_Img_SelectImage->Show(PictureOf(RaceBgs, _currentSelectedRaceType));
    // A newly chosen troupe doesn't keep the place to which the former one was scrolled.
    m_CardCommonItemList->Owner().GetInParents<engine::ScrollView>()->SetVerticalPlace(1);
    RefreshCard();
}

// A card belongs to the race of its creature. A card whose creature isn't found, or is a composed
// one, gets `None`; `atoi` turns a text that isn't a number into 0, which is then looked up like
// another id.
RaceType UIHandbookDetailForm::RaceOf(const CardData_Config& card) {
    const auto* creature = Tables().TbMonster->GetOrDefault(std::atoi(card.CardMonster.c_str()));
    return creature && !creature->IsCompose ? static_cast<RaceType>(creature->RaceId) : RaceType::None;
}

// Filters the whole card list on each call, and `ShowRaces` calls it once per troupe. The order is
// by place and then by rank: (13, 1) comes before (13, 2), and both before (14, 1). Cards equal in
// both keep their former order, as the sort is stable.
std::vector<const CardData_Config*> UIHandbookDetailForm::CardsOf(RaceType raceType) {
    auto cards = game::Util::GetAllItemCardDataConfigs();
    std::erase_if(cards, [raceType](const CardData_Config* card) { return RaceOf(*card) != raceType; });
    std::ranges::stable_sort(cards, {},
                             [](const CardData_Config* card) { return std::pair(OrderOf(*card), card->CardRank); });
    return cards;
}

std::vector<CommonItemDataPtr> UIHandbookDetailForm::CardItems() const {
    std::vector<CommonItemDataPtr> cards;
    for (const CardData_Config* card : GetSortCardList())
        cards.push_back(std::make_shared<HandbookCardItemData>(*card));
    return cards;
}

void UIHandbookDetailForm::RefreshCard() {
    const engine::Ref<UIHandbookDetailForm> form(this);
    // The callback may run when the form is gone, hence the reference and its test. It clears the
    // old rows before adding new ones, so the keys of the last troupe don't pile up.
    m_CardCommonItemList->ApplyData(CardItems(), -1, false, false, [form] {
        if (!form) return;
        form->ClearAllCustomRow();
        form->AddHandleKeysRow(*form->m_CardCommonItemList, form->m_ItemList_CardRaceList.Get());
    });
}

// Keys -------------------------------------------------------------------------------------------------------------

void UIHandbookDetailForm::ClearAllCustomRow() {
    // Starts the numbering anew together with the clearing; otherwise the next rows would go on
    // from the old numbers.
    _customRow = 1;
    m_handleKeysConfigList->ClearAllCustomRow(0);
}

// Joins the column and the grid into shared rows, so that keys can cross from a troupe to the
// cards beside it. Ten cards in four columns need (10 + 3) / 4 = 3 rows; with five troupes there
// are 5, and the last two hold troupes alone.
void UIHandbookDetailForm::AddHandleKeysRow(toolkit::CommonItemList& list, toolkit::CommonItemList* column) {
    const auto* grid = list.Parent().Get<engine::GridGroup>();
    // A list without a grid is treated as a single column.
    const int count = list.DataCount(), columns = grid ? grid->ColumnsFor(count) : 1;
    const int rows = std::max((count + columns - 1) / columns, column ? column->DataCount() : 0);
    for (int y = 0; y < rows; ++y) {
        toolkit::HandleKeysRow::Keys row;
        const auto add = [&row](const toolkit::CommonItemList& from, int index) {
            auto* item = from.GetItem(index);
            // An index without an item adds nothing, so a row may come out shorter than the
            // others.
            if (!item) return;
            for (auto* key : item->Owner().GetAllInChildren<toolkit::HandleKey>()) row.emplace_back(key);
        };
        // Added before the cards, so the troupe is the first key of its row.
        if (column) add(*column, y);
        // The upper end is cut at `count`, as the last row may be partly filled: with ten cards in
        // four columns, row 2 takes 8 and 9.
        for (int i = y * columns; i < std::min((y + 1) * columns, count); ++i) add(list, i);
        m_handleKeysConfigList->AddHandleKeysRow(std::move(row), _customRow++, 0);
    }
    // Comes after the loop, when the page has its full set of rows.
    m_handleKeysConfigList->Init(0);
}

}  // namespace forms
