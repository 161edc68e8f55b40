/*
 * Checks how two cards are merged into one, from the drawing of its values to its picture file and
 * the save. The fixture sets up a duel scene with a few cards of its own and an empty deck; tests
 * add cards, ask ComposeManager for a preview, and some then call ComposeCard, which swaps the two
 * cards for the merged one. The preview is shared state: a newer one replaces it and a save drops
 * it. Merged cards get ids counting down from -1 and a text name that links deck, buffs, figure
 * and picture.
 */
#include <gmock/gmock.h>

#include <set>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/MonsterTables.h"
#include "config/tables/RuleTables.h"
#include "engine/art/Puppet.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "game/Game.h"
#include "game/battle/stage/SaveDrovelUnitPic.h"
#include "game/buff/BuffManager.h"
#include "game/util/Lookups.h"
#include "game/util/LootRolls.h"
#include "runtime/assets/ResourceComponentExtension.h"
#include "runtime/constants/EventNames.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/DuelScene.h"
#include "support/Logged.h"

using namespace game;
using config::MutationType;
using engine::Files;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

namespace {

/// A run with a few cards of its own, between two battles.
class FusionTest : public testing::Test {
protected:
    FusionTest() {
        runtime::LocalDataSaveUtil::DeleteAllData();
        // The rows are picked for their distances: points 3 and 7, attack 0 and 4, ranks 1, 2 and
        // 4. Skill 9000 adds 2 attack and lasts three battles. The scene is made here rather than
        // as a plain member, so that the old saves are gone before it exists.
        duel.emplace(R"(
[TbMonster: MonsterId Attack Life HitCombo Rank RaceId Skill1]
9001:low    "Low | 低"    0  0  0  1  cinder   strike_a_light  ResourceName=imp
9002:high   "High | 高"   4  6  2  3  bramble  hot_air         ResourceName=snail
[TbCard: CardSet CardFace CardPoint CardRank CardMonster]
9001:low    5  3   3   1  low
9002:high   5  7   7   2  high
9003:best   5  7   7   4  high
[TbSkill: SkillTypeEnums NameId DescId Buffs]
9000:praise  PokerPassiveSkill  "Praise | 夸奖"  "+2 | +2"
    [{like=_card DurationType=Game DurationAmount=3 Attribute1=CreatureAttack AttributeAmount1=2
      Amount1RatioType=Const Amount1Ratio=1}]
)");
        data.InitPersistenceData(false);
        data.BattleRoleData->InitMainLineRole(1);
        Cards().InitPlayerPokerPile();
        // The starting deck is taken out, so that tests can compare the deck with exact lists of
        // ids.
        for (const std::string& name : data.PokerDeckData->PokerLocalizationIds()) {
            data.PokerDeckData->RemovePokerByLocalizationId(name);
        }
    }
    // Left to the member order, the scene would outlive problems and logged, which are declared
    // after it; the reset ends it while both still exist.
    ~FusionTest() override { duel.reset(); }

    // Relies on AddPoker putting the new card at the end of the deck. The name, not the id, is
    // what tells two copies of a card apart.
    std::string Add(int cardId) {
        data.PokerDeckData->AddPoker(cardId);
        return data.PokerDeckData->PokerLocalizationIds().back();
    }
    // Runs frames until the task is done, 100 at most. The result is null when the two names
    // cannot be merged.
    std::shared_ptr<const ComposePokerSerData> Preview(const std::string& a, const std::string& b) {
        const auto made = CustomGameEntry::Get<ComposeManager>().SpawnTempComposePoker(a, b);
        EXPECT_TRUE(app.FrameUntil([&] { return made.Done(); }, 100));
        return made.Result();
    }
    // ComposeCard takes no arguments and works on the latest preview, so nothing may ask for
    // another one in between. Returns an empty name if there was no preview.
    std::string Fuse(const std::string& a, const std::string& b) {
        const auto merged = Preview(a, b);
        if (!merged) return "";
        data.ComposePokerData->ComposeCard();
        app.Frame();
        return merged->LocalizationId;
    }
    std::shared_ptr<Poker> Card(const std::string& name) {
        return duel->Piles(CampType::Player).FindByLocalizationId(name);
    }
    // The pile is built again after loading because Card() looks there and not in the saved deck.
    void SaveAndLoad() {
        data.WriteCacheDataToLocalStorage();
        app.Frame();
        data.InitPersistenceData(false);
        Cards().InitPlayerPokerPile();
        app.Frame();
    }
    std::string PictureOf(const std::string& name) const {
        return engine::Program::PersistentFolder() + "/UnitPics/" + name + ".png";
    }
    // Hands the list over and leaves it empty, so that a check sees just what was logged since the
    // one before.
    std::vector<std::string> Problems() { return std::exchange(problems, {}); }

