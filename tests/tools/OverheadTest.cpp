// Bars and texts that stay over things of the world.
#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Picture.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/scene/CameraComponent.h"
#include "support/AppTest.h"
#include "support/LoadedGame.h"
#include "tools/overhead/HealthBar.h"
#include "tools/overhead/RemoteField.h"
#include "tools/overhead/ShootText.h"

using namespace engine;
using namespace tools;
using runtime::GameEntry;
using testing::Contains;
using testing::HasSubstr;

namespace {

class OverheadTest : public tests::AppTest {
protected:
    OverheadTest() { tests::LoadGame(); }

    // The health is handed over twice, so the bar starts with nothing missing. The frames give it
    // time to be set up before a test looks at it.
    HealthBar& NewBar(Vector3 place = {}, float health = 100) {
        Object& thing = Object::Create("thing");
        thing.SetPosition(place);
        auto& bar = thing.Add<HealthBar>();
        bar.yOffset = 1;
        bar.OnInitialized(runtime::AssetUtility::UI::GetUIPrefabAsset("HealthbarPrefab"), health, {150, 30}, health);
        Frames(3);
        return bar;
    }
    static float Opacity(const HealthBar& bar) { return bar.Bar()->Owner().Get<CanvasGroup>()->opacity; }
    static float Shown(const HealthBar& bar) { return bar.Bar()->Owner().GetInChildren<Slider>()->Value(); }
};

// Makes its fields known by name through a static member, so no instance has to do it. As that
// member belongs to the class, it can also name the private m_Locks.
class Chest : public Component {
public:
    float gold = 3;

private:
    int m_Locks = 2;
    static inline const RemoteFields::Of<Chest> Known{RemoteFields::Of<Chest>::Entry<float>{"gold", &Chest::gold},
                                                      RemoteFields::Of<Chest>::Entry<int>{"m_Locks", &Chest::m_Locks}};
};

}  // namespace

TEST_F(OverheadTest, FieldsAreReachedByName) {
    auto& chest = Object::Create("chest").Add<Chest>();
    // Apart from "m_Locks" these fail in three ways: a field of another type, a name that isn't
    // known, and no object at all. All read as 0, and writing to the unknown one does nothing.
    const RemoteIntHealth locks{&chest, "m_Locks"}, gold{&chest, "gold"}, missing{&chest, "lid"},
        nobody{nullptr, "lid"};
    EXPECT_EQ(locks.Value(), 2);
    locks.SetValue(5);
    EXPECT_EQ(locks.Value(), 5);
    EXPECT_EQ(gold.Value(), 0) << "it is no whole number";
    missing.SetValue(1);
    EXPECT_EQ(missing.Value() + nobody.Value(), 0);
    EXPECT_EQ((RemoteFloatHealth{&chest, "gold"}.Value()), 3);
}

TEST_F(OverheadTest, ABarShowsWhatChangesAndFades) {
    HealthBar& bar = NewBar();
    EXPECT_EQ(Opacity(bar), 0) << "nobody is hurt";
    // Counted from this hit: after 6 frames the bar is fully visible but still gliding, after 16
    // it has arrived at 80 of 100, after 56 it is still there, and after 86 it has faded.
    bar.SetCurrentHealth(80);
    Frames(6);
    EXPECT_EQ(Opacity(bar), 1);
    EXPECT_GT(Shown(bar), 0.85f) << "it glides";
    Frames(10);
    EXPECT_NEAR(Shown(bar), 0.8f, 0.001f);
    Frames(40);
    EXPECT_EQ(Opacity(bar), 1);
    Frames(30);
    EXPECT_EQ(Opacity(bar), 0);

    bar.SetCurrentHealth(150);
    Frames(1);
    EXPECT_EQ(bar.GetDefaultHealth(), 150) << "more than the maximum raises it";
    // Hiding leaves the bar in place while there is health. At zero it is shown once more and then
    // removed for good.
    bar.HideHealthbar();
    Frames(80);
    EXPECT_TRUE(bar.Bar()) << "he lives";
    // Health below zero is held at 0.
    bar.SetCurrentHealth(-5);
    Frames(10);
    EXPECT_EQ(bar.GetCurrentHealth(), 0);
    EXPECT_EQ(Opacity(bar), 1);
    Frames(80);
    EXPECT_FALSE(bar.Bar());
}

