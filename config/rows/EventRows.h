#pragma once

#include "config/Row.h"

namespace config {

/// An option of an event or dialogue page, as the screens show it.
struct EventSelectionData {
    int SelectionTextId = 0;
    std::string SelectionText;
    int JumpTo = 0;
    float Weight = 0;
    config::ResourceType CostType = ResourceType::None;
    config::EventType EventType = config::EventType::None;
    int CostAmount = 0;
    std::vector<int> ItemGet;
    int LootPool = 0;
    int LootCount = 0;
    int SelectCount = 0;
    int UpgradeSkill = 0;
    int TextId = 0;
    int BuffId = 0;
};

// The columns of one option; n is its number, 1 to 4.
#define EVENT_OPTION(n)                              \
    TEXT_ID(TextId##n);                              \
    TEXT_OF(TextId##n, Text##n);                     \
    TEXT_ID(SelectionText##n##Id);                   \
    TEXT_OF(SelectionText##n##Id, SelectionText##n); \
    ID_OF(TBEvent, JumpTo##n);                       \
    COLUMN(float, Weight##n);                        \
    COLUMN(config::ResourceType, CostType##n);       \
    COLUMN(int, CostAmount##n);                      \
    ID_OF(TBMainline, MianlineId##n);                \
    IDS_OF(TBItem, ItemGet##n);                      \
    COLUMN(int, SelectCount##n);                     \
    COLUMN(int, LootCount##n);                       \
    FIELD_NOTE("LootPool", int, LootPool##n);        \
    ID_OF(TbSkill, UpgradeSkill##n)

/// A page of an event on the route. An option without a label isn't offered.
///
/// Of each option: `SelectionText1Id` its label, `TextId1` its hover text, `JumpTo1` the page that follows (0: the
/// event ends), `Weight1` for RandomChoice, what it costs (below 0: gives), `MianlineId1` the fight of a Battle,
/// `ItemGet1` and `LootPool1` what it gives, with `LootCount1` things drawn and `SelectCount1` of them kept,
/// `UpgradeSkill1` for ChangePlayer.
struct EventData_Config {
    ROW(EventData_Config);
    COLUMN(int, Id);
    TEXT_ID(EventTitleId);
    TEXT_OF(EventTitleId, EventTitle);
    TEXT_ID(EventTextId);
    TEXT_OF(EventTextId, EventText);
    COLUMN(config::EventType, EventType);
    PICTURE(EventImg);
    COLUMN(int, IsOverEvent);  ///< 1: ends after any option
    EVENT_OPTION(1);
    EVENT_OPTION(2);
    EVENT_OPTION(3);
    EVENT_OPTION(4);

    std::vector<EventSelectionData> GetSelectionDatas() const;
};
#undef EVENT_OPTION

#define DIALOG_OPTION(n)                             \
    TEXT_ID(TextId##n);                              \
    TEXT_OF(TextId##n, Text##n);                     \
    TEXT_ID(SelectionText##n##Id);                   \
    TEXT_OF(SelectionText##n##Id, SelectionText##n); \
    ID_OF(TBDialog, JumpTo##n);                      \
    COLUMN(config::ResourceType, CostType##n);       \
    COLUMN(int, CostAmount##n);                      \
    IDS_OF(TBItem, ItemGet##n);                      \
    FIELD_NOTE("LootPool", int, LootPool##n);        \
    ID_OF(TbBuff, Buff##n)

/// A page of a dialogue. Without options a click goes on to `JumpTo0`; an option whose jump is 0 goes there too.
struct DialogData_Config {
    ROW(DialogData_Config);
    COLUMN(int, Id);
    COLUMN(std::string, DialogTitle);
    TEXT_ID(DialogTextId);
    TEXT_OF(DialogTextId, DialogText);
    ID_OF(TBDialog, JumpTo0);
    COLUMN(int, IsOverDialog);  ///< 1: a jump to 0 ends the dialogue
    COLUMN(config::EventType, EventType);
    DIALOG_OPTION(1);
    DIALOG_OPTION(2);
    DIALOG_OPTION(3);
    DIALOG_OPTION(4);
    COLUMN(int, IsNotSave);  ///< above 0: the run isn't saved when the dialogue ends

    std::vector<EventSelectionData> GetSelectionDatas() const;
};
#undef DIALOG_OPTION

}  // namespace config
