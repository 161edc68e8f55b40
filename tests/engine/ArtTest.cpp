#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/art/Artwork.h"
#include "engine/art/Composer.h"
#include "engine/art/FigureAssets.h"
#include "engine/art/Puppet.h"
#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipRunner.h"
#include "engine/ui/Layouts.h"

using namespace engine;

namespace {

std::string ErrorOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const Error& why) {
        return why.what();
    }
    return "no error";
}

TEST(DrawingFile, NamesFileAndLineOfEachMistake) {
    const std::pair<const char*, const char*> cases[] = {
        {"skin! M0 0Z", "a.txt:1: A shape needs a line \"part NAME\""},
        {"part\n", "a.txt:1: The line has 1 words"},
        {"part x\n\n# note\nskin! L0 0", "a.txt:4: A path begins with M or O"},
        {"part x\nskin! M0 0 l5 5", "a.txt:2: \"l\" is no command"},
        {"part x\nskin! M0 0 C1 1 2 2 3", "a.txt:2: A number is missing"},
        {"part x\nskin! M0 0 A5 5 0 2 0 9 9", "a.txt:2: The two switches of an arc"},
        {"part x\nskin! O 0 0 5 0", "a.txt:2: An ellipse needs two radii"},
        {"part x\n~0 ink M0 0 L1 1", "a.txt:2: A line needs a width"},
        {"part x\n~wide ink M0 0 L1 1", "a.txt:2: \"wide\" is no number"},
        {"part x\nskin M0 0 L1 1Z\n.skin2 M0 0 L1 1Z", "a.txt:3: A shade needs a shape"},
        {"part x\neye 5", "a.txt:2: An eye is written"},
        {"part x\nSKIN M0 0Z", "a.txt:2: \"SKIN\" is no name of a colour"},
        {"colours x skin=red", "a.txt:1: \"red\" is no colour"},
        {"colours x skin", "a.txt:1: \"skin\" does not name a colour"},
    };
    for (const auto& [text, expected] : cases) {
        const std::string error = ErrorOf([text = text] { DrawingFile::Read("a.txt", text); });
        EXPECT_TRUE(error.starts_with(expected)) << text << "\n  gives " << error;
    }
}

TEST(DrawingFile, MeasuresWhatItsShapesCover) {
    const auto extent = [](std::string_view path) { return Path::Parse(path).extent; };
    EXPECT_EQ(extent("M-3 4 L10 -2Z"), (Rect{-3, -2, 13, 6}));
    EXPECT_EQ(extent("O 5 5 2 3"), (Rect{3, 2, 4, 6}));
    // A curve stays inside its handles, an arc bulges beyond its ends.
    EXPECT_NEAR(extent("M0 0 C0 -40 40 -40 40 0").y, -30, 0.1);
    EXPECT_NEAR(extent("M-10 0 A10 10 0 0 1 10 0").y, -10, 0.1);
    EXPECT_NEAR(extent("M-10 0 A10 10 0 0 0 10 0").height, 10, 0.1);
}

class ArtContent : public testing::Test {
protected:
    static const ArtLibrary& Art() { return engine::Get<Artwork>().Library(); }
    Application m_Application{{}};
};

TEST_F(ArtContent, EveryFigureHasItsPartsAndColours) {
    std::map<std::string, std::string> faces;
    for (const std::string& name : Art().Cast().Names()) {
        const PuppetLook& look = Art().Look(name);
        for (const WornPart& part : look.parts) {
            if (part.drawing.empty()) continue;
            const Drawing* drawing = Art().Find(part.drawing);
            ASSERT_TRUE(drawing) << name << " wears " << part.drawing;
            SvgPainter painter;
            EXPECT_EQ(ErrorOf([&] { painter.Paint(*drawing, *part.colours); }), "no error")
                << name << ", " << part.drawing;
        }
    }
    // People of one event may borrow a face; those who fight may not.
    for (const std::string& name : Art().Cast().Names()) {
        if (name == "Unit001") break;
        const PuppetLook& look = Art().Look(name);
        const auto [other, isNew] =
            faces.emplace(look[PartKind::Head].drawing + " " + look[PartKind::Hair].drawing, name);
        EXPECT_TRUE(isNew) << name << " has head and hair of " << other->second;
    }
    EXPECT_GE(faces.size(), 60u);
}