TEST_F(OverheadTest, BarsGoWithTheirThings) {
    // The nearer a thing is to the camera, the higher the index of its bar among its siblings.
    HealthBar &near = NewBar({0, 0, -2}), &far = NewBar({0, 0, 6}), &middle = NewBar();
    Frames(2);
    const auto place = [](const HealthBar& bar) { return bar.Bar()->Owner().SiblingIndex(); };
    EXPECT_GT(place(near), place(middle));
    EXPECT_GT(place(middle), place(far));

    far.SetCurrentHealth(10);
    Frames(3);
    // The bar must be visible at this point, or its vanishing below would prove nothing.
    ASSERT_EQ(Opacity(far), 1);
    far.DrawOFFDistance = true;
    // The limit is the depth of a point at z = 3, which lies between the middle bar at 0 and the
    // far one at 6.
    far.drawDistance = GameEntry::Camera().MainCamera()->ToScreen({0, 0, 3}).z;
    Frames(12);
    EXPECT_EQ(Opacity(far), 0);
    // Zero of zero has no quotient, so the bar shows itself as full.
    EXPECT_EQ(Shown(NewBar({}, 0)), 1) << "nothing of nothing";
    // The bar's object outlives its thing and is merely switched off, so it can still be asked
    // through this reference.
    const Ref<Object> shown(&middle.Bar()->Owner());
    middle.Owner().Destroy();
    Frames(1);
    EXPECT_FALSE(shown->IsActive());
}

TEST_F(OverheadTest, TextsWaitRiseAndFade) {
    std::vector<std::string> log;
    const auto listening = Log::Listen([&](auto, const std::string& text) { log.push_back(text); });
    Object& thing = Object::Create("thing");
    thing.Add<Canvas>().inWorld = true;
    RectTransform::On(thing).SetSize({1, 2});
    thing.Add<TouchArea>();
    auto& emitter = thing.Add<ShootText>();
    emitter.verticalMoveSpeed = 0.5f;
    Frames(5);
    ASSERT_TRUE(emitter.CanInstanceShootText());
    emitter.CreatShootText("+7", thing);
    Frames(15);
    ASSERT_EQ(emitter.Shown().size(), 1u);
    const ShootTextItem& item = *emitter.Shown().front();
    const Camera& eye = *GameEntry::Camera().CurUseCamera();
    // The thing is 2 high and stands around the origin, so this is its height on the screen, from
    // y = -1 to y = 1.
    const float height = eye.ToScreen({0, 1}).y - eye.ToScreen({0, -1}).y;
    // The width follows the height of the thing: at 200 pixels it would be 180 * 200 / 100 * 0.6 =
    // 216.
    EXPECT_NEAR(item.Owner().Children().front()->Get<RectTransform>()->Width(), 180 * height / 100 * 0.6f, 0.1f);
    Frames(5);
    // For a while the text stands still and opaque; after that it rises and fades at the same
    // time.
    EXPECT_EQ(item.Alpha(), 1);
    EXPECT_EQ(item.yMoveOffeset, 0);
    Frames(60);
    EXPECT_LT(item.Alpha(), 0.7f);
    EXPECT_NEAR(item.yMoveOffeset, height * 0.5, height * 0.2);
    Frames(80);
    EXPECT_TRUE(emitter.Shown().empty());

    // No frame runs in between, so nothing leaves the queue. It takes 20, and the other 5 are
    // dropped with a log line for each.
    for (int i = 0; i < 25; ++i) emitter.CreatShootText("+1", thing);
    EXPECT_EQ(emitter.Waiting(), 20u);
    EXPECT_EQ(std::ranges::count_if(log, [](const auto& text) { return text.find("数量过多") != text.npos; }), 5);
    Frames(25);
    // More than 10 of the 20 have left within 25 frames. Once fewer wait, at most 3 leave in the
    // next 24.
    EXPECT_LT(emitter.Waiting(), 10u) << "many are shown faster";
    const std::size_t waiting = emitter.Waiting();
    Frames(24);
    EXPECT_GE(emitter.Waiting(), waiting - 3);

    emitter.CreatShootText("+12", TextAnimationType::Burst, TextMoveType::Left, 0, 0, 0, TextShowComponentType::Image,
                           thing);
    // Long enough for those still waiting to have their turn before the new text.
    Frames(150);
    ASSERT_FALSE(emitter.Shown().empty());
    const auto& characters = emitter.Shown().back()->Owner().Children();
    // As images each character is a child of its own, so "+12" makes three, and the picture bears
    // the character's name.
    ASSERT_EQ(characters.size(), 3u);
    EXPECT_EQ(characters[0]->Get<Picture>()->Shown()->name, "+");
    thing.Destroy();
    Frames(2);
    EXPECT_TRUE(runtime::UIExtension::GetShootTextRoot<ShootTextRoot>().Owner().Children().empty());
}
