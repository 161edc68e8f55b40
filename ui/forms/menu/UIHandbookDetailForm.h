#pragma once

#include <string>
#include <vector>

#include "config/rows/CardRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/forms/menu/HandbookItems.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"

namespace forms {

/// One shelf of the handbook: all cards, by their troupes, or all relics or potions, by their ranks. What the player
/// hasn't met yet is only hinted at.
class UIHandbookDetailForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Label> m_TxtM_Title;
    engine::Ref<engine::Picture> m_Img_SelectImage;
    engine::Ref<toolkit::CommonItemList> m_ItemList_CardRaceList, m_CardCommonItemList, m_posionAndRemainsItemList;
    engine::Ref<engine::Object> m_cardContentGo, m_PosionListGo;
    engine::Ref<engine::Button> m_Btn_Back;
    /// Pictures by the numbers of the troupes, from 0 on
    std::vector<std::string> RaceBgs, RaceItemBgs;
    /// Nothing is hidden, not even what the player hasn't met.
    bool ShowsAll = false;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    void Refresh();
    virtual void RefreshTitle();
    void RefreshContent();
    void OnCardRaceSelected(const CardRaceItemData& cardRaceItemData);
    void RefreshCard();
    /// The present troupe's cards by their points, aces last.
    std::vector<const config::CardData_Config*> GetSortCardList() const { return CardsOf(_currentSelectedRaceType); }
    static std::vector<const config::CardData_Config*> CardsOf(config::RaceType raceType);
    /// Whose page shows a card; `None` for one that was composed.
    static config::RaceType RaceOf(const config::CardData_Config& card);

    void ShowInNewLanguage() override { Refresh(); }

    void ClearAllCustomRow();
    /// Keys reach the list's entries as they lie, row by row, and beside them those of a list that stands at the left.
    void AddHandleKeysRow(toolkit::CommonItemList& list, toolkit::CommonItemList* column = nullptr);

protected:
    /// What the form was opened with. False when it shows nothing then.
    virtual bool Take(const engine::Value& data);
    /// The entries for the present troupe's cards.
    virtual std::vector<toolkit::CommonItemDataPtr> CardItems() const;

    EHandbookType _handbookType{};
    config::RaceType _currentSelectedRaceType = config::RaceType::Noble;

private:
    void ShowRaces();
    std::string PictureOf(const std::vector<std::string>& pictures, config::RaceType raceType) const;

    engine::Ref<toolkit::HandleKeysConfigList> m_handleKeysConfigList;
    int _customRow = 1;
};

/// What its layout holds, also for forms that derive from it.
template <class Form>
void DescribeHandbook(engine::Part<Form>& part) {
    part("m_TxtM_Title", &Form::m_TxtM_Title)("m_Img_SelectImage", &Form::m_Img_SelectImage);
    part("m_ItemList_CardRaceList", &Form::m_ItemList_CardRaceList);
    part("m_CardCommonItemList", &Form::m_CardCommonItemList)("m_cardContentGo", &Form::m_cardContentGo);
    part("m_posionAndRemainsItemList", &Form::m_posionAndRemainsItemList);
    part("m_PosionListGo", &Form::m_PosionListGo)("m_Btn_Back", &Form::m_Btn_Back);
    part("RaceBgs", &Form::RaceBgs)("RaceItemBgs", &Form::RaceItemBgs)("ShowsAll", &Form::ShowsAll);
}

}  // namespace forms
