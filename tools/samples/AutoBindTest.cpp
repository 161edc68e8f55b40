/*
 * Fetches five bound controls at the start and lets a button count its clicks in a label and
 * toggle a picture. Binding comes first, as the click handler is added to a bound control.
 */
#include "tools/samples/AutoBindTest.h"

#include "boot/forms/ComponentAutoBindTool.h"
#include "engine/text/LocalizationComponent.h"
#include "runtime/entry/GameEntry.h"

namespace tools {

static const engine::Part<AutoBindTest> Known("AutoBindTest", [](auto& part) {
    part.Controls({"Btn_Test2", "Drop_Test4", "Img_Test1", "Img_Test4", "Txt_Test3"});
});

void AutoBindTest::Started() {
    GetBindComponents();
    m_Btn_Test2->Clicked.Add(engine::On<&AutoBindTest::OnBtnClick>(this));
}

void AutoBindTest::GetBindComponents() {
    // The numbers match the order of names in `Controls` above, from `Btn_Test2` at 0 to
    // `Txt_Test3` at 4.
    const auto& tool = *Owner().Get<boot::ComponentAutoBindTool>();
    m_Btn_Test2 = tool.GetBindComponent<engine::Button>(0);
    m_Drop_Test4 = tool.GetBindComponent<engine::Dropdown>(1);
    m_Img_Test1 = tool.GetBindComponent<engine::Picture>(2);
    m_Img_Test4 = tool.GetBindComponent<engine::Picture>(3);
    m_Txt_Test3 = tool.GetBindComponent<engine::Label>(4);
}

void AutoBindTest::OnBtnClick() {
    // Counts up before formatting, so the first click passes "1".
    m_Txt_Test3->SetText(runtime::GameEntry::Localization().GetFormatStr("95462", {std::to_string(++count)}));
    engine::Object& image = m_Img_Test1->Owner();
    image.SetActive(!image.IsActive());
}

}  // namespace tools
