#include <gmock/gmock.h>

#include "boot/launch/GameEntryMain.h"
#include "boot/launch/Launch.h"
#include "boot/updates/TableConfigComponent.h"
#include "engine/ui/Remote.h"

using engine::Remote;
using testing::HasSubstr;

TEST(PreloadTest, ATableThatCantBeReadEndsTheGameWithAWord) {
    engine::Application app({});
    boot::Launch::Begin();
    const auto table = [] { return boot::GameEntryMain::TableConfig().FindConfigInfoByName("zorv_tbcard.bytes"); };
    ASSERT_TRUE(app.FrameUntil([&] { return table() != nullptr; }, 100));
    table()->HashCode = "1";
    const std::string dialog = "UIInitRootForm/Trans_UIDialogForm";
    ASSERT_TRUE(app.FrameUntil([&] { return Remote::Find(dialog); }, 100));
    EXPECT_THAT(Remote::Read(dialog + "/TxtM_Content"), HasSubstr("zorv_tbcard.1.bytes"));
    for (int i = 0; i < 60; ++i) app.Frame();
    Remote::Press(dialog + "/Btn_Sure");
    EXPECT_TRUE(app.FrameUntil([&] { return app.HasQuit(); }, 10));
}