TEST_F(ArtContent, DrawingsStayInTheirCells) {
    // Left, top, right, bottom of what a part of that kind may cover without its outline.
    const std::map<std::string, std::array<float, 4>> cells{
        {"icon", {-47, -48, 47, 47}},   {"emblem", {-46, -46, 46, 46}},  {"rank", {-46, -46, 46, 46}},
        {"key", {-46, -46, 46, 46}},    {"mouse", {-46, -46, 46, 46}},   {"pad", {-46, -46, 46, 46}},
        {"head", {-80, -90, 124, 40}},  {"hair", {-104, -172, 112, 36}}, {"body", {-76, -56, 68, 34}},
        {"arm", {-24, -14, 24, 46}},    {"leg", {-14, -8, 24, 30}},      {"back", {-108, -136, 20, 74}},
        {"weapon", {-76, -134, 98, 66}}};
    for (const auto& [name, drawing] : Art().Drawings()) {
        const auto cell = cells.find(name.substr(0, name.find('.')));
        if (cell == cells.end()) continue;
        Rect all;
        for (const auto& line : drawing.lines) all = Union(all, line.path.extent.Inset(-line.width / 2));
        const auto [left, top, right, bottom] = cell->second;
        EXPECT_TRUE(all.x >= left && all.y >= top && all.Max().x <= right && all.Max().y <= bottom)
            << name << " covers " << all.x << ", " << all.y << " to " << all.Max().x << ", " << all.Max().y;
    }
}

TEST_F(ArtContent, EveryPictureThatIsAskedForExists) {
    Artwork& artwork = engine::Get<Artwork>();
    std::vector<std::string> keys{"coin",         "icon.coin@32",      "Assets/x/Icon/Unit/imp.png",
                                  "rabbits-foot", "front.tide+hollow", "glass.21",
                                  "glass.spill",  "portrait.marlow",   "card.imp",
                                  "soup-queue",   "logo.app",          "hills.near",
                                  "frame.side"};
    for (const auto& [name, alias] : Art().Aliases()) keys.push_back(name);
    for (const auto& [name, drawing] : Art().Drawings()) keys.push_back(name);
    for (const auto& scene : Art().Scenes()) keys.push_back("scene." + scene.name);
    for (const std::string& key : keys) {
        std::shared_ptr<Sprite> sprite;
        EXPECT_EQ(ErrorOf([&] { sprite = artwork.Picture(key); }), "no error") << key;
        ASSERT_TRUE(sprite) << key;
        EXPECT_EQ(sprite, artwork.Picture(key)) << "made twice: " << key;
    }
    EXPECT_FALSE(artwork.Picture("no-such-thing"));
    EXPECT_FALSE(artwork.Picture("unit.nobody"));
}

TEST_F(ArtContent, FusedFiguresKeepTheColoursOfBothParents) {
    const PuppetLook &shark = Art().Look("finjack"), &stoker = Art().Look("stoker");
    const PuppetLook fused = Fuse(shark, stoker, {PartKind::Hair, PartKind::Body});
    EXPECT_EQ(fused[PartKind::Head].colours, shark[PartKind::Head].colours);
    EXPECT_EQ(fused[PartKind::Hair].colours, stoker[PartKind::Hair].colours);
    EXPECT_EQ(fused[PartKind::Arm].drawing, stoker[PartKind::Arm].drawing) << "arms follow the body";
    EXPECT_EQ(fused[PartKind::Leg].drawing, stoker[PartKind::Leg].drawing);
    EXPECT_EQ(fused.race + fused.secondRace, "tidecinder");

    // The same by saved sources, the way fused cards come back from a file.
    Puppet& first = *Puppet::Create("finjack").Get<Puppet>();
    auto sources = first.Sources();
    const auto others = Puppet::Create("stoker").Get<Puppet>()->Sources();
    ASSERT_EQ(sources.size(), others.size());
    sources[1] = others[1];
    sources[2] = others[2];
    sources[3] = {"", "", Color::Hex(0xFF0000)};
    Puppet& dressed = *Puppet::Create("Unit001").Get<Puppet>();
    dressed.Dress(sources);
    EXPECT_EQ(dressed.Part(Slot::Head)->Worn().drawing, "head.shark");
    EXPECT_EQ(dressed.Part(Slot::Hair)->Worn().colours, stoker[PartKind::Hair].colours);
    EXPECT_EQ(dressed.Part(Slot::FrontArm)->Worn().drawing, "arm.plate");
    EXPECT_EQ(dressed.Part(Slot::Weapon)->color, Color::Hex(0xFF0000)) << "an entry without a texture only tints";
    EXPECT_EQ(dressed.Sources()[1].texture, others[1].texture);
}

