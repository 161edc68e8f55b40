/*
 * Checks that a queue of forms is opened one after another ahead of time and closed again. Run
 * takes over the queue and works on it over the following frames; Count falls to 0 as forms are
 * dealt with, and IsPreloadDone tells when the end is reached.
 */
#include "game/flow/UiPreloaderUtil.h"

#include <gmock/gmock.h>

#include "boot/forms/UIExtension.h"
#include "engine/core/Application.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "support/AppTest.h"

using game::UiPreloaderUtil;
using runtime::EUIFormId;
using runtime::UIExtension;

namespace {

class UiPreloaderTest : public tests::AppTest {
protected:
    UiPreloaderTest() { runtime::GameEntry::ResetUIFormHelper(); }
    void Run(std::initializer_list<EUIFormId> forms) {
        auto queue = std::make_unique<UiPreloaderUtil::Queue>();
        for (const EUIFormId form : forms) {
            queue->push({form, runtime::FormData(std::make_shared<boot::DialogParams>())});
        }
        preloader.Run(std::move(queue));
    }
    bool Ends() {
        // Gives up after 100 frames, so a form that never finishes fails the test instead of
        // hanging it.
        return app.FrameUntil([this] { return preloader.IsPreloadDone; }, 100);
    }

    UiPreloaderUtil preloader;
};

}  // namespace

TEST_F(UiPreloaderTest, FormsAreOpenedInTurnAndClosedAgain) {
    UIExtension::OpenUI(EUIFormId::UIClickForm);
    for (int i = 0; i < 3; ++i) app.Frame();
    // One that is open, one that opens, one without a layout, one that opens, and again one without.
    Run({EUIFormId::UIClickForm, EUIFormId::UIDialogForm, EUIFormId::UIShopForm, EUIFormId::DialogForm,
         EUIFormId::UIShopForm});
    EXPECT_EQ(preloader.Max, 5);
    // The form that was open already is dealt with inside Run, which leaves four of the five.
    EXPECT_EQ(preloader.Count, 4);
    EXPECT_FALSE(preloader.IsPreloadDone);
    EXPECT_TRUE(Ends());
    EXPECT_EQ(preloader.Count, 0);
    // What was open before stays open; the preloader closes what it opened itself.
    EXPECT_TRUE(UIExtension::HasUIForm(EUIFormId::UIClickForm));
    EXPECT_FALSE(UIExtension::HasUIForm(EUIFormId::UIDialogForm));
}

TEST_F(UiPreloaderTest, NothingToLoadIsDoneAtOnce) {
    Run({});
    EXPECT_TRUE(preloader.IsPreloadDone);
    EXPECT_THAT(errors, testing::IsEmpty());
    // A missing queue is reported as an error but still counts as done, so nobody waits for it
    // forever.
    preloader.Run(nullptr);
    EXPECT_TRUE(preloader.IsPreloadDone);
    EXPECT_THAT(errors.back(), testing::HasSubstr("uiFormIdList is null !!"));
}
