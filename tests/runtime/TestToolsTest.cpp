/*
 * Checks that a ratio wished for in the test tools is ignored by default: the list and the
 * caller's variable both hold 5, yet the call returns false and sets the variable to 1.
 */
#include "runtime/entry/TestToolsComponent.h"

#include <gtest/gtest.h>

#include "boot/launch/GameEntryMain.h"

TEST(TestToolsTest, WishesDontReachARunUnlessSomebodyOpensTheirGate) {
    engine::Application app({});
    auto& tools = boot::GameEntryMain::TestToolsComponent();
    tools.PlayerRatioTypeDataList = {{runtime::TestToolsRatioType::LuckyRatio, 5}};
    float ratio = 5;
    EXPECT_FALSE(tools.GetRatioTypeValueByType(runtime::TestToolsRatioType::LuckyRatio,
                                               runtime::TestToolsCampType::Player, ratio));
    EXPECT_EQ(ratio, 1);
    EXPECT_FALSE(tools.CheckArr(tools.PlayerPotionIds));
    tools.playerCardIdList = {0, 3};
    EXPECT_TRUE(tools.CheckList(tools.playerCardIdList));
}
