// What tips tell: no text of the pack may show how it is written.
#include <gmock/gmock.h>

#include <regex>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "config/tables/TextTables.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/text/RichText.h"
#include "game/Game.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/buff/BuffBase.h"
#include "game/util/HoverTips.h"
#include "game/util/tips/BuffDescUtil.h"
#include "game/util/tips/InteractableTipHandle.h"
#include "support/DuelScene.h"
#include "support/LoadedGame.h"
#include "support/Reader.h"

using namespace game;
using namespace game::InteractableTipHandle;
using config::SkillTriggerType;
using engine::Language;
using testing::ElementsAre;
using testing::IsEmpty;
using toolkit::EHoverLevel;
using toolkit::HoverTipEntries;
using Util::HoverType;

namespace {

// The framework makes a new fixture for each test, so the tests share no application. As a member
// it is there before a test body builds its scene, and it outlasts that scene.
class TipTextsTest : public testing::Test {
protected:
    engine::Application app{{}};
};

/// Why that can't be read in a tip; empty when it can.
std::string FaultOf(const std::string& text) {
    // The whole text has to match, so "+3" and "12" are faults while "+3 attack" is none. An empty
    // text has no digit, doesn't match, and goes on to MisprintIn. The pattern is static because
    // it is costly to build and thousands of texts pass through here.
    static const std::regex Bare(R"([+-]?[0-9]+)");
    const bool isBare = std::regex_match(engine::PlainText(text), Bare);
    return isBare ? "only a number: " + text : tests::MisprintIn(text);
}

/// A tip in a line a block, without its tags: "Imp: …", explanations with a "?" before them.
std::vector<std::string> Plain(const HoverTipEntries& entries) {
    std::vector<std::string> lines;
    for (const auto& entry : entries) {
        // Whatever isn't Primary gets the question mark, so the expected lists below show the
        // level of an entry as well as its words.
        std::string line = entry.Level == EHoverLevel::Primary ? "" : "? ";
        line += engine::PlainText(entry.Title) + ": " + engine::PlainText(entry.Content);
        // An entry with a card is told by the id of that card alone; the line built from its title
        // and content is dropped.
        lines.push_back(entry.CardId == 0 ? line : "card " + std::to_string(entry.CardId));
    }
    return lines;
}

}  // namespace

// Faults are gathered with the name of their row instead of failing at the first one, so that a
// single run lists what has to be mended in both languages.
TEST_F(TipTextsTest, AllOfThePackCanBeRead) {
    const tests::DuelScene scene;
    std::vector<std::string> faults;
    int texts = 0;
    // Each entry has its title, content and card description looked through. The flag isSeen says
    // whether the player is bound to meet this tip, and so whether it may be silent.
    const auto check = [&](const std::string& what, const HoverTipEntries& entries, bool isSeen) {
        bool tells = false;
        for (const auto& entry : entries) {
            for (const std::string& text : {entry.Title, entry.Content, entry.ExtraCardDes}) {
                if (const std::string fault = FaultOf(text); !fault.empty()) faults.push_back(what + ": " + fault);
                ++texts;
            }
            // A title alone tells nothing. Content, a card description or a second entry does: a
            // bare name with an explanation below it passes.
            tells |= !entry.Content.empty() || !entry.ExtraCardDes.empty() || entries.size() > 1;
        }
        if (isSeen && !tells) faults.push_back(what + " has nothing to tell");
    };
    // Takes the ids from the rows and asks for the tips by id, as the game does by HoverEntries.
    // The last argument decides row by row whether silence is a fault.
    const auto checkAll = [&](const char* kind, const auto& table, HoverType type, auto isSeen) {
        for (const auto* row : table.DataList()) {
            check(kind + std::to_string(row->Id), Util::HoverEntries(row->Id, type), isSeen(*row));
        }
    };
    const auto always = [](const auto&) { return true; };
    for (const Language language : {Language::English, Language::ChineseSimplified}) {
        tests::Speak(language);
        checkAll("card ", *Tables().TbCard, HoverType::Card, always);
        checkAll("sleeve ", *Tables().TbCard, HoverType::PalmingCard, always);
        checkAll("relic ", *Tables().TbRemains, HoverType::Remains, always);
        checkAll("potion ", *Tables().TBPotion, HoverType::Potion, always);
        // Other skills may have nothing to tell, but what they do say is still searched for
        // misprints.
        checkAll("skill ", *Tables().TbSkill, HoverType::SKill, [](const config::Skill_Config& row) {
            return row.SkillTypeEnums == config::SkillType::RoleActiveSkill ||
                   row.SkillTypeEnums == config::SkillType::BossActiveSkill;
        });
        // The same goes for a buff without an icon: it may be silent, not misspelt.
        checkAll("buff ", *Tables().TbBuff, HoverType::Buff,
                 [](const config::BuffData_Config& row) { return row.IsShowIcon == 1; });
        // Piles have no rows. The number handed over as the id is the side here, 1 or 2.
        for (const HoverType pile : {HoverType::DarwPile, HoverType::DiscardPile, HoverType::RemovePile}) {
            for (const int side : {1, 2}) check("pile", Util::HoverEntries(side, pile), true);
        }
        for (const auto* word : Tables().TbKeyWord->DataList()) {
            if (word->NameId == 0 || word->DescribeId == 0) continue;  // part of other texts
            Explanations explained;
            // The word is handed over as if a text had held it in double braces. Reading
            // explained[0] afterwards counts on that call having added an explanation, which is
            // why words without a name or a description are skipped first.
            AddKeyWordSecondary({{word->Name, EBraceType::Double}}, explained);
            check("word " + word->Name, {{explained[0].BuffName, explained[0].BuffDes}}, true);
        }
    }
    EXPECT_THAT(faults, IsEmpty());
    // Without this, tables that came up empty would pass, as no text means no fault.
    EXPECT_GT(texts, 1000);
}

