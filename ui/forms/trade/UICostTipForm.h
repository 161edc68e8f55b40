#pragma once

#include <functional>
#include <memory>

#include "config/rows/ItemRows.h"
#include "engine/data/Enum.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace forms {

ENUM(ECostTipType, ShopCard, ShopRemainsAndPotion, ShopCardRemove);

/// What is asked: does he want to pay for that?
struct CostTipData : engine::Shared {
    ECostTipType CostTipType;
    int CostCount = 0;
    const config::Item_Config* ItemConfig = nullptr;
    std::function<void()> OnConfirm, OnCancel;

    CostTipData(ECostTipType costTipType, int costCount, std::function<void()> onConfirm,
                std::function<void()> onCancel)
        : CostTipType(costTipType),
          CostCount(costCount),
          OnConfirm(std::move(onConfirm)),
          OnCancel(std::move(onCancel)) {}
    CostTipData(ECostTipType costTipType, const config::Item_Config& itemConfig, std::function<void()> onConfirm,
                std::function<void()> onCancel)
        : CostTipType(costTipType),
          ItemConfig(&itemConfig),
          OnConfirm(std::move(onConfirm)),
          OnCancel(std::move(onCancel)) {}
};

/// Shows the price of something before it is paid.
class UICostTipForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Label> m_TxtM_Cost;
    engine::Ref<engine::Picture> m_Img_Cost, m_Img_Icon;
    engine::Ref<engine::Button> m_Btn_Ok, m_Btn_Cancel;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

private:
    void Answer(const char* word, std::function<void()> CostTipData::*action);

    std::shared_ptr<CostTipData> m_Data;
};

}  // namespace forms
