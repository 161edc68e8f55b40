/*
 * Builds controls from layout XML inside a running application and checks them through the objects
 * they are made of or through what they draw. Make puts a form under the root of the Ui and runs a
 * frame; Drawn then collects the draw data of the current state without needing a display.
 */
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Ui.h"

using namespace engine;

namespace {

/// Controls as layouts make them.
class ControlsTest : public testing::Test {
protected:
    Object& Make(const std::string& xml) {
        // The frame runs before the form is returned, so the caller finds it laid out. The caller
        // also destroys it if a later Make in the same test must draw alone.
        Object& form = Get<Layouts>().Read("<form>" + xml + "</form>", "test.xml")->Make(&Get<Ui>().Root());
        app.Frame();
        return form;
    }
    // The one list is cleared and filled anew at each call, so finish with a result before calling
    // again.
    const DrawData& Drawn() {
        list.Clear();
        list.SetView(Get<Ui>().TheCamera().View());
        Get<Ui>().OnScreen().Draw(list);
        return list.Finish();
    }

    Application app{{}};
    DrawList list;
};

}  // namespace

TEST_F(ControlsTest, ABarredButtonIsPaleAndHidesWhatLiesBehindIt) {
    const auto showsLock = [this] {
        return std::ranges::any_of(Drawn().batches, [](const auto& b) { return b.texture->Name() == "icon.lock"; });
    };
    Object& form = Make(R"(<button name="A" size="300,80" text="Draw" icon="icon.deck"/>)");
    auto& button = *form.Find("A")->Get<Button>();
    EXPECT_FALSE(showsLock());
    button.interactable = false;
    EXPECT_TRUE(showsLock());
    for (const auto& batch : Drawn().batches) {
        const std::string& name = batch.texture->Name();
        EXPECT_EQ(batch.effect, name == "icon.lock" ? Effect::Plain : Effect::Flash) << name;
    }
    // The top byte of the tint stays at 255 for the barred button: it turns pale by its effect,
    // since a lower opacity would let things behind it show through.
    for (const auto& corner : Drawn().corners) EXPECT_EQ(corner.tint >> 24, 255);
    form.Destroy();

    Make(R"(<button size="300,80" text="Draw" barred="true" lock="false"/>)");
    EXPECT_FALSE(showsLock());
}

TEST_F(ControlsTest, ABoardWithADashedLineHasAFaceIfItWantsOne) {
    const auto solidity = [this](const char* xml) {
        Object& form = Make(xml);
        const Image sheet = Drawn().batches.back().texture->Read();
        form.Destroy();
        // Read gave an image of its own, so its middle can be looked at after the form is gone. An
        // alpha of 0 there means a bare outline, 255 a filled face.
        return int(sheet.At(sheet.width / 2, sheet.height / 2)[3]);
    };
    EXPECT_EQ(solidity(R"(<image size="90,70" board="empty"/>)"), 0);
    EXPECT_EQ(solidity(R"(<image size="90,70" board="empty" face="1E443F"/>)"), 255);
}

TEST_F(ControlsTest, AHintLooksLikeTheTextThatTakesItsPlace) {
    Object& form = Make(R"(<input name="A" size="300,80" hint="Your name" text-letters="44" text-align="center"/>)");
    const TextStyle &hint = form.Find("A/Window/Hint")->Get<Label>()->Style(),
                    &text = form.Find("A/Window/Text")->Get<Label>()->Style();
    EXPECT_EQ(hint.size, 44);
    EXPECT_EQ(hint.alignX, text.alignX);
}

TEST_F(ControlsTest, AScrollbarIsThereWhileSomethingIsOutOfSight) {
    Object& form = Make(R"(<scroll name="List" at="0,0,300,400" layout="column" scrollbar="Bar"><box size="300,390"/>
                           </scroll><scrollbar name="Bar" at="310,0,24,400"/>)");
    const auto isThere = [&] {
        // A change of the content may take more than one frame to reach the bar, so its state is
        // read after three.
        for (int i = 0; i < 3; ++i) app.Frame();
        return form.Find("Bar")->IsActive();
    };
    // The box of 390 fits into the height of 400; with 100 more the content is at least 490 high
    // and the bar has to appear.
    EXPECT_FALSE(isThere());
    Object& more = Object::Create("More", form.Find("List/Content"));
    RectTransform::On(more).SetSizeDelta({300, 100});
    EXPECT_TRUE(isThere());
    more.Destroy();
    EXPECT_FALSE(isThere());
}