TEST_F(ArtContent, PartsOfEqualColoursAreOnePicture) {
    Artwork& artwork = engine::Get<Artwork>();
    const auto arm = [&](const char* who, Artwork::Face face) {
        return artwork.Part(Art().Look(who)[PartKind::Arm], face, 1);
    };
    EXPECT_EQ(arm("finjack", Artwork::Face::Plain), arm("kegbeak", Artwork::Face::Plain));
    EXPECT_NE(arm("finjack", Artwork::Face::Plain), arm("imp", Artwork::Face::Plain));
    EXPECT_EQ(arm("finjack", Artwork::Face::Rim), arm("imp", Artwork::Face::Rim)) << "rims are white";
    EXPECT_EQ(arm("finjack", Artwork::Face::Plain)->texture, arm("imp", Artwork::Face::Plain)->texture)
        << "one texture for all";

    // The pivot is the shoulder: half the arm's width from the left, near the top.
    const Sprite& sprite = *arm("imp", Artwork::Face::Plain);
    EXPECT_NEAR(sprite.pivot.x, 0.5, 0.1);
    EXPECT_GT(sprite.pivot.y, 0.6);
}

TEST_F(ArtContent, FiguresHaveTheClipsThatTheFightPlays) {
    const Motions& motions = Art().Motions();
    for (const auto name : {"0_idle", "1_Run", "2_Attack_Normal", "2_Attack_Bow", "2_Attack_Magic", "3_Debuff_Stun",
                            "4_Death", "5_Skill_Bow", "5_Skill_Normal", "5_Skill_Magic"}) {
        const MotionClip* clip = motions.FindClip(name);
        ASSERT_TRUE(clip) << name;
        EXPECT_LE(clip->length, 0.8f) << name;
        // No joint jumps between two frames but where a blow falls.
        Pose last = Motions::At(*clip, 0);
        for (float time = 0; time < std::max(clip->length, clip->period) * 1.5f; time += 1 / 120.0f) {
            const Pose now = Motions::At(*clip, time);
            EXPECT_LT(std::abs(now.body - last.body), 12) << name << " at " << time;
            last = now;
        }
    }
    // Each drawn card waits for that long.
    EXPECT_LE(motions.FindClip("0_idle")->length, 0.3f);
    EXPECT_EQ(motions.At("4_Death", 1).pile, 1);
    EXPECT_GT(motions.At("hit", 0.08f).hurt, 0.5f);

    const std::string start = "idle 0 0 0 0 0 0 0 0 0 0 1\n";
    const std::pair<const char*, const char*> mistakes[] = {
        {"0 idle", "c:1: A key needs a line"},
        {"clip a 0", "c:1: The length of a clip is above 0"},
        {"clip a 1\n0 fly", "c:2: There is no pose \"fly\""},
        {"clip a 1\n0 idle\n0 idle", "c:3: The first key stands at 0"},
        {"clip a 1\n0 idle slowly", "c:2: \"slowly\" is no way"},
    };
    for (const auto& [text, expected] : mistakes) {
        Motions own;
        own.ReadPoses("p", start);
        const std::string error = ErrorOf([&, text = text] { own.ReadClips("c", text); });
        EXPECT_TRUE(error.starts_with(expected)) << error;
    }
}

TEST_F(ArtContent, PuppetsHaveTheObjectsThatOthersLookFor) {
    Object& object = Puppet::Create("somebody-unknown");
    Puppet& puppet = *object.Get<Puppet>();
    EXPECT_EQ(puppet.Look().name, "Unit030") << "a missing figure is a shadow";
    EXPECT_TRUE(object.Find("UnitRoot/Shadow"));
    Object* head = object.Find("UnitRoot/Root/BodySet/P_Body/HeadSet/P_Head");
    ASSERT_TRUE(head);
    EXPECT_EQ(head->Children().size(), 3u);
    EXPECT_EQ(puppet.Parts().size(), std::size_t(SlotCount));

    // A part that somebody moved stays there until the puppet rests.
    DrawList list;
    puppet.Draw(list);
    Object& weapon = puppet.Part(Slot::Weapon)->Owner();
    const Vector3 held = weapon.Position();
    weapon.SetPosition({500, 500});
    puppet.Draw(list);
    EXPECT_EQ(weapon.Position(), (Vector3{500, 500}));
    puppet.Rest();
    puppet.Draw(list);
    EXPECT_NEAR((weapon.Position() - held).Length(), 0, 5);
}

