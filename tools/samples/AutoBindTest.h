#pragma once

#include "engine/ui/Dropdown.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

namespace tools {

/// Finds its controls by their index in the list that the layout makes (see `ComponentAutoBindTool`), and counts
/// clicks.
class AutoBindTest : public engine::Component {
public:
    engine::Ref<engine::Button> m_Btn_Test2;
    engine::Ref<engine::Dropdown> m_Drop_Test4;
    engine::Ref<engine::Picture> m_Img_Test1, m_Img_Test4;
    engine::Ref<engine::Label> m_Txt_Test3;
    int count = 0;

    void Started() override;

private:
    void GetBindComponents();
    void OnBtnClick();
};

}  // namespace tools