// Each place is written as its kind, its index if it has one, "!" for double braces, then
// "@start+length" with the braces counted in. In "{{buff}}{{buff2}}" the first place is 8 long at
// 0 and the second 9 long at 8.
TEST_F(TipTextsTest, BracesAreRead) {
    const auto read = [](const std::string& text) {
        std::string kinds;
        for (const ExtractorEnumData& place : ExtractorEnum(text)) {
            const std::string name = engine::NameOf(place.TipType);
            // Indices count from 0 while texts count from 1, so {buff1} reads as BuffNum0. A
            // negative index means that the text gave no number.
            kinds += (kinds.empty() ? "" : " ") + name + (place.BuffIndex < 0 ? "" : std::to_string(place.BuffIndex));
            kinds += place.BraceType == EBraceType::Double ? "!" : "";
            kinds += "@" + std::to_string(place.StartIndex) + "+" + std::to_string(place.StrLength);
        }
        return kinds;
    };
    // What the cases pin down: blanks inside braces are allowed, the innermost opening brace
    // counts, and a bare {3} means the third buff. {buff0}, {Buff1}, a word in single braces and
    // an unclosed brace are passed over. Of three opening braces before "effects" the last one
    // opens a single place, at 2.
    for (const auto& [text, kinds] : {std::pair{"{trigger}: {buff1}", "Trigger@0+9 BuffNum0@11+7"},
                                      {"a { Buff } b", "Buff@2+8"},
                                      {"{{buff}}{{buff2}}", "Buff!@0+8 BuffNum1!@8+9"},
                                      {"a{b{buff}", "Buff@3+6"},
                                      {"{3} {buff0} {Buff1} {holyShield} } {buff", "BuffNum2@0+3"},
                                      {"{{{effects}}", "Effects@2+9"}}) {
        EXPECT_EQ(read(text), kinds) << text;
    }
    // Doubled braces come out as one, {0} takes the first argument, and {1} stays as written
    // because there is no second.
    EXPECT_EQ(InteractableTipHandle::Fill("{{a}} {0}, {1}", "7"), "{a} 7, {1}");
}

// Double braces put in a name and add an explanation below; single braces put in the description
// itself. The rows are made for this: mirror lists itself among its buffs, and the skill names
// lists glue twice.
TEST_F(TipTextsTest, BuffsAndWordsStandInTexts) {
    const tests::DuelScene scene(R"(
[TbBuff]
9001:glue   NameId="Glue | 胶" DescId="sticks{duration} | 粘{duration}" DurationAmount=2 DurationType=Cycle
9002:mirror NameId="Mirror | 镜" DescId="{buff1} and {{buff1}} | {buff1}{{buff1}}" Buffs=[mirror]
9003:strong NameId="Strong | 壮" DescId="{attribute} | {attribute}"
            Attribute1=CreatureAttack AttributeAmount1=3 Attribute2=CreatureHP AttributeAmount2=0 Attribute3=Enhance AttributeAmount3="1,Fuel,*,2"
[TbSkill]
9001:names  NameId="Names | 名" DescId="{{buff}} | {{buff}}" Buffs=[glue strong glue]
9002:says   NameId="Says | 说" DescId="{buff1}; {buff3}; {buff9} | {buff1}" Buffs=[glue mirror strong]
9003:wrong  NameId="Wrong | 错" DescId="{card} {buff1} | {card}" Buffs=[glue]
9004:word   NameId="Word | 词" DescId="{{holyShield}}: {holyShield} | {{holyShield}}"
[TbRemains]
9001:badge  NameId="Badge | 章" DescId="Like a {{holyShield}}. | {{holyShield}}"
)");
    tests::Speak(Language::English);
    const auto tip = [](int id) { return Plain(Util::HoverEntries(id, HoverType::SKill)); };
    const std::string glue = "? Glue: sticks, for 2 cycles";
    // Both mentions of glue carry the count of two, and both get an explanation. The duration
    // comes from the row: 2 and Cycle make ", for 2 cycles".
    EXPECT_THAT(tip(9001), ElementsAre("Names: Glue×2, Strong, Glue×2", glue, "? Strong: +3 attack, X/X", glue));
    // Descriptions go in without explanations below. {buff3} is the third of the list, strong, and
    // {buff9} lies past its end and leaves nothing, hence the blank after the last semicolon.
    EXPECT_THAT(tip(9002), ElementsAre("Says: sticks, for 2 cycles; +3 attack, X/X; "));
    // A place that can't be filled leaves the text as it was written: {buff1} stays too, although
    // glue is listed.
    EXPECT_THAT(tip(9003), ElementsAre("Wrong: {card} {buff1}")) << "an ability has no card";
    EXPECT_THAT(tip(9004),
                ElementsAre("Word: shield: The next wound doesn't count.", "? Shield: The next wound doesn't count."));
    // A relic differs from a skill in its shape: the first entry holds just the name, and the
    // description follows in an entry without a title.
    EXPECT_THAT(Plain(Util::HoverEntries(9001, HoverType::Remains)),
                ElementsAre("Badge: ", ": Like a shield.", "? Shield: The next wound doesn't count."));
    // The {buff1} of mirror is mirror itself. It is left empty, since putting its description into
    // itself would have no end; its name in double braces does no harm and stays.
    EXPECT_EQ(engine::PlainText(BuffDesc(9002).BuffDes), " and Mirror") << "a buff isn't part of itself";
}

