#include "ui/forms/story/UIGameEventForm.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/data/run/TestToolsData.h"
#include "game/flow/EventOptions.h"
#include "game/flow/SceneManager.h"
#include "game/flow/forms/AwardChooseFormParams.h"
#include "game/flow/forms/CommonPokerSelectFormData.h"
#include "game/flow/forms/DeleteAwardChooseFormData.h"
#include "game/flow/forms/EventGetAwardFormData.h"
#include "game/flow/forms/UIComposeFormData.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "ui/forms/trade/UICommonPokerSelectForm.h"

namespace forms {

using boot::Logger;
using config::EventSelectionData;
using config::EventType;
using config::ItemType;
using game::DataContainer;
using game::Pokers;
using game::Run;
using runtime::EUIFormId;
using runtime::FormData;
using runtime::GameEntry;
using runtime::UIExtension;

static const runtime::FormPart<UIGameEventForm> Known([](auto& part) {
    using Form = UIGameEventForm;
    part("m_Img_Event", &Form::m_Img_Event)("m_TxtM_Title", &Form::m_TxtM_Title);
    part("m_TxtM_Content", &Form::m_TxtM_Content)("m_ItemList_Selections", &Form::m_ItemList_Selections);
    part("m_TitleBar", &Form::m_TitleBar);
});

namespace {

constexpr int RemoveTitleId = 30006, CopyTitleId = 30007, TeachTitleId = 20138, ChangeTitleId = 20139,
              EvolveTitleId = 31101;

/// The player picks a card of these, which stay on the screen for a moment.
void PickCard(std::vector<game::PokerLocalizationData> cards, int titleId, bool exceptAce,
              std::function<void(const Pokers&)> then, bool isMust = false) {
    const auto data =
        std::make_shared<game::CommonPokerSelectFormData>(std::move(cards), 1, titleId, std::move(then), exceptAce);
    data->IsMust = isMust;
    UIExtension::OpenUI(EUIFormId::UICommonPokerSelectForm, FormData(data));
}

const std::vector<game::PokerLocalizationData>& Deck() {
    return Run().PokerDeckData->PlayerPokerLocalizationDatas();
}

void ShowGained(game::Util::Items items) {
    UIExtension::OpenUI(EUIFormId::UIEventGetAwardForm,
                        FormData(std::make_shared<game::EventGetAwardFormData>(std::move(items))));
}

void ShowLost(int id, ItemType type) {
    if (id == 0) return;
    std::vector<game::PotionOrRemainsData> lost{{id, type}};
    auto data = std::make_shared<game::EventGetAwardFormData>(std::nullopt, std::move(lost));
    data->IsAwardLightEffect = false;
    UIExtension::OpenUI(EUIFormId::UIEventGetAwardForm, FormData(data));
}

void GiveUp(ItemType type, int count) {
    const int owned =
        type == ItemType::Potion ? Run().PotionData->PotionCount() : Run().RemainsData->RemainsCountWithoutResident();
    if (owned < count) return;
    UIExtension::OpenUI(EUIFormId::UIDeleteAwardChooseForm,
                        FormData(std::make_shared<game::DeleteAwardChooseFormData>(type, count)));
}

/// His card gets what lasts for the run. He may look on while it does.
engine::Task<> Teach(std::shared_ptr<game::Poker> card, int skillId) {
    co_await Run().GameBuffData->AddGameBuffOutBattle(card.get(), skillId);
    UICommonPokerSelectForm::RefreshIfOpen();
}

}  // namespace

void UIGameEventForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    m_Keys = Owner().GetInChildren<toolkit::HandleKeysConfigList>(true);
}

void UIGameEventForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    m_TitleBar->Init(false, true);
    const int wished = game::TestToolsData::GetPlayerEventId();
    Refresh(wished > 0 ? wished : m_UIFormData ? m_UIFormData->UserData.Or(0) : 0);
}

// A page -----------------------------------------------------------------------------------------------------------

void UIGameEventForm::Refresh(int eventId) {
    _eventDataConfig = game::Tables().TBEvent->GetOrDefault(eventId);
    if (!_eventDataConfig) {
        Logger::Error(fmt::format(" EventData_Config is null eventId{}", eventId));
        Close();
        return;
    }
    ++m_ShownPage;
    _currentIsOverEvent = _eventDataConfig->IsOverEvent == 1;
    _eventSelectionDatas = GetEventSelectionDatas();
    const auto& texts = GameEntry::Localization();
    m_TxtM_Title->SetText(texts.GetString(_eventDataConfig->EventTitleId));
    m_TxtM_Content->SetText(texts.GetString(_eventDataConfig->EventTextId));
    game::UtilExtensionsSetSprite::SetSpriteByPrefix(*m_Img_Event, _eventDataConfig->EventImg);
    ShowSelections();
    DoEventByEventType();
}

std::vector<EventSelectionData> UIGameEventForm::GetEventSelectionDatas() const {
    std::vector<EventSelectionData> options = _eventDataConfig->GetSelectionDatas();
    if (_eventDataConfig->EventType != EventType::RandomChoice) return options;
    std::vector<float> weights;
    for (const EventSelectionData& option : options) weights.push_back(option.Weight);
    const int index = game::Util::GetItemIndexByWeightList(weights);
    if (index < 0) return {};
    return {options[static_cast<std::size_t>(index)]};
}

void UIGameEventForm::ShowSelections() {
    auto items = ItemsOf(_eventSelectionDatas, SelectionDialogType::UIGameEventForm);
    const engine::Ref<UIGameEventForm> form(this);
    m_ItemList_Selections->ApplyData(std::move(items), -1, false, false, [form] {
        if (form) form->OnSelectionsShown();
    });
}

