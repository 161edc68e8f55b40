#pragma once

#include <string>
#include <vector>

#include "engine/ui/Picture.h"
#include "engine/ui/Selectable.h"
#include "runtime/forms/UIFixBaseForm.h"
#include "ui/forms/menu/UIHandbookDetailForm.h"

namespace forms {

/// The handbook: the way to its cards, relics and potions.
class UIHandbookForm : public runtime::UIFixBaseForm {
public:
    engine::Ref<engine::Button> m_Btn_Posion, m_Btn_Card, m_Btn_Remains, m_Btn_Back;
    engine::Ref<engine::Picture> m_PosionImg, m_CardImg;
    /// The second one of each is for the build that stores look at.
    std::vector<std::string> m_PosionSps, m_CardSps;

    void OnInit(const engine::Value& userData) override;

    void Btn_PosionEvent() { Open(EHandbookType::Potion); }
    void Btn_CardEvent() { Open(EHandbookType::Card); }
    void Btn_RemainsEvent() { Open(EHandbookType::Remains); }
    void Btn_BackEvent() { Close(); }

private:
    using UIFixBaseForm::Open;
    static void Open(EHandbookType type);
};

}  // namespace forms