    engine::Application app{{}};
    std::optional<tests::DuelScene> duel;
    DataContainer& data = game::Run();
    std::vector<std::string> problems;
    tests::Logged logged{problems};
};

}  // namespace

TEST_F(FusionTest, WhatBelongsToBothIsChosenBetweenThem) {
    const std::string low = Add(9001), high = Add(9002), best = Add(9003);
    const auto& tables = Tables();
    std::set<int> points, ranks, races, attacks;
    // Values are drawn at random; sixty previews are there to bring up each value of the small
    // sets expected below.
    for (int i = 0; i < 60; ++i) {
        const auto merged = Preview(low, high);
        ASSERT_TRUE(merged);
        const auto& card = *merged->CardData;
        const auto& creature = *merged->MonsterSerData->MonsterData;
        // Ids are used up by previews too, not just by finished merges: these sixty take -1 to
        // -60.
        EXPECT_EQ(card.Id, -1 - i) << "no number comes twice";
        EXPECT_EQ(creature.Id, card.Id);
        EXPECT_EQ(card.CardMonster, std::to_string(card.Id));
        EXPECT_EQ(card.CardFace, std::to_string(card.CardPoint));
        EXPECT_EQ(creature.ResourceName, merged->LocalizationId);
        EXPECT_EQ(merged->ComposePokerId, fmt::format("9001_9002_{}", card.Id));
        EXPECT_THAT(merged->MonsterSerData->SpritePathDataList, SizeIs(engine::Puppet::SourceCount));
        EXPECT_EQ(data.ComposePokerData->ComposePoker()->CardId(), card.Id);
        points.insert(card.CardPoint);
        ranks.insert(card.CardRank);
        races.insert(creature.RaceId);
        attacks.insert(creature.Attack);
    }
    // Both ends count: points 3 and 7 give 3 to 7.
    EXPECT_THAT(points, ElementsAre(3, 4, 5, 6, 7));
    // Ranks 1 and 2 give 2 or 3, so the result is above the lesser card even at its lowest.
    EXPECT_THAT(ranks, ElementsAre(2, 3));
    EXPECT_THAT(races, SizeIs(2));
    // The parents' attacks are 0 and 4; a draw of 0 does not occur in the result.
    EXPECT_THAT(attacks, ElementsAre(1, 2, 3, 4)) << "1 at least";
    EXPECT_EQ(Preview(best, Add(9003))->CardData->CardRank, 4) << "4 at most";
    // A preview adds a row to the card table, and the next preview has to take it out again, or
    // the table would hold 61 of them here.
    EXPECT_EQ(std::ranges::count_if(tables.TbCard->DataList(), [](const auto* card) { return card->IsCompose; }), 1)
        << "of all previews, the last";
    // Previews alone leave the deck as it was.
    EXPECT_THAT(data.PokerDeckData->PokerIds(), ElementsAre(9001, 9002, 9003, 9003));

    // Each ability once, mutations too, and empty places last.
    std::vector<int> own{1001, 1004}, good{1, 2}, bad;
    std::set<int> drawn;
    // A draw takes the ability out of the list it came from, so own ends up empty. Forty draws are
    // far more than the four entries offered, which is why 0, the empty place, must turn up as
    // well.
    for (int i = 0; i < 40; ++i) drawn.insert(ComposePokerData::GetNewMonsterSkillId(own, good, bad).first);
    EXPECT_THAT(own, IsEmpty());
    EXPECT_THAT(drawn, Contains(1001));
    EXPECT_THAT(drawn, Contains(1004));
    EXPECT_THAT(drawn, Contains(0));
    EXPECT_THAT(Problems(), IsEmpty());

    const std::string ace = Add(tables.TbCard->GetCardIdByCountByCardSet("1").front());
    // One card with itself, empty names, and names that no card in the deck has: each pair is
    // refused with a single problem.
    for (const auto& [a, b] :
         std::vector<std::pair<std::string, std::string>>{{low, low}, {low, ""}, {"", ""}, {low, "7_-1"}, {low, "_"}}) {
        EXPECT_FALSE(Preview(a, b));
        EXPECT_THAT(Problems(), SizeIs(1)) << a << ", " << b;
    }
    // A refused pair also leaves no earlier preview behind: the good one made from best above
    // can't be carried out any more.
    data.ComposePokerData->ComposeCard();
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("willRemoveList count less 2")));
}