TEST_F(TipTextsTest, WhatIsInPlayTellsWhatItHasGained) {
    tests::DuelScene scene;
    tests::Speak(Language::English);
    game::Run().RemainsData->AddRemains(11);  // Drumstick: the front soldier hits harder
    scene.Begin();
    const Pokers hand = scene.Deal(CampType::Player, {1009});
    // Asks for the tip anew at each call, so that what has changed on the card or its soldier
    // since the last one shows.
    const auto soldierTip = [&] { return Plain(Util::HoverEntries(0, HoverType::Creature, hand[0]->Soldier())); };
    EXPECT_THAT(soldierTip(), ElementsAre("Double Bang: ", "? Hits: Blows in each exchange.", "Hits 2: ",
                                          "One Night Only: Fight starts: its only show. Then it's gone for this "
                                          "duel."));
    // A card that lies face down hides its soldier: name and text turn to question marks. It has
    // to be turned again, or the checks below would meet the same marks.
    hand[0]->IsBack = true;
    EXPECT_EQ(soldierTip().front(), "??: ????");
    hand[0]->IsBack = false;

    // Raised twice to see the gains of one relic gathered in one line: two times +3 attack is told
    // as (×2) and +6, not as two entries.
    scene.Raise(SkillTriggerType::OnBattleStart);
    scene.Raise(SkillTriggerType::OnBattleStart);
    EXPECT_THAT(soldierTip(), testing::Contains("Drumstick(×2): +6 attack"));
    // The ratios of the hero are lines of one entry, so the list has one element with line breaks
    // in it.
    EXPECT_THAT(Plain(Util::HoverEntries(0, HoverType::Character, &scene.Hero())),
                ElementsAre("Marlow: Effects of luck: 100%\nThorns: 100%\nHelp within a troupe: 100%\n"
                            "Effects of dying: 100%\nSoldiers' healing: 100%"));
}

/// Whatever has acted on a card or a soldier stands in its tip, with what came of it.
TEST_F(TipTextsTest, WhatBuffsHaveChangedIsToldInWords) {
    // A buff that does nothing when executed. Its accumulated amounts are filled by hand below, so
    // the wording can be tested for each row without playing out its effect.
    struct Acted : BuffBase {
        using BuffBase::BuffBase;
        engine::Task<> Execute(engine::Value) override { return engine::Ended(); }
    };
    const tests::DuelScene scene;
    std::vector<std::string> faults;
    for (const Language language : {Language::English, Language::ChineseSimplified}) {
        tests::Speak(language);
        for (const auto* row : Tables().TbBuff->DataList()) {
            const auto buff = std::make_shared<Acted>(*row, nullptr, nullptr, nullptr);
            for (const auto& change : row->GetFixedAttributesAndMultis()) {
                // An amount other than zero for each attribute the row names, so that there is a
                // number to tell.
                buff->AccumulatedFixedAttributes.Add(change.Attributes, 3);
            }
            for (const auto& change : row->GetFloatAttributesAndMultis()) {
                buff->AccumulatedFloatAttributes.Add(change.Attributes, 3);
            }
            const std::string text = BuffDescUtil::GetBuffAttrDesc({buff});
            // An X stands where a number wasn't known. Any capital X in the text counts as one, so
            // the English words for these changes must do without that letter.
            const bool isUnknown = engine::PlainText(text).find('X') != std::string::npos;
            if (const std::string fault = isUnknown ? "no number in: " + text : FaultOf(text); !fault.empty()) {
                faults.push_back(std::to_string(row->Id) + ": " + fault);
            }
        }
    }
    EXPECT_THAT(faults, IsEmpty());
}
