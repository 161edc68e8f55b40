/*
 * Drives the feedback form through its buttons and text box, first with nobody logged in and then
 * with an account, and reads back what was saved under "7_KefuData". Who is logged in is decided
 * by LocalDataSaveUtil::CurrentAccount, a replaceable function that outlives the test, so it is
 * swapped at the start and put back at the end. An empty or anonymous submission has to leave the
 * form open, while an accepted one closes it and lengthens the stored history.
 */
#include <gmock/gmock.h>

#include "engine/ui/Remote.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/LoadedGame.h"
#include "ui/forms/menu/UIServiceForm.h"

using engine::Remote;
using forms::HistoryDatas;
using runtime::EUIFormId;
using runtime::LocalDataSaveUtil;
using runtime::UIExtension;

TEST(FeedbackTest, KeepsWhenThePlayerWroteOnceHeIsKnown) {
    engine::Application app{{}};
    tests::LoadGame();
    // Installs a function that returns a default Account and keeps the former one, to be restored
    // at the end.
    const auto account = std::exchange(LocalDataSaveUtil::CurrentAccount, [] { return LocalDataSaveUtil::Account(); });
    const auto frames = [&](int count) {
        while (count--) app.Frame();
    };
    const auto open = [&] {
        UIExtension::OpenUI(EUIFormId::UIServiceForm);
        frames(30);
    };
    const auto isOpen = [] { return UIExtension::HasUIForm(EUIFormId::UIServiceForm); };
    const auto submit = [&] {
        Remote::Press("UIServiceForm/Btn_Submit");
        frames(40);
    };
    const auto written = [] { return LocalDataSaveUtil::GetData<HistoryDatas>("7_KefuData"); };

    open();
    submit();
    EXPECT_TRUE(isOpen()) << "nothing is written yet";
    Remote::Press("UIServiceForm/Btn_Bug");
    frames(5);
    EXPECT_TRUE(Remote::Find("UIServiceForm/Btn_Bug/Chosen"));
    EXPECT_FALSE(Remote::Find("UIServiceForm/Btn_Type/Chosen"));
    const engine::Task<> typed = Remote::Type("UIServiceForm/Input_Desc", "My hat is gone.");
    app.FrameUntil([&] { return typed.Done(); }, 100);
    submit();
    EXPECT_TRUE(isOpen()) << "nobody is logged in";
    EXPECT_EQ(Remote::Read("UIServiceForm/Input_Desc"), "My hat is gone.");

    // The 7 matches the prefix of "7_KefuData", the key that written() reads.
    LocalDataSaveUtil::CurrentAccount = [] { return LocalDataSaveUtil::Account{true, 7}; };
    for (int time = 1; time <= 2; ++time) {
        submit();
        EXPECT_FALSE(isOpen());
        ASSERT_TRUE(written());
        // One entry after the first pass, two after the second: a submission adds to the history
        // and does not replace it.
        EXPECT_EQ(written()->historyDatas.size(), static_cast<std::size_t>(time));
        open();
        EXPECT_TRUE(Remote::Find("UIServiceForm/Btn_Type/Chosen")) << "it begins anew";
        // The first pass sends the text typed earlier; this one is for the second.
        UIExtension::GetUI<forms::UIServiceForm>(EUIFormId::UIServiceForm)->m_Input_Desc->SetText("Found it.");
    }
    Remote::Press("UIServiceForm/Btn_History");
    frames(30);
    EXPECT_EQ(Remote::Read("HistoryItemList/ServiceHistoryItem#2/TxtContent"), written()->historyDatas[1]);
    EXPECT_FALSE(Remote::Find("UIServiceForm/NothingSent"));

    LocalDataSaveUtil::CurrentAccount = account;
    LocalDataSaveUtil::Delete("7_KefuData");
}