/// The words on the form: points anywhere in between, more pins than the lesser card, their abilities as long as
/// there are pins.
TEST_F(FusionTest, WhatIsSaidBeforePinningHolds) {
    engine::Random& chance = engine::RandomOf(engine::RandomStream::General);
    std::vector<std::string> deck;
    for (int i = 0; i < 1000; ++i) {
        // A finished merge costs the deck one card, two out and one in, so it is filled up again
        // now and then.
        if (deck.size() < 20) {
            for (const auto* card : Util::GetAllItemCardDataConfigs()) {
                if (card->CardFace != "A") deck.push_back(Add(card->Id));
            }
        }
        // These are the first two steps of a shuffle. Place 1 swaps with itself or a later one, so
        // the two cards drawn are different entries of the deck.
        for (std::size_t place : {0U, 1U}) {
            const int other = chance.Range(static_cast<int>(place), static_cast<int>(deck.size()));
            std::swap(deck[place], deck[static_cast<std::size_t>(other)]);
        }
        const auto &a = *Card(deck[0])->CardDataConfig(), &b = *Card(deck[1])->CardDataConfig();
        // The parents' abilities are collected before the merge, to be compared with those of the
        // new creature.
        std::vector<int> theirs = Util::GetMonsterByCardDataConfig(&a)->GetSkillIds();
        std::ranges::copy(Util::GetMonsterByCardDataConfig(&b)->GetSkillIds(), std::back_inserter(theirs));

        const auto merged = Preview(deck[0], deck[1]);
        ASSERT_TRUE(merged);
        const auto& card = *merged->CardData;
        SCOPED_TRACE(merged->ComposePokerId);
        EXPECT_THAT(card.CardPoint, testing::AllOf(testing::Ge(std::min(a.CardPoint, b.CardPoint)),
                                                   testing::Le(std::max(a.CardPoint, b.CardPoint))));
        // Ranks 1 and 3 must give at least 2; two cards of rank 4 stay at 4.
        EXPECT_GE(card.CardRank, std::min(4, std::min(a.CardRank, b.CardRank) + 1));
        EXPECT_LE(card.CardRank, 4);
        int abilities = 0;
        for (const auto& [skill, kind] : Tables().TbMonster->Get(card.Id).GetSkillIdAndMutationTypes()) {
            if (skill == 0) continue;
            ++abilities;
            // An ability either comes from a parent or is marked as a mutation.
            EXPECT_TRUE(kind != MutationType::None || std::ranges::count(theirs, skill) > 0);
        }
        // With rank 3 and two abilities between the parents, two are enough; with five between
        // them, three are needed.
        EXPECT_GE(abilities, std::min<int>(card.CardRank, static_cast<int>(theirs.size())));
        // One round in four is carried out, which makes 250 merges; the others check the preview
        // alone.
        if (i % 4 > 0) continue;
        // Merged cards are pinned, too.
        data.ComposePokerData->ComposeCard();
        app.Frame();
        // The local list follows the real deck: the first card is dropped, then the second, now in
        // front, becomes the merged one. Stale names would make the next Card() call fail.
        deck.erase(deck.begin());
        deck.front() = merged->LocalizationId;
    }
    EXPECT_THAT(Problems(), IsEmpty());
}

