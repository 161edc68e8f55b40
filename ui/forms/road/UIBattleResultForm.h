#pragma once

#include <vector>

#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "game/util/LootRolls.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/toolkit/lists/CommonItemList.h"

namespace forms {

/// Something that a won fight offers, still face down.
struct AwardDropItemData : engine::Shared {
    const config::Item_Config& ItemConfig;
    explicit AwardDropItemData(const config::Item_Config& itemConfig) : ItemConfig(itemConfig) {}
};

class AwardDropItem : public toolkit::CommonItem {
public:
    engine::Ref<engine::Picture> Icon;

    void BindData(int currentIndex, toolkit::CommonItemDataPtr itemData) override;
};

/// What a won fight has brought: gold, diamonds, and a row for each thing that he may choose. A click goes on to the
/// choice. Opened with `game::BattleResultFormData`.
class UIBattleResultForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Bg;
    engine::Ref<engine::Object> m_IMG_En, m_IMG_Cn, dropItemParent, AsBefore;
    engine::Ref<engine::Label> m_TxtM_Coin, m_TxtM_Diamonds, m_TxtM_Note;
    std::shared_ptr<engine::Template> dropItemListTemplate;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    void ShowRow(std::size_t index, const game::Util::Items& items);
    void Btn_BgEvent();

    std::vector<engine::Ref<engine::Object>> _dropItemListTemplates;  ///< of all openings
};

}  // namespace forms
