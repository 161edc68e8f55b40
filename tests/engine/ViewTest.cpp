#include "engine/draw/View.h"

#include <gtest/gtest.h>

#include "engine/core/Application.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"

namespace {

using namespace engine;

void ExpectNear(Vector2 a, Vector2 b, float error = 0.01f) {
    EXPECT_NEAR(a.x, b.x, error);
    EXPECT_NEAR(a.y, b.y, error);
}

View Turned(bool perspective) {
    View view;
    view.perspective = perspective;
    view.fieldOfView = 40;
    view.place = {1, -2, -View::DistanceFor(5.4f, 40)};
    view.rotation = Quaternion::Euler({5, -12, 3});
    return view;
}

TEST(ViewTest, WorldAndScreenAreTwoWaysOfOneMap) {
    for (const bool perspective : {false, true}) {
        const View view = Turned(perspective);
        for (const Vector3 point : {Vector3{0, 0, 0}, {3, -2, 4}, {-5, 4, -3}}) {
            const Vector3 screen = view.ToScreen(point);
            EXPECT_LT((view.ToWorld(screen) - point).Length(), 1e-3f);
            // The graphics card must put it at the same place.
            const auto m = view.Matrix();
            const auto row = [&](int i) {
                return m[i] * point.x + m[4 + i] * point.y + m[8 + i] * point.z + m[12 + i];
            };
            ExpectNear({(row(0) / row(3) + 1) * 960, (row(1) / row(3) + 1) * 540}, screen.XY(), 0.05f);
            EXPECT_LT(std::abs(row(2) / row(3)), 1);
        }
    }
}

TEST(ViewTest, PerspectiveEqualsTheFlatViewAtDepthZero) {
    View flat, deep;
    deep.perspective = true;
    deep.place.z = -View::DistanceFor(flat.size, deep.fieldOfView);
    ExpectNear(flat.ToScreen({3, 2, 0}).XY(), deep.ToScreen({3, 2, 0}).XY());
    EXPECT_LT(deep.ToScreen({3, 2, 1}).x, deep.ToScreen({3, 2, 0}).x) << "what is farther looks smaller";
}

TEST(ViewTest, FindsThePointOfATiltedRectangle) {
    for (const bool perspective : {false, true}) {
        const View view = Turned(perspective);
        const Affine card = Affine::From({2, 1, 0}, Quaternion::Euler({20, 50, 10}), {0.01f, 0.01f, 0});
        const auto found = view.OnPlane(view.ToScreen(card.Point({80, -130, 0})).XY(), card);
        ASSERT_TRUE(found);
        ExpectNear(*found, {80, -130}, 0.1f);
    }
    const Affine edgeOn = Affine::From({0, 0, 0}, Quaternion::Euler({0, 90, 0}), {1, 1, 1});
    EXPECT_FALSE(View().OnPlane({500, 500}, edgeOn));
    const Affine behind = Affine::From({0, 0, -50}, {}, {1, 1, 1});
    EXPECT_FALSE(View().OnPlane({500, 500}, behind));
}

TEST(CameraTest, SeesAtLeastTheWholeCanvasOnAnyScreen) {
    Application application({});
    Object& eye = Object::Create("Eye");
    eye.SetPosition({0, 0, -10});
    eye.SetScale({2, 2, 2});
    const auto& camera = eye.Add<Camera>();
    struct Shape {
        int width, height;
        Vector2 units;
    };
    for (const auto& [width, height, units] :
         {Shape{1920, 1080, {1920, 1080}}, {2400, 1080, {2400, 1080}}, {1024, 768, {1920, 1440}}}) {
        Get<Screen>().SetSize(width, height);
        ExpectNear(Get<Screen>().Units(), units, 0.5f);
        ExpectNear(camera.ToScreen(units / UnitsPerWorld / 2).XY(), {float(width), float(height)}, 0.1f);
    }
}

}  // namespace