TEST_F(FusionTest, NumbersPicturesAndBuffsStayTogether) {
    const std::string low = Add(9001), high = Add(9002), other = Add(9001);
    // Takes off the attack that comes from the card's points, which is drawn at random, so that
    // the buffs' share can be compared with fixed numbers.
    const auto attack = [&](const std::string& name) {
        return Card(name)->PokerAttack() - Card(name)->PokerPoint2Attack();
    };
    duel->Await(data.GameBuffData->AddGameBuffOutBattle(Card(low).get(), 9000));
    duel->Await(data.GameBuffData->AddGameBuffOutBattle(Card(high).get(), 9000));
    EXPECT_EQ(attack(low), 2);

    const std::string merged = Fuse(low, high);
    // The cards used are gone, and the merged one stands at the end.
    EXPECT_THAT(data.PokerDeckData->PokerLocalizationIds(), ElementsAre(other, merged));
    EXPECT_EQ(attack(merged), 4) << "both cards' buffs";
    Files::Write(PictureOf(merged), "");  // a full disk leaves such a file
    // The empty file can't be read as a picture, so it is painted anew and written back, at the
    // cost of one logged problem.
    EXPECT_EQ(SaveDrovelUnitPic::PictureOf(merged)->Width(), SaveDrovelUnitPic::outputTextureSize);
    EXPECT_THAT(Problems(), SizeIs(1));
    EXPECT_GT(Files::Size(PictureOf(merged)), 0);
    // The preview was used up by Fuse, so a second call reports a problem and leaves the deck
    // alone.
    data.ComposePokerData->ComposeCard();
    EXPECT_THAT(data.PokerDeckData->PokerIds(), SizeIs(2)) << "only once";
    EXPECT_THAT(Problems(), SizeIs(1));

    data.PokerDeckData->CopyPoker(*Card(merged));
    app.Frame();
    const std::string copy = data.PokerDeckData->PokerLocalizationIds().back();
    EXPECT_NE(copy, merged);
    EXPECT_EQ(attack(copy), 4);
    const int points = Card(merged)->CardPoint();
    // Copied by value, because the original card is merged away before the comparison.
    const auto looks = *data.ComposePokerData->GetSpritePathDataList(merged);

    SaveAndLoad();
    EXPECT_THAT(Problems(), IsEmpty());
    for (const std::string& name : {merged, copy}) {
        EXPECT_EQ(Card(name)->CardPoint(), points);
        // The copy has a name of its own but shows the picture of the card it was made from, so
        // both depend on one file.
        EXPECT_EQ(Card(name)->MonsterIconName(), merged);
        EXPECT_EQ(attack(name), 4);
    }

    // The first one goes into another card; its copy keeps figure and picture.
    const std::string second = Fuse(merged, other);
    // Numbering goes on after a load: -1 was taken before the save, so the next merge gets -2.
    EXPECT_EQ(data.PokerDeckData->GetPokerIdByLocalizationId(second), -2);
    SaveAndLoad();
    // The card's own entry is gone, yet its parts list and picture stay, since the copy still uses
    // them.
    EXPECT_EQ(data.ComposePokerData->GetComposePoker(merged), nullptr);
    ASSERT_TRUE(data.ComposePokerData->GetSpritePathDataList(merged));
    EXPECT_EQ(engine::ToJson(*data.ComposePokerData->GetSpritePathDataList(merged)), engine::ToJson(looks));
    EXPECT_TRUE(Files::Exists(PictureOf(merged)));
    EXPECT_EQ(attack(copy), 4);
    EXPECT_EQ(attack(second), 4);

    // Merged cards can be merged. What was kept of the copy goes once that is saved, and not before.
    const std::string third = Fuse(copy, second);
    // The copy brings 4 and the second card 4: buffs add up over repeated merges.
    EXPECT_EQ(attack(third), 8);
    // Until the save, the file on disk still belongs to a stored run that has the copy in it.
    EXPECT_TRUE(Files::Exists(PictureOf(merged)));
    SaveAndLoad();
    EXPECT_FALSE(Files::Exists(PictureOf(merged)));
    EXPECT_THAT(data.PokerDeckData->PokerIds(), ElementsAre(-3));
    EXPECT_THAT(data.ComposePokerData->ComposePokerSerDataList, SizeIs(1));
    EXPECT_EQ(attack(third), 8);

    // Three battles later
    for (int i = 0; i < 3; ++i) duel->Send(AZorvEventName::EVENT_ON_GAME_OVER);
    SaveAndLoad();
    EXPECT_EQ(attack(third), 0);
    EXPECT_THAT(data.GameBuffData->GameBuffLocalizationDatas, IsEmpty());
    EXPECT_THAT(Problems(), IsEmpty());
}

TEST_F(FusionTest, ACreatureHasSomethingOfBoth) {
    // Parts are marked by where they come from, and rigless stays empty, as a creature without
    // parts would be.
    ComposeManager::Parts first(engine::Puppet::SourceCount), second = first, rigless;
    for (auto& part : first) part._texturePath = "first";
    for (auto& part : second) part._texturePath = "second";
    std::set<std::string> mixes;
    for (int i = 0; i < 400; ++i) {
        std::string mix, telling;
        // The first letter of each path turns a mix into a word such as "fsfsf", which shows at a
        // glance who gave what.
        for (const SpritePathData& part : ComposeManager::Mix(first, second)) mix += part._texturePath[0];
        mixes.insert(mix);
        telling = mix.substr(0, 3);
        EXPECT_THAT(telling, testing::AllOf(HasSubstr("f"), HasSubstr("s"))) << "head, hat and body of one alone";
    }
    // Three telling parts allow 8 combinations, less the 2 from one creature alone, which leaves
    // 6. The remaining parts come in 4 combinations, so 24 mixes are possible, and 400 draws
    // should show them all.
    EXPECT_THAT(mixes, SizeIs(6 * 4)) << "all others come";
    // If the second creature has no parts, the first gives everything; if the first has none, the
    // result is empty whatever the second has.
    EXPECT_EQ(ComposeManager::Mix(first, rigless).size(), first.size());
    EXPECT_THAT(ComposeManager::Mix(rigless, second), IsEmpty());
}

