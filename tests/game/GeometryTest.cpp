/*
 * Checks the helpers of Util with small inputs whose results can be worked out by hand: numbers
 * that wrap round, limited steps and turns, points and distances, and the frames of engine
 * objects. Vectors in space are compared through At, which forgives a tiny distance, while many
 * plain numbers are compared exactly. The last case creates an Application, because it works on
 * engine objects and not on bare values.
 */
#include <gmock/gmock.h>

#include <limits>

#include "engine/core/Application.h"
#include "game/util/Geometry.h"

using namespace game;
using engine::Affine;
using engine::Object;
using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

namespace {

/// With room for what floats lose.
testing::Matcher<Vector3> At(Vector3 place) {
    return testing::Truly([place](Vector3 v) { return (v - place).Length() < 1e-4f; });
}

constexpr Vector3 X{1, 0, 0}, Y{0, 1, 0}, Z{0, 0, 1};

TEST(GeometryTest, SomeNumbersBeginAnew) {
    EXPECT_EQ(Util::Mod(-1, 3), 2);
    EXPECT_EQ(Util::Mod(-1.0f, 3), 2);
    EXPECT_EQ(Util::Mod(2.25f), 0.25f);
    EXPECT_EQ(Util::CyclicDiff(1, 3, 4), 2);
    // The first number minus the second, wrapped: 350 - 370 is -20, which becomes 340.
    EXPECT_EQ(Util::CyclicDiff(350.0f, 370, 360), 340);
    // The third number is where counting starts. From 300, 350 is 50 on and 10 is 70 on; from 0
    // the order turns round.
    EXPECT_TRUE(Util::CyclicIsLower(350, 10, 300, 360));
    EXPECT_FALSE(Util::CyclicIsLower(350, 10, 0, 360));
    // The shorter way leads across the end of the circle. It is 20 from 350 to 10, so half of it
    // ends at 0.
    EXPECT_EQ(Util::CyclicLerp(350, 10, 0.5f, 360), 0);
    EXPECT_EQ(Util::CyclicLerp(10, 350, 0.25f, 360), 5);
    EXPECT_EQ(Util::CyclicLerp(10, 30, 0.5f, 360), 20);
    EXPECT_EQ(Util::Remap(5, 0, 10, 100, 200), 150);
    EXPECT_TRUE(Util::IsSaneNumber(-1e12f));
    for (const float f : {2e12f, std::numeric_limits<float>::infinity(), std::numeric_limits<float>::quiet_NaN()}) {
        EXPECT_FALSE(Util::IsSaneNumber(f));
    }
}

TEST(GeometryTest, StepsAreNoLargerThanAsked) {
    EXPECT_THAT(Util::ConstantLerp({}, {0, 10, 0}, 3), At({0, 3, 0}));
    EXPECT_THAT(Util::ConstantLerp({}, {0, 2, 0}, 3), At({0, 2, 0}));
    // Angle and length move together: 45 of 90 degrees is half way, and so is a length of 2
    // between 1 and 3.
    EXPECT_THAT(Util::ConstantSlerp(X, Y * 3, 45), At(Vector3{1, 1, 0} * std::sqrt(2.0f)));
    EXPECT_THAT(Util::ConstantSlerp(X, Y, 120), At(Y));
    EXPECT_THAT(Util::ConstantSlerp(X, X * 2, 10), At(X * 2)) << "it is there already";
    EXPECT_NEAR(Util::ConstantSlerp(X, -X, 90).Dot(X), 0, 1e-5f) << "any way round";
    const Quaternion quarter = Quaternion::Euler({0, 0, 90});
    EXPECT_THAT(Util::ConstantSlerp({}, quarter, 30) * X, At({std::cos(engine::Pi / 6), 0.5f, 0}));
    EXPECT_THAT(Util::ConstantSlerp({}, quarter, 100) * X, At(Y));
    const auto half =
        Util::MatrixSlerp(Util::CreateMatrixPosition(X), Util::MatrixFromQuaternionPosition(quarter, Y), 0.5f);
    EXPECT_THAT(half.Point(X), At(Vector3{0.5f, 0.5f, 0} + Vector3{1, 1, 0} / std::sqrt(2.0f)));
}

TEST(GeometryTest, PlacesAreMeasuredOverTheGround) {
    EXPECT_THAT(Util::SetHeight({1, 2, 3}, {7, 8, 9}, Y * 2), At({1, 8, 3}));
    EXPECT_THAT(Util::ProjectOntoPlane({1, 2, 3}, {}), At({1, 2, 3}));
    EXPECT_EQ(Util::Get2DDistance({0, 50, 0}, {3, 0, 4}), 5);
    // The height is dropped after dividing by the full length of 13, so the result is shorter than
    // 1.
    EXPECT_THAT(Util::GetDirection({}, {3, 12, 4}), At({3 / 13.0f, 0, 4 / 13.0f}));
    EXPECT_THAT(Util::GetDirection(X, X), At({}));
    EXPECT_THAT(Util::GetBetweenPointFromStart(X, X * 5, 3), At(X * 4));
    EXPECT_EQ(Util::GetBetweenPointFromStartVector2D({0, 9, 0}, {0, 0, 8}, 2), (Vector2{0, 2}));
    EXPECT_THAT(Vector3(Util::GetTransSurroundPosByRadius(X, 2, 90)), At({1, 2, 0}));
    EXPECT_THAT(Util::Bezier({}, Y, Y + X, X, 0.5f), At({0.5f, 0.75f, 0}));
    // The second argument is a direction whose length counts: -5 + 2t reaches -1 at t = 2 and 1 at
    // t = 3.
    EXPECT_EQ(Util::GetLineSphereIntersections(Z * -5, Z * 2, {}, 1), std::pair(2.0f, 3.0f));
    EXPECT_EQ(Util::GetLineSphereIntersections(Z * -5, X, {}, 1), std::nullopt);
}

TEST(GeometryTest, ObjectsAreSeenFromOthers) {
    engine::Application app{{}};
    Object &here = Object::Create("here"), &there = Object::Create("there");
    here.SetPosition({1, 1, 0});
    there.SetPosition({1, 4, 0});
    here.SetEuler({0, 0, 90});
    // An offset of 3 along Y lies on the X axis of an object turned by 90 degrees.
    EXPECT_THAT(Util::RelativeMatrix(there, here).place, At({3, 0, 0}));
    EXPECT_THAT(Util::TransformVector(here, X), At(Y));
    Util::TransformFromMatrix(here.World(), there);
    EXPECT_THAT(there.World().Point(X), At(here.World().Point(X)));
    for (int i = 0; i < 20; ++i) {
        EXPECT_LE(Util::GetRandomCircleVector3(3).Length(), 3);
        EXPECT_NEAR(Util::Get2DDistance(Util::GetRandom2dSphereVector3(3), {}), 3, 1e-4f);
    }
}

}  // namespace
