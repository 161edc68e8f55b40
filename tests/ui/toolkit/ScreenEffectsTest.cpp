/*
 * Runs camera shakes, a shock wave, a background and a tutorial's mask inside an application,
 * frame by frame, and checks what they leave on objects and materials. Each test gets its own
 * Application from the fixture, sets up its objects, triggers the effect and then steps frames.
 * Stopping the clock shows which effects wait with the game: the camera's shake does, the mask
 * doesn't. Durations come from Until, which reads the game's clock.
 */
#include <gtest/gtest.h>

#include "engine/core/Application.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Ui.h"
#include "support/Viewer.h"
#include "ui/toolkit/looks/CameraShake.h"
#include "ui/toolkit/looks/GuideMask.h"
#include "ui/toolkit/looks/ShockWaveScreenController.h"

namespace {

using namespace engine;

class ScreenEffectsTest : public testing::Test {
protected:
    /// Seconds of game time until it is over.
    template <class Test>
    double Until(Test over) {
        // Both readings come from the game's clock, so the result is a duration only while its
        // speed isn't 0.
        const double begun = app.Clock().Time();
        app.FrameUntil(over, 600);
        return app.Clock().Time() - begun;
    }

    Application app{{}};
};

TEST_F(ScreenEffectsTest, ACameraShakesForItsTimeAndStandsStillAgain) {
    Get<Screen>().SetRenderer(std::make_unique<tests::Viewer>());
    auto& camera = Object::Create("Camera").Add<Camera>();
    auto& shake = camera.Owner().Add<toolkit::CameraShake>();
    // Longer and far stronger than the next one, so the limits of 0.1 on the offset and 0.5
    // seconds on the time hold only if nothing of it is left.
    shake.Shake(5, 9);
    shake.Shake(0.5f, 0.1f);  // takes its place
    app.Frame();
    EXPECT_GT(camera.offset.Length(), 0);
    EXPECT_LE(camera.offset.Length(), 0.1f);

    app.Clock().SetSpeed(0);
    const Vector2 held = camera.offset;
    for (int i = 0; i < 60; ++i) app.Frame();
    EXPECT_EQ(camera.offset, held) << "it waits while the game does";
    app.Clock().SetSpeed(1);
    // The frame that ran before the clock stopped is part of the half second; the tolerance covers
    // it.
    EXPECT_NEAR(Until([&] { return !shake.IsShaking(); }), 0.5, 0.05);
    EXPECT_EQ(camera.offset, Vector2());
}

TEST_F(ScreenEffectsTest, ADesignersShakeOfAFlatCameraNeitherTurnsNorComesCloser) {
    Object& eye = Object::Create("Camera");
    eye.SetPosition({1, 2, -10});
    auto& shake = eye.Add<toolkit::CameraShakeArt>();
    shake.cameraMode = toolkit::CameraMode::Orthographic;
    shake.duration = 0.2f;
    shake.triggerShake = true;
    app.Frame();
    bool hasMoved = false;
    const double took = Until([&] {
        // Stays true once x and y have both left their start in the same frame, even if the shake
        // passes through it again.
        hasMoved |= eye.Position().x != 1 && eye.Position().y != 2;
        EXPECT_EQ(eye.Position().z, -10);
        EXPECT_EQ(eye.Rotation(), Quaternion());
        return !shake.IsShaking();
    });
    EXPECT_TRUE(hasMoved);
    // A duration of 0.2 stands for a third of the whole: 0.6 seconds, accepted from 0.5 to 0.7.
    EXPECT_NEAR(took, 3 * 0.2, 0.1);
    EXPECT_EQ(eye.Position(), (Vector3{1, 2, -10}));
}

TEST_F(ScreenEffectsTest, AWaveThatIsAskedForDuringAnotherComesAfterIt) {
    Object& ring = Object::Create("Ring");
    ring.Add<Picture>();
    auto& wave = ring.Add<toolkit::ShockWaveScreenController>();
    app.Frame();
    EXPECT_FLOAT_EQ(wave.Distance(), -0.01f);
    wave.RequestWave();
    app.Frame();
    // Asked for one frame into the first wave. It must neither restart that wave, which still ends
    // after 0.7 seconds, nor get lost.
    wave.RequestWave();
    EXPECT_NEAR(Until([&] { return !wave.IsAnimating(); }), 0.7, 0.05);
    EXPECT_FLOAT_EQ(wave.Distance(), 1);
    app.Frame();
    EXPECT_TRUE(wave.IsAnimating());
    Until([&] { return !wave.IsAnimating(); });
    // Two requests make two waves; these frames would show a third.
    for (int i = 0; i < 5; ++i) app.Frame();
    EXPECT_FALSE(wave.IsAnimating());
}

TEST_F(ScreenEffectsTest, ABackgroundCoversScreensOfEveryShape) {
    Object& ground = Object::Create("Ground");
    ground.SetScale({2, 2, 1});
    ground.Add<toolkit::ImageAdapt>();
    const auto scaleOn = [&](int width, int height) {
        Get<Screen>().SetSize(width, height);
        app.Frame();
        return ground.Scale();
    };
    EXPECT_EQ(scaleOn(1920, 1080), (Vector3{2, 2, 1}));
    // The screen is 4:3 where the scale was made for 16:9, so the height grows by (16/9) / (4/3) =
    // 4/3, from 2 to about 2.67.
    EXPECT_NEAR(scaleOn(1600, 1200).y, 2 * 4 / 3.0f, 0.01f);
    // Here the screen is wider: (2520/1080) / (1920/1080) = 1.3125, so x becomes 2.625.
    EXPECT_NEAR(scaleOn(2520, 1080).x, 2 * 1.3125f, 0.01f);
}

TEST_F(ScreenEffectsTest, AMaskClosesInOnItsTargetAndLetsOnlyThatBeClicked) {
    Object& form = Get<Layouts>()
                       .Read(R"(<form><image name="Shop" anchor="center" pos="300,100" size="200,80"/>
                                <image name="Mask" style="dimming" parts="GuideMask"/></form>)",
                             "test.xml")
                       ->Make(&Get<Ui>().Root());
    auto& shop = RectTransform::On(*form.Find("Shop"));
    auto& mask = *form.Find("Mask")->Get<toolkit::GuideMask>();
    const Material& look = *form.Find("Mask")->Get<Picture>()->material;
    const auto clicked = [&](Vector2 place) {
        return Get<Ui>().TopAt(Get<Ui>().ToScreen(form, place)).graphic->Owner().Name();
    };
    app.Clock().SetSpeed(0);  // the tutorial may hold the game
    EXPECT_EQ(clicked({300, 100}), "Mask");

    mask.CreateCircleRectangleMask({300, 100}, {200, 80}, 10);
    mask.SetTargetImage(&shop);
    // x and y hold the centre, z and w the size. The opening starts a hundred times too large, 200
    // * 100 by 80 * 100, and shrinks to the target's size.
    EXPECT_EQ(look.Vector("_Origin"), (Vector4{300, 100, 20000, 8000}));
    for (int i = 0; i < 32; ++i) app.Frame();
    EXPECT_EQ(look.Vector("_Origin"), (Vector4{300, 100, 200, 80}));
    // The shop reaches from 200 to 400 across and from 60 to 140 upwards, so 390 is inside and 410
    // is just past its edge.
    EXPECT_EQ(clicked({390, 130}), "Shop");
    EXPECT_EQ(clicked({410, 130}), "Mask");

    mask.CreateCircleMask({0, 0, 0}, 40, {}, 0);
    app.Frame();
    mask.ResetMask();
    app.Frame();
    EXPECT_EQ(look.Vector("_Origin"), Vector4()) << "it must not go on closing in";
    // The mask was given a pointer to this image and has to go on answering clicks once it is
    // gone.
    shop.Owner().Destroy();
    EXPECT_EQ(clicked({300, 100}), "Mask");
}

}  // namespace