/// All pairs of cards that can be found; each creature is painted once as a card shows it.
TEST_F(FusionTest, AllPairsCanBeFused) {
    std::vector<const config::CardData_Config*> cards;
    for (const auto* card : Util::GetAllItemCardDataConfigs()) {
        if (card->CardFace != "A" && card->CardRank < 4) cards.push_back(card);
    }
    std::vector<std::string> names;
    for (const auto* card : cards) names.push_back(Add(card->Id));
    // Guards against a filter that finds too few cards, with which the loops below would pass
    // without testing much; 36 cards make 630 pairs.
    ASSERT_GE(names.size(), 36U);
    for (std::size_t a = 0; a < names.size(); ++a) {
        for (std::size_t b = a + 1; b < names.size(); ++b) {
            const auto merged = Preview(names[a], names[b]);
            ASSERT_TRUE(merged) << names[a] << " " << names[b];
            const auto& creature = *merged->MonsterSerData;
            EXPECT_THAT(creature.SpritePathDataList, SizeIs(engine::Puppet::SourceCount));
            // Painting is done for neighbours in the list only, one picture per first card, while
            // the preview is checked for each pair.
            if (b != a + 1) continue;
            const engine::Image picture = SaveDrovelUnitPic::SpawnPng(creature.SpritePathDataList);
            // Looks at the fourth channel, the opacity, of a single pixel where the figure is
            // expected; 0 there would mean an empty picture.
            EXPECT_GT(picture.At(picture.width * 4 / 9, picture.height * 3 / 5)[3], 0) << "nobody is there";
        }
    }
    EXPECT_THAT(Problems(), IsEmpty());
}

TEST_F(FusionTest, PicturesLieUnderTheNamesOfTheirCreatures) {
    const std::string low = Add(9001), high = Add(9002);
    const auto merged = Preview(low, high);
    const auto& parts = merged->MonsterSerData->SpritePathDataList;
    SaveDrovelUnitPic::GenerateUnitAndSavePng(parts, merged->LocalizationId);
    const auto bytes = Files::Read(PictureOf(merged->LocalizationId));
    const auto size = engine::Image::Measure(bytes);
    EXPECT_EQ(size.width, SaveDrovelUnitPic::outputTextureSize);
    EXPECT_EQ(size.height, size.width);
    // Even an empty parts list writes a picture, so a change in the bytes shows that the old file
    // was replaced.
    SaveDrovelUnitPic::GenerateUnitAndSavePng({}, merged->LocalizationId);
    EXPECT_NE(Files::Read(PictureOf(merged->LocalizationId)), bytes) << "the second picture takes its place";
    // The name becomes part of a file path, so an empty one, those with slashes and a plain word
    // are refused: one problem and no file for each.
    for (const char* name : {"", "../-1_-2", "-1/-2", "card"}) {
        SaveDrovelUnitPic::GenerateUnitAndSavePng(parts, name);
        EXPECT_THAT(Problems(), SizeIs(1)) << name;
        EXPECT_FALSE(Files::Exists(PictureOf(name)));
    }
}

TEST_F(FusionTest, ASaveThrowsThePreviewAway) {
    const std::string low = Add(9001), high = Add(9002);
    // The id is copied out, because the save below removes the row it belongs to.
    const int id = Preview(low, high)->CardData->Id;
    EXPECT_TRUE(Tables().TbCard->GetOrDefault(id));
    data.WriteCacheDataToLocalStorage();
    EXPECT_FALSE(Tables().TbCard->GetOrDefault(id));
    // With the preview gone there is nothing to carry out: a problem is logged, and both cards
    // stay in the deck.
    data.ComposePokerData->ComposeCard();
    EXPECT_THAT(Problems(), SizeIs(1));
    EXPECT_THAT(data.PokerDeckData->PokerIds(), ElementsAre(9001, 9002));

    // Another one before the first is ready
    const auto first = data.ComposePokerData->SpawnTempComposePoker(low, high);
    // The second request overtakes the first, which must end without a result; otherwise a late
    // answer could replace the preview the player sees.
    const auto second = Preview(high, low);
    EXPECT_FALSE(first.Result());
    EXPECT_EQ(data.ComposePokerData->WillComposePokerSerData(), second);
}