TEST_F(ArtContent, AFigureThatBecomesSomebodyElseLooksLikeANewOne) {
    const auto play = [](Object& figure, const char* clip, const char* effect) {
        figure.Get<Animator>()->SetTrigger(clip);
        figure.Find("UnitRoot/Effect")->Get<Animator>()->SetTrigger(effect);
    };
    const auto look = [](Object& figure) {
        DrawList list;
        figure.Get<Puppet>()->Draw(list);
        std::vector<float> seen;
        for (const DrawData::Corner& corner : list.Finish().corners) {
            seen.insert(seen.end(), {corner.place.x, corner.place.y, corner.uv.x, corner.uv.y, corner.amount,
                                     static_cast<float>(corner.tint), static_cast<float>(corner.accent)});
        }
        return seen;
    };
    Object &used = Puppet::Create("soot_cat"), &fresh = Puppet::Create("imp");
    Puppet& puppet = *used.Get<Puppet>();
    play(used, "2_Attack_Bow", "hologram");
    used.Get<Animator>()->SetSpeed(2);
    used.Get<Animator>()->SetBool("3_Debuff_Stun", true);
    used.Get<FeedbackPlayer>()->Play();
    for (int i = 0; i < 5; ++i) m_Application.Frame();
    Get<ClipRunner>().Show();
    puppet.rim = puppet.color = puppet.Part(Slot::Head)->color = {1, 0, 0, 0.5f};
    puppet.Part(Slot::Hair)->Show(Get<ResourceComponent>().BuiltIn<Sprite>("hair/party"));
    look(used);
    puppet.Part(Slot::Weapon)->Owner().SetPosition({500, 500});
    ASSERT_NE(look(used), look(fresh));

    fresh.Destroy();
    Object& other = Puppet::Create("imp");
    puppet.Become(other.Get<Puppet>()->Look());
    for (Object* each : {&used, &other}) play(*each, "5_Skill_Normal", "hit");
    for (int i = 0; i < 4; ++i) {
        m_Application.Frame();
        Get<ClipRunner>().Show();
        EXPECT_EQ(look(used), look(other)) << i;
    }
    for (int i = 0; i < 60; ++i) m_Application.Frame();
    EXPECT_EQ(used.Get<Animator>()->Current().name, "0_idle");
}

TEST_F(ArtContent, FiguresLoadByTheirPaths) {
    AddFigureAssets("Assets/Units/");
    auto figure = engine::Get<ResourceComponent>().Need<Template>("Assets/Units/soot_cat.prefab");
    Object& first = figure->Make(nullptr);
    Object& second = figure->Make(nullptr);
    ASSERT_TRUE(first.Get<Puppet>());
    EXPECT_NE(&first, &second);
    EXPECT_EQ(first.Name(), "soot_cat");
    EXPECT_EQ(second.Get<Puppet>()->Part(Slot::Hair)->Worn().drawing, "hair.catears");
    EXPECT_FALSE(engine::Get<ResourceComponent>().Exists("Assets/Units/nobody.prefab"));

    // A single part, put on from elsewhere, is worn like the others.
    const auto hat = engine::Get<ResourceComponent>().BuiltIn<Sprite>("hair/party");
    ASSERT_TRUE(hat);
    first.Get<Puppet>()->Part(Slot::Hair)->Show(hat);
    EXPECT_EQ(first.Get<Puppet>()->Part(Slot::Hair)->Worn().drawing, "hair.party");
    EXPECT_EQ(first.Get<Puppet>()->Part(Slot::Hair)->Shown(), hat);

    // A hit on the effects doesn't stop the figure's own movement.
    first.Get<Animator>()->SetBool("1_Run", true);
    first.Find("UnitRoot/Effect")->Get<Animator>()->SetTrigger("hit");
    for (int i = 0; i < 4; ++i) m_Application.Frame();
    EXPECT_EQ(first.Get<Animator>()->Current().name, "1_Run");
    Get<ClipRunner>().Show();
    EXPECT_GT(first.Get<Puppet>()->cover.hit, 0.5f);
    for (int i = 0; i < 30; ++i) m_Application.Frame();
    Get<ClipRunner>().Show();
    EXPECT_EQ(first.Get<Puppet>()->cover.hit, 0);
}

}  // namespace