void UIGameEventForm::OnSelectionsShown() {
    int row = 0;
    for (toolkit::HandleKey* key : m_ItemList_Selections->Owner().GetAllInChildren<toolkit::HandleKey>()) {
        m_Keys->AddHandleKeysRow(toolkit::HandleKeysRow::Keys{key}, ++row, 0);
    }
    m_Keys->Init(0);
}

void UIGameEventForm::DoEventByEventType() {
    DataContainer& run = Run();
    switch (_eventDataConfig->EventType) {
        case EventType::DeleteCard: {
            const auto remove = [](const Pokers& chosen) {
                Run().PokerDeckData->RemovePokersByPokerList(chosen);
                UICommonPokerSelectForm::RefreshIfOpen();
            };
            // Where something is offered for the card, it has to go.
            const bool isPrice = std::ranges::any_of(_eventSelectionDatas, [](const auto& option) {
                return option.LootPool != 0 || !option.ItemGet.empty();
            });
            PickCard(Deck(), RemoveTitleId, false, remove, isPrice && !Deck().empty());
            break;
        }
        case EventType::UpgradeCard:
            UpgradeCard(TeachTitleId);
            break;
        case EventType::ChangeCard:
            UpgradeCard(ChangeTitleId);
            break;
        case EventType::DuplicateCard:
            PickCard(Deck(), CopyTitleId, true, [](const Pokers& chosen) {
                Run().PokerDeckData->CopyPokers(chosen);
                UICommonPokerSelectForm::RefreshIfOpen();
            });
            break;
        case EventType::Battle: {
            auto& scenes = game::Scenes();
            scenes.BattleEventDataCfg = _eventDataConfig;
            scenes.GoToMainlineHandle();
            break;
        }
        case EventType::ChangePlayer:
            if (_currentEventSelectionData && _currentEventSelectionData->UpgradeSkill > 0) {
                run.BattleRoleData->AddRoleEventSkillId(_currentEventSelectionData->UpgradeSkill);
            }
            break;
        case EventType::DeletePotion:
            ShowLost(run.PotionData->RandomDropPotion(), ItemType::Potion);
            break;
        case EventType::DeleteRemains:
            ShowLost(run.RemainsData->RandomDropRemainsWithoutResident(), ItemType::Remains);
            break;
        case EventType::CardEvolution:
            EvolveCard();
            break;
        case EventType::CardMerge:
            run.ComposePokerData->ClearOneGameTempComposePoker();
            UIExtension::OpenUI(EUIFormId::UIComposeForm, FormData(std::make_shared<game::UIComposeFormData>()));
            break;
        case EventType::RemainsMerge:
            GiveUp(ItemType::Remains, 2);
            break;
        case EventType::PotionMerge:
            GiveUp(ItemType::Potion, 2);
            break;
        case EventType::ChoiceDeletePotion:
            GiveUp(ItemType::Potion, 1);
            break;
        case EventType::ChoiceDeleteRemains:
            GiveUp(ItemType::Remains, 1);
            break;
        default:
            break;
    }
}

void UIGameEventForm::UpgradeCard(int titleId) {
    if (!_currentEventSelectionData) return;
    PickCard(Deck(), titleId, true, [skill = _currentEventSelectionData->UpgradeSkill](const Pokers& chosen) {
        if (chosen.empty()) return;
        const engine::Scope::Use inside(Run().WhileAlive());
        Detach(Teach(chosen.front(), skill));
    });
}

void UIGameEventForm::EvolveCard() {
    auto cards = game::EventOptions::CardsThatEvolve();
    if (cards.empty()) return;
    PickCard(std::move(cards), EvolveTitleId, true, [](const Pokers& chosen) {
        const auto* better = chosen.empty() ? nullptr : game::EventOptions::EvolvedItem(chosen.front()->CardId());
        if (!better) return;
        if (better->ItemType != ItemType::Card) {
            Logger::Debug("该界面还不支持遗物药水还有技能");
            return;
        }
        Run().PokerDeckData->RemovePokerByLocalizationId(chosen.front()->PokerLocalizationId);
        Run().AddItemByItemConfigs({better});
        ShowGained({better});
    });
}

// An option --------------------------------------------------------------------------------------------------------

bool UIGameEventForm::OnSelectionChoice(EventSelectionData eventSelectionData) {
    if (!_eventDataConfig) return false;
    auto& scenes = game::Scenes();
    const bool isLast = eventSelectionData.JumpTo == 0 || _currentIsOverEvent;
    if (isLast && !scenes.CanCompleteNode()) return false;  // he can't have read it yet
    _currentEventSelectionData = eventSelectionData;
    if (!game::EventOptions::Pay(eventSelectionData, game::ResourceChangeType::EventCost)) return false;
    Grant(eventSelectionData, isLast);
    if (isLast) {
        Close();
        scenes.MapNodeComplete(true);
    } else {
        Refresh(eventSelectionData.JumpTo);
    }
    return true;
}

void UIGameEventForm::Grant(const EventSelectionData& option, bool isLast) {
    const bool isPick = option.LootPool != 0 && option.LootCount > 1;
    if (!option.ItemGet.empty() || !isPick) {
        game::Util::Items items = game::EventOptions::GetItems(option);
        if (!items.empty()) {
            Run().AddItemByItemConfigs(items);
            ShowGained(std::move(items));
        }
    }
    if (!isPick) return;
    const auto offer = std::make_shared<game::AwardChooseFormParams>(
        game::Util::GetItemsByPoolId(option.LootPool, option.LootCount), std::max(option.SelectCount, 1));
    // An event is saved when it is over, which is before he picks.
    const auto save = [isLast] {
        if (isLast) Run().WriteCacheDataToLocalStorage();
    };
    UIExtension::OpenUI(EUIFormId::UIAwardChooseForm, FormData(offer, save));
}

}  // namespace forms
