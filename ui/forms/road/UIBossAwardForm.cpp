#include "ui/forms/road/UIBossAwardForm.h"

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "config/tables/PvpTables.h"
#include "engine/text/LocalizationComponent.h"
#include "game/Game.h"
#include "game/data/run/MainLineData.h"
#include "game/flow/SceneManager.h"
#include "game/road/Belongings.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "ui/battle/bar/FlyToOwner.h"
#include "ui/forms/road/GainedItems.h"

namespace forms {

using battle::UIAwardChooseItem;
using engine::Task;
using game::Way;
using game::Util::Items;

static const runtime::FormPart<UIBossAwardForm> Known([](auto& part) {
    using Form = UIBossAwardForm;
    part("m_ItemList_EventSelectionLIst", &Form::m_ItemList_EventSelectionLIst);
    part("m_TxtM_ContentStyle", &Form::m_TxtM_ContentStyle);
});

void UIBossAwardForm::OnOpen(const engine::Value& userData) {
    BossAward::OnOpen(userData);
    const auto* offer = m_UIFormData ? m_UIFormData->UserData.Find<engine::Boxed<Items>>() : nullptr;
    _awardItems = offer ? offer->value : Items();
    _selectedItem = nullptr;
    m_IsOver = false;
    const auto& tables = game::Tables();
    const game::MainLineData& way = Way();
    const bool isPlayers = game::Scenes().InnerPvp();
    m_TxtM_ContentStyle->SetText(runtime::GameEntry::Localization().GetString(isPlayers ? "92403" : "92401"));
    if (isPlayers) {
        Refresh(tables.TBPvpMainLine->GetByWinAndLoseCount(config::MainlineType::Monster, way.WinCount, way.LoseCount));
    } else {
        Refresh(tables.TBMainline->GetOrDefault(way.CurrentMainLineId()));
    }
}

void UIBossAwardForm::OnClose(bool isShutdown, const engine::Value& userData) {
    m_IsOver = true;
    BossAward::OnClose(isShutdown, userData);
}

template <class Row>
void UIBossAwardForm::Refresh(const Row* row) {
    if (!row) boot::Logger::Error("mainlineConfig is null !!");
    // A first pool 0 says that there is nothing.
    if (row && _awardItems.empty() && !row->LootId.empty() && row->LootId.front() != 0) {
        _awardItems = game::Util::GetItemsByPoolId(row->LootId.back(), row->LootCount);
    }
    if (!row || _awardItems.empty()) {
        m_IsOver = true;
        Close();
        return;
    }
    const auto take = [this](const config::Item_Config& item, UIAwardChooseItem& entry) { OnSelect(item, entry); };
    ShowEntries(*m_ItemList_EventSelectionLIst, EntriesOf(_awardItems, take),
                *Owner().GetInChildren<toolkit::HandleKeysConfigList>(true));
}

void UIBossAwardForm::OnSelect(const config::Item_Config& item, UIAwardChooseItem& entry) {
    constexpr int PocketsAreFull = 20012;
    if (game::CanTake(item) == game::Deal::PocketsAreFull) {
        runtime::UIExtension::OpenTipsLocalization(PocketsAreFull);
        return;
    }
    if (_selectedItem) return;
    _selectedItem = &item;
    m_SelectedEntry = &entry;
    m_IsOver = true;
    for (const auto& other : m_ItemList_EventSelectionLIst->GetAllItem()) {
        if (other.Get() != &entry) Detach(static_cast<UIAwardChooseItem&>(*other).PlayScaleAnim(false));
    }
}

Task<> UIBossAwardForm::WaitClose() {
    const std::function<bool()> isOver = [form = engine::Ref<UIBossAwardForm>(this)] {
        return !form || form->m_IsOver;
    };
    if (!isOver()) co_await engine::Until(isOver);
}

Task<> UIBossAwardForm::FlyItem() {
    const auto* item = std::exchange(_selectedItem, nullptr);
    if (!item || !m_SelectedEntry) co_return;
    if (game::Take(*item) == game::Deal::Done) battle::FlyToOwner(*item, m_SelectedEntry->GetAnimationObj());
}

}  // namespace forms
