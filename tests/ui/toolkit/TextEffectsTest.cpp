/*
 * Checks what text parts write into their labels over time: a typewriter, a countdown and an
 * alignment that depends on the text's height. Make builds a text from a line of layout and
 * returns the part under test, and Speak sets the language, which changes both the typewriter's
 * text and its pace. The tests then step frames and compare the label. Two of them stop the game's
 * clock first, to prove that the parts run in real time.
 */
#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Ui.h"
#include "runtime/entry/GameEntry.h"
#include "support/AppTest.h"
#include "ui/toolkit/text/CountdownTimer.h"
#include "ui/toolkit/text/TextAutoAlignment.h"
#include "ui/toolkit/text/TypewriterEffect.h"

using namespace engine;
using runtime::GameEntry;
using testing::ElementsAre;
using namespace toolkit;

namespace {

class TextEffectsTest : public tests::AppTest {
protected:
    // The layout has to name T among its parts, as the result of Get is dereferenced unchecked.
    template <class T>
    T& Make(const std::string& xml) {
        return *Get<Layouts>().Read(xml, "text")->Make(&Get<Ui>().Root()).Get<T>();
    }
    void Speak(Language language) { GameEntry::Localization().Language = language; }
};

const std::string Typed = R"(<text name="Line" size="600,100" parts="TypewriterEffect" charsPerSecond="10"/>)";

}  // namespace

TEST_F(TextEffectsTest, TheTypewriterNeverShowsHalfATag) {
    Speak(Language::English);
    auto& typewriter = Make<TypewriterEffect>(Typed);
    const Label& label = *typewriter.Owner().Get<Label>();
    int ends = 0;
    typewriter.onFinished.Add([&] { ++ends; });
    const std::string line = "ab <color=#FF0000FF>红xy</color>，";
    typewriter.WordByWord(line);
    EXPECT_FALSE(typewriter.isComplete());
    std::vector<std::string> steps;
    for (int i = 0; i < 60; ++i) {
        app.Frame();
        // Keeps a text only when it differs from the last, so sixty frames shrink to the steps a
        // player sees.
        if (steps.empty() || steps.back() != label.Text()) steps.push_back(label.Text());
    }
    const std::string tag = "<color=#FF0000FF>";
    // Seven visible characters make seven steps. Tags take no step of their own, the closing one
    // is there from the first coloured letter on, and in English the wide comma turns into a plain
    // one.
    EXPECT_THAT(steps, ElementsAre("a", "ab", "ab ", "ab " + tag + "红</color>", "ab " + tag + "红x</color>",
                                   "ab " + tag + "红xy</color>", "ab " + tag + "红xy</color>,"));
    EXPECT_TRUE(typewriter.isComplete());
    EXPECT_EQ(ends, 1);

    // Ended at once, by a click or by the next line
    typewriter.QuickShow();
    EXPECT_EQ(ends, 1) << "nothing was left to show";
    typewriter.WordByWord("one");
    typewriter.WordByWord("two");
    // Starting "two" ends "one", which counts as finished. QuickShow then ends "two" as the third.
    EXPECT_EQ(ends, 2);
    typewriter.QuickShow();
    EXPECT_EQ(label.Text(), "two");
    Speak(Language::ChineseSimplified);
    typewriter.WordByWord("一 二");
    typewriter.QuickShow();
    // In Chinese a space becomes a fixed gap and the line is kept from breaking. This was the
    // fourth end; the empty text below is the fifth, so even that one reports.
    EXPECT_EQ(label.Text(), "<nobr>一<space=2>二</nobr>");
    typewriter.WordByWord("");
    app.Frame();
    EXPECT_EQ(ends, 5);
}

TEST_F(TextEffectsTest, ASpaceIsFollowedByARestInRealTime) {
    app.Clock().SetSpeed(0);
    // At ten characters a second a letter takes about 6 frames. In English " b" is done around
    // frame 7; in Chinese the space adds about a second, or 60 frames. Each is checked one frame
    // before and one after.
    for (const auto& [language, frames] : {std::pair{Language::English, 7}, {Language::ChineseSimplified, 66}}) {
        Speak(language);
        auto& typewriter = Make<TypewriterEffect>(Typed);
        typewriter.WordByWord(" b");
        Frames(frames - 1);
        EXPECT_FALSE(typewriter.isComplete()) << NameOf(language);
        Frames(2);
        EXPECT_TRUE(typewriter.isComplete()) << NameOf(language);
    }
}

TEST_F(TextEffectsTest, ACountdownShowsRealTime) {
    app.Clock().SetSpeed(0);
    auto& timer = Make<CountdownTimer>(
        R"(<text name="timerText" size="300,60" parts="CountdownTimer" initialMilliseconds="2500"/>)");
    const Label& label = *timer.timerText;
    Frames(32);
    // After 32 frames about 1970 of the 2500 milliseconds are left. Parts of a second are cut off,
    // not rounded, so it reads 1.
    EXPECT_EQ(label.Text(), "00:00:01");
    timer.StopCountdown();
    Frames(60);
    EXPECT_EQ(label.Text(), "00:00:01");
    timer.StartCoolDown(500);
    // 31 frames are about 517 milliseconds, just more than the 500 asked for.
    Frames(31);
    EXPECT_EQ(label.Text(), "00:00:00");
    EXPECT_FALSE(timer.isRunning());
    // 90061 seconds are 25 hours, 1 minute and 1 second: hours run on past 24.
    EXPECT_EQ(CountdownTimer::FormatTime(90'061'000), "25:01:01");
    EXPECT_EQ(CountdownTimer::FormatTime(59'999), "00:00:59");
}

TEST_F(TextEffectsTest, LongTextsBeginAtTheLeft) {
    auto& alignment = Make<TextAutoAlignment>(
        R"(<text name="Text" at="0,0,300,60" letters="30" fit="height" parts="TextAutoAlignment" m_Alignmenthight="70"/>)");
    auto& label = *alignment.Owner().Get<Label>();
    // One label takes both texts in turn, so the second has to undo the centring of the first.
    for (const auto& [text, align] :
         {std::pair{"short", AlignX::Centre}, {"a long text that needs three lines or even more", AlignX::Left}}) {
        label.SetText(text);
        Frames(3);
        EXPECT_EQ(label.Style().alignX, align) << text;
    }
}
