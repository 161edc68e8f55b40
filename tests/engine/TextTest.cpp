#include <gtest/gtest.h>

#include "engine/data/Text.h"
#include "engine/text/RichText.h"
#include "engine/text/TextLayout.h"

namespace {

using namespace engine;

std::vector<std::string> Lines(const TextLayout& layout) {
    std::vector<std::string> lines;
    for (const auto& line : layout.Lines()) {
        std::u32string text;
        for (int i = line.first; i < line.first + line.count; ++i) {
            const char32_t c = layout.Characters()[i].character;
            if (c != '\n') text += c;
        }
        lines.push_back(ToUtf8(text));
    }
    return lines;
}

TEST(RichTextTest, ReadsTagsAndLeavesTheRest) {
    struct Case {
        const char *text, *plain;
    };
    for (const auto& [text, plain] : {
             Case{"a<color=red>b</color>c", "abc"},
             {"<color=#ff402c>坏</color><#00FF00>好</color>", "坏好"},
             {"<b><u><size=30>x</size></u></b><nobr>y</nobr>", "xy"},
             {"1<space=2>2<sprite=7>3<br>4", "123\n4"},
             {"3 < 5 > 4, <unknown>, <color=nocolour>, <", "3 < 5 > 4, <unknown>, <color=nocolour>, <"},
             {"</color></b>end", "end"},
             {"bad\xff\xe4\xbd", "bad\xef\xbf\xbd\xef\xbf\xbd"},
         }) {
        EXPECT_EQ(PlainText(text), plain) << text;
    }
}

TEST(RichTextTest, StylesNestAndEnd) {
    const auto text =
        ParseRichText("<color=#FF000080><b>a<color=#0000FF>b</color>c</b></color>d<size=150%>e<size=-6>f", true, 20);
    ASSERT_EQ(text.size(), 6u);
    EXPECT_EQ(text[0].color->ToHex(), "FF000080");
    EXPECT_EQ(text[1].color->ToHex(), "0000FFFF");
    EXPECT_EQ(text[2].color->ToHex(), "FF000080");
    EXPECT_TRUE(text[2].bold);
    EXPECT_FALSE(text[3].color || text[3].bold);
    EXPECT_EQ(text[4].size, 30);
    EXPECT_EQ(text[5].size, 24);
    EXPECT_EQ(ParseRichText("<b>", false).size(), 3u);
}

TEST(TextLayoutTest, BreaksLinesWhereReadersExpectIt) {
    struct Case {
        const char* text;
        float width;  // in letters of size 20
        std::vector<std::string> lines;
    };
    for (const auto& [text, width, lines] : std::vector<Case>{
             {"one two\nthree", 100, {"one two", "three"}},
             {"Draw until you stand", 5.5f, {"Draw until ", "you stand"}},
             {"抽牌直到停牌", 3.2f, {"抽牌直", "到停牌"}},
             {"抽牌直，到", 3.2f, {"抽牌", "直，到"}},  // no line begins with a comma
             {"抽牌（直到", 3.2f, {"抽牌", "（直到"}},  // nor ends with an opening bracket
             {"牌<nobr>直到停</nobr>", 3.2f, {"牌", "直到停"}},
             {"抽牌abcd到", 3.2f, {"抽牌", "abcd", "到"}},
             {"end\n", 100, {"end", ""}},
             {"Well… 好…", 100, {"Well... 好…"}},  // dots stand on the line behind Latin letters
             {"", 100, {""}},
         }) {
        TextStyle style;
        style.size = 20;
        EXPECT_EQ(Lines(TextLayout(text, style, {width * 20, 0})), lines) << text;
    }
}

TEST(TextLayoutTest, FitsItsBox) {
    TextStyle style;
    style.size = 30;
    const std::string text = "A name that is much too long";
    const Vector2 whole = TextLayout::Measure(text, style);
    // Its own size is enough for it, whatever rounding does.
    EXPECT_EQ(TextLayout(text, style, whole).Lines().size(), 1u);

    style.wrap = false;
    style.fit = TextFit::Cut;
    const TextLayout cut(text, style, {whole.x / 2, 40});
    EXPECT_TRUE(cut.WasCut());
    EXPECT_LE(cut.Size().x, whole.x / 2);
    EXPECT_EQ(cut.Characters().back().character, U'…');

    style.fit = TextFit::Shrink;
    const TextLayout shrunk(text, style, {whole.x * 0.8f, 40});
    EXPECT_FALSE(shrunk.WasCut());
    EXPECT_LE(shrunk.Size().x, whole.x * 0.8f + 0.1f);
    EXPECT_NEAR(shrunk.FontSize(), 24, 0.6f);
    const TextLayout tiny(text, style, {whole.x * 0.3f, 40});
    EXPECT_EQ(tiny.FontSize(), style.minimumSize);
    EXPECT_TRUE(tiny.WasCut());

    style.wrap = true;
    style.fit = TextFit::Cut;
    const TextLayout lines(text + "\n" + text, style, {whole.x / 2, 80});
    EXPECT_EQ(lines.Lines().size(), 2u);
    EXPECT_EQ(lines.Characters().back().character, U'…');
}

TEST(TextLayoutTest, StandsWhereItsAlignmentSays) {
    TextStyle style;
    for (const auto& [x, y, place] : {std::tuple(AlignX::Left, AlignY::Top, Vector2{-200, 100}),
                                      {AlignX::Centre, AlignY::Middle, {0, 0}},
                                      {AlignX::Right, AlignY::Bottom, {200, -100}}}) {
        style.alignX = x;
        style.alignY = y;
        const Rect bounds = TextLayout("Stand 停", style, {400, 200}).Bounds();
        const Vector2 corner{place.x < 0   ? bounds.x
                             : place.x > 0 ? bounds.Max().x
                                           : bounds.Centre().x,
                             place.y < 0   ? bounds.y
                             : place.y > 0 ? bounds.Max().y
                                           : bounds.Centre().y};
        EXPECT_NEAR(corner.x, place.x, 0.01f);
        EXPECT_NEAR(corner.y, place.y, 0.01f);
    }
}

TEST(TextLayoutTest, FindsCharactersForAnInputField) {
    TextStyle style;
    const TextLayout layout("ab\n停c", style, {300, 100});
    for (int i = 0; i <= 5; ++i) {
        const Rect caret = layout.Caret(i);
        EXPECT_EQ(layout.CharacterAt(caret.Centre() + Vector2{1, 0}), i) << i;
    }
}

TEST(FontTest, BothFontsHaveBothLanguages) {
    for (const char* name : {"Title", "Text"}) {
        for (const char32_t character : std::u32string_view(U"Aé9?…“”停牌，。！毖")) {
            EXPECT_TRUE(Font::Named(name)->Has(character)) << name << " " << int(character);
        }
    }
    EXPECT_EQ(Font::Named("none"), Font::Named("Text")) << "a slip in a layout doesn't end the game";
}

}  // namespace
