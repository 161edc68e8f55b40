/*
 * Checks drawing from the decoding of pictures to finished pixels: packing into an atlas, the
 * batches a DrawList makes, the textures chosen for a size, and rendered frames. The earlier tests
 * look at images and lists directly. DrawingTest opens a window for pictures only; its Draw hangs
 * a painter on the camera, runs one frame and returns the captured picture, which is then compared
 * with a reference, another picture or single pixels.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Cutout.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Ui.h"
#include "engine/window/Window.h"
#include "support/DrawingScene.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

constexpr const char* Square = R"(<svg xmlns="http://www.w3.org/2000/svg" width="10.5" height="8">
<rect x="0" y="0" width="5" height="8" fill="#ff0000"/></svg>)";

TEST(ImageTest, KnowsItsSizeBeforeItIsDecoded) {
    const Image drawn = Image::Decode(Square, 4);
    for (const std::string& bytes : {std::string(Square), drawn.EncodePng(), drawn.EncodeJpeg()}) {
        const auto size = Image::Measure(bytes, 4);
        const Image image = Image::Decode(bytes, 4);
        // The drawing is 10.5 by 8, which at four times the size gives 42 by 32. The PNG and JPEG
        // made from it already have that many pixels, and the 4 doesn't enlarge them.
        EXPECT_EQ(size.width, 42);
        EXPECT_EQ(size.height, 32);
        EXPECT_EQ(image.width, 42);
        EXPECT_EQ(image.height, 32);
        // The red part covers columns 0 to 19. The bound leaves room for what JPEG loses.
        EXPECT_GT(image.At(5, 20)[0], 240);
    }
    EXPECT_EQ(tests::Compare(drawn, Image::Decode(drawn.EncodePng())).average, 0);
    // Nothing at all, plain text, a PNG that breaks off and a drawing without width must each
    // throw rather than give an empty image.
    for (const std::string& bytes : {std::string(), std::string("text"), drawn.EncodePng().substr(0, 60),
                                     std::string("<svg width=\"0\" height=\"5\"></svg>")}) {
        EXPECT_THROW(Image::Decode(bytes), Error);
    }
}

TEST(AtlasTest, KeepsPicturesApart) {
    Atlas atlas("test", 64, 1);
    std::vector<std::shared_ptr<Sprite>> sprites;
    for (int i = 0; i < 40; ++i) {
        // Widths run from 5 to 17 and heights from 4 to 14, each picture in its own red, so a
        // mix-up can't go unnoticed. The comparison below repeats these formulas and has to change
        // with them.
        sprites.push_back(atlas.AddSprite("", Image(5 + i * 7 % 13, 4 + i * 5 % 11, {i / 50.0f, 0, 0, 1})));
    }
    const auto large = atlas.AddSprite("", Image(100, 10, {1, 1, 1, 1}));
    // The picture is wider than a page of 64, so its texture is made to fit: 100 pixels and one of
    // border on either side.
    EXPECT_EQ(large->texture->Width(), 102);
    EXPECT_GT(atlas.Pages(), 2);
    for (int i = 0; i < 40; ++i) {
        const auto& region = sprites[i]->region;
        // The cut takes one pixel more on each side. A neighbour that touches the picture would
        // show up there, where a blank image is expected.
        const Image seen = sprites[i]->texture->Read().Cut(int(region.x) - 1, int(region.y) - 1, int(region.width) + 2,
                                                           int(region.height) + 2);
        Image expected(seen.width, seen.height);
        const Image own(5 + i * 7 % 13, 4 + i * 5 % 11, {i / 50.0f, 0, 0, 1});
        for (int y = 0; y < own.height; ++y) std::copy_n(own.At(0, y), own.width * 4, expected.At(1, y + 1));
        EXPECT_EQ(tests::Compare(seen, expected).average, 0) << i;
    }
}

TEST(DrawListTest, HigherOrdersComeLastAndStayTogether) {
    DrawList list;
    const auto a = Texture::FromImage(Image(4, 4)), b = Texture::FromImage(Image(4, 4));
    for (int i = 0; i < 3; ++i) {
        list.SetOrder(5);
        list.Picture({}, {0, 0, 1, 1}, a);
        list.SetOrder(-1);
        list.Clip({}, {0, 0, 1, 1});
        list.Picture({}, {0, 0, 1, 1}, b);
        list.Unclip();
    }
    const DrawData& data = list.Finish();
    // The three pictures of order 5 join into one batch of 18 corners, six each, and come last
    // although they were added first in each round. Those of order -1 each have a clipping of
    // their own and stay three batches.
    ASSERT_EQ(data.batches.size(), 4u);
    EXPECT_EQ(data.batches[0].texture, b);
    EXPECT_EQ(data.batches[3].texture, a);
    EXPECT_EQ(data.batches[3].count, 18u);
    for (const auto& clipping : data.clippings) EXPECT_EQ(clipping.count, 6u);
}

TEST(DrawListTest, LeavesOutWhatCannotBeSeen) {
    DrawList list;
    list.SetView(View());
    const auto picture = Texture::FromImage(Image(4, 4));
    const auto batches = [&](float opacity, const Rect& over) {
        list.Picture({}, {0, 0, 1, 1}, picture);
        list.Picture({}, {0, 0, 1, 1}, picture, Color{1, 1, 1, 0});
        list.Picture({}, {20, 0, 1, 1}, picture);
        list.Box({}, over, Color{1, 0, 0, opacity});
        // The batches are copied, because Clear empties the list for the next call.
        const auto found = list.Finish().batches;
        list.Clear();
        return found;
    };
    const Rect screen{-9.6f, -5.4f, 19.2f, 10.8f};
    const auto mixed = batches(0.5f, screen);
    ASSERT_EQ(mixed.size(), 2u);
    // The six corners belong to the first picture. The second is fully transparent, and the third
    // lies at 20, beyond the right edge at 9.6.
    EXPECT_EQ(mixed[0].count, 6u);
    // The picture lies behind this box as well, but the box leaves a rim of the screen open and so
    // drops nothing. The next one is opaque and covers the whole view, which makes everything
    // before it needless.
    EXPECT_EQ(batches(1, screen.Inset(0.1f)).size(), 2u);
    EXPECT_EQ(batches(1, screen).size(), 1u);
}

TEST(DrawListTest, DrawingsHaveAsManyPixelsAsTheScreenShowsOfThem) {
    const auto draw = [](float density) {
        const int side = static_cast<int>(std::ceil(100 * density));
        return Image(side, side, {1, 1, 1, 1});
    };
    const Sprite icon("icon", Texture::Drawn("icon", 100, 100, draw, 1));
    const auto widthWhenShown = [&](float pixels, float scale) {
        DrawList list;
        list.SetView(View());  // a unit of the world is 100 pixels
        // Dividing by the scale cancels it out, so the picture is as many pixels wide on screen
        // for each scale: 400 pixels at 0.01 need a side of 400 units.
        const float side = pixels / 100 / scale;
        // The turn makes the upright rectangle around a side of 130 pixels about 178 wide. The
        // texture must go by the side itself, or it would be larger than the 142 expected below.
        list.Picture(Affine::From({}, Quaternion::Euler({0, 0, 30}), {scale, scale, 1}), {0, 0, side, side}, icon);
        const auto texture = list.Finish().batches.at(0).texture;
        EXPECT_EQ(texture->Read().width, texture->Width());
        return texture->Width();
    };
    for (const float scale : {1.0f, 0.01f, 3.0f}) {
        EXPECT_EQ(widthWhenShown(40, scale), 100);
        EXPECT_EQ(widthWhenShown(103, scale), 100) << "nobody sees that";
        // 142 is 100 times the root of two, rounded up by draw. Sizes go in steps, so a picture
        // that grows slowly isn't drawn anew for each pixel.
        EXPECT_EQ(widthWhenShown(130, scale), 142);
        EXPECT_EQ(widthWhenShown(400, scale), 400);
        EXPECT_LE(widthWhenShown(1e6f, scale), 2048) << "what grows towards the eye must not fill the memory";
    }
}

TEST(CutoutTest, MakesFewPicturesWhileItChanges) {
    Application app({});
    Object& object = Object::Create("ribbon", &Get<Ui>().Root());
    auto& ribbon = object.Add<Cutout>();
    const auto draw = [&](float width) {
        RectTransform::On(object).SetSize({width, 90});
        app.Frame();
        DrawList list;
        ribbon.Draw(list);
        return list.Finish().batches.at(0).texture;
    };
    const auto first = draw(700);
    for (int i = 1; i <= 60; ++i) {
        ribbon.color.a = static_cast<float>(i) / 60;
        EXPECT_EQ(draw(700), first) << "it fades in";
    }
    std::set<std::shared_ptr<Texture>> seen;
    // Some 375 widths pass by, one per frame, and may share four textures at most; in between the
    // last one is stretched.
    for (float width = 700; width > 400; width -= 0.8f) seen.insert(draw(width));
    EXPECT_LE(seen.size(), 4u) << "it shrinks";
    // After some frames at one width the picture that fits exactly is used, and here it is the
    // very texture from the start.
    for (int i = 0; i < 10; ++i) draw(700);
    EXPECT_EQ(draw(700), first) << "at rest it is sharp";

    // Weak pointers, since shared ones would keep all 500 textures alive and hide whether old ones
    // are dropped.
    std::vector<std::weak_ptr<Texture>> all;
    for (float width = 500; width < 1000; width += 1) {
        for (int i = 0; i < 10; ++i) draw(width);
        all.push_back(draw(width));
    }
    const auto left = std::ranges::count_if(all, [](const auto& each) { return !each.expired(); });
    EXPECT_GT(left, 10);
    EXPECT_LT(left, 100) << "old ones go";
}

/// Draws without a display.
class DrawingTest : public testing::Test {
protected:
    explicit DrawingTest(bool embedded = false) {
        Window::Options options;
        options.picturesOnly = true;
        options.embedded = embedded;
        options.width = 640;
        options.height = 360;
        Get<Window>().Open(options);
        // At this distance an angle of 40 degrees takes in 5.4 units above and below the middle,
        // so what lies at depth 0 fills the picture just as in the flat view.
        eye.SetPosition({0, 0, -View::DistanceFor(5.4f, 40)});
        camera.perspective = true;
        camera.fieldOfView = 40;
        camera.background = Color::Hex(0x24514E);
    }

    Image Draw(const std::function<void(DrawList&)>& painter) {
        // The painter is held until the frame is over and let go on return, so that it doesn't
        // paint into later pictures. The capture has to be asked for before the frame, which fills
        // the picture.
        const auto painting = camera.Paints(painter);
        Image picture;
        Get<Screen>().Capture([&](const Image& image) { picture = image; });
        application.Frame();
        return picture;
    }

    // Has to come before eye and camera: members are made in this order, and those two need a
    // running application.
    Application application{{}};
    Object& eye = Object::Create("Eye");
    Camera& camera = eye.Add<Camera>();
    tests::DrawingScene scene;
};

TEST_F(DrawingTest, LooksAsItDid) {
    EXPECT_EQ(tests::CompareWithReference(Draw([&](DrawList& list) {
                                              scene.Crowd(list, 60, {-960, 300, 1920, 240}, 0);
                                              scene.Cards(list, {0, 60});
                                              scene.Effects(list, {0, -330});
                                          }),
                                          "drawing"),
              "");
    EXPECT_EQ(tests::CompareWithReference(Draw([&](DrawList& list) { scene.Texts(list, {0, 0}); }), "texts"), "");
}

TEST_F(DrawingTest, PhonesShowTheSame) {
    const auto painter = [&](DrawList& list) {
        scene.Effects(list, {0, 200});
        scene.Texts(list, {0, -200});
    };
    const Image picture = Draw(painter);
    Window::Options options;
    options.picturesOnly = options.embedded = true;
    options.width = 640;
    options.height = 360;
    // Opening again with embedded set swaps the settings under the same camera and scene. The
    // small average allowed below is for rounding.
    Get<Window>().Open(options);
    const auto difference = tests::Compare(picture, Draw(painter));
    EXPECT_TRUE(difference.sameSize);
    EXPECT_LT(difference.average, 0.1);
}

TEST_F(DrawingTest, PaintsIntoTexturesAndReadsThemBack) {
    const auto target = Texture::Blank(64, 32);
    View view;
    // Half the height in units: 0.32 units at 100 pixels each are the 32 rows, so one step of the
    // box is one pixel. The box fills the upper left quarter, columns 0 to 31 and rows 0 to 15.
    view.size = 0.16f;
    Get<Screen>().Paint(*target, view, [&](DrawList& list) {
        list.Box(tests::At({0, 0}), {-32, 0, 32, 16}, Look(Color{1, 0.5f, 0, 0.5f}));
    });
    for (const auto& texture : {target, target->Copy()}) {
        const Image image = texture->Read();
        EXPECT_EQ(image.At(50, 10)[3], 0) << "the ground is transparent";
        EXPECT_EQ(image.At(10, 25)[3], 0) << "up is up";
        EXPECT_NEAR(image.At(10, 10)[3], 128, 1);
        EXPECT_NEAR(image.At(10, 10)[0], 255, 2) << "colours are not darkened by the opacity";
        EXPECT_NEAR(image.At(10, 10)[1], 128, 2);
    }
    // What was drawn can be drawn.
    const Image shown = Draw([&](DrawList& list) {
        list.Picture(tests::At({0, 0}), {-960, -540, 1920, 1080}, target->Copy());
    });
    // The texture is stretched tenfold, so this spot shows its pixel (10, 5), inside the box. The
    // one below falls on row 26, where the background with a red of 36 shows through.
    EXPECT_GT(shown.At(100, 50)[0], 100);
    EXPECT_LT(shown.At(100, 300)[0], 60);
}

TEST_F(DrawingTest, PicturesLookTheSameInParts) {
    const auto window = Texture::Decode(R"(<svg xmlns="http://www.w3.org/2000/svg" width="960" height="540">
<path d="M0 0H960V300L700 540H0Z M300 90V400H610Z" fill="#E8623C" stroke="#2A2036" stroke-width="9"/></svg>)");
    const auto painter = [&](DrawList& list) {
        scene.Crowd(list, 200, {-960, -540, 1920, 1080}, 0);
        list.Picture(tests::At({0, 0}), {-960, -540, 1920, 1080}, window);
        // At half opacity, parts that overlap would be painted twice there and gaps would let the
        // ground through, so either would show as lines.
        list.Picture(tests::At({500, 300}), {-400, -225, 800, 450}, window, Color{1, 1, 1, 0.5f});
    };
    // There are no parts before the first drawing and some after it. The first picture is
    // therefore the measure for the second, which can use them.
    ASSERT_FALSE(window->Parts());
    const Image whole = Draw(painter);
    ASSERT_GT(window->Parts()->parts.size(), 4u);
    EXPECT_LT(tests::Compare(whole, Draw(painter)).average, 0.01);
}

/// The renderer keeps a picture of what hasn't moved for some frames.
TEST_F(DrawingTest, WhatLiesStillIsNeverAnOldPicture) {
    const auto backdrop = Texture::Blank(64, 36);
    const auto paint = [&](const Color& color) {
        Get<Screen>().Paint(*backdrop, View(), [&](DrawList& list) { list.Box({}, {-10, -10, 20, 20}, color); });
    };
    paint({1, 0, 0, 1});
    Color tint{1, 1, 1, 1};
    const auto expect = [&](int red, int green, const char* what) {
        // The backdrop stays the same for five frames, long enough to be kept as a picture, while
        // the small box moves by 320 units each frame.
        for (int frame = 0; frame < 5; ++frame) {
            const float x = -800 + 320.0f * static_cast<float>(frame);
            const Image seen = Draw([&](DrawList& list) {
                list.Picture(tests::At({0, 0}), {-960, -540, 1920, 1080}, backdrop, tint);
                list.Box(tests::At({0, 0}), {x, -50, 100, 100}, Color{0, 0, 1, 1});
            });
            EXPECT_NEAR(seen.At(320, 90)[0], red, 2) << what << ", frame " << frame;
            EXPECT_NEAR(seen.At(320, 90)[1], green, 2) << what << ", frame " << frame;
            for (int other = 0; other < 5; ++other) {
                // The middle of the box in frame 0 is at column 70, and 320 units are 106 pixels.
                // Blue at the place of another frame would mean that the box got into the kept
                // picture.
                const auto* pixel = seen.At(70 + other * 640 * 320 / 1920, 180);
                EXPECT_EQ(pixel[2] > 200, other == frame) << what << ", frame " << frame;
            }
        }
    };
    expect(255, 0, "new");
    tint = {0.5f, 1, 1, 1};
    expect(128, 0, "in another colour");
    // The texture is the same object with new content, so comparing pointers wouldn't reveal the
    // change. The tint still halves the red, which is 0 now.
    paint({0, 1, 0, 1});
    expect(0, 255, "with another picture");
    auto& screen = Get<Screen>();
    const int width = screen.Width(), height = screen.Height();
    // Both sides are doubled, so the pixel (640, 180) read below is the same spot as (320, 90)
    // before.
    screen.SetSize(2 * width, 2 * height);
    EXPECT_NEAR(Draw([&](DrawList& list) {
                    list.Picture(tests::At({0, 0}), {-960, -540, 1920, 1080}, backdrop, tint);
                }).At(width, height / 2)[1],
                255, 2)
        << "on a larger screen of the same shape";
    screen.SetSize(width, height);
    // Moved up by 8, the eye sees heights from 2.6 to 13.4, but the backdrop ends at 5.4. The spot
    // shows the background, whose green is 81.
    eye.SetPosition(eye.Position() + Vector3{0, 8, 0});
    EXPECT_LT(Draw([&](DrawList& list) {
                  list.Picture(tests::At({0, 0}), {-960, -540, 1920, 1080}, backdrop, tint);
              }).At(320, 90)[1],
              100)
        << "seen from elsewhere";
}

TEST_F(DrawingTest, ChangedCharactersMoveWithTheirOutline) {
    TextStyle style;
    style.size = 200;
    style.outline = 10;
    style.alignX = AlignX::Centre;
    const TextLayout layout("II", style, {800, 300});
    const auto picture = [&](const DrawList::TextChange& change) {
        return Draw([&](DrawList& list) { list.Text(tests::At({0, 0}), layout, {}, &change); });
    };
    const auto ground = picture([](auto& vertices) {
        // Two letters with six corners each. The outline adds none of its own, so a change to
        // these corners has to carry it along.
        ASSERT_EQ(vertices.size(), 12u);
        for (auto& vertex : vertices) vertex.color.a = 0;
    });
    EXPECT_EQ(tests::Compare(ground, Draw([](DrawList&) {})).average, 0);
    const auto moved = picture([](auto& vertices) {
        // 3000 units lie far outside the view. An outline that stayed in place would differ from
        // the empty ground.
        for (auto& vertex : vertices) vertex.place.x += 3000;
    });
    EXPECT_EQ(tests::Compare(ground, moved).average, 0);
}

TEST_F(DrawingTest, GroupsInTheDarkTakeAlongWhatReachesOutOfThem) {
    Object& road = Object::Create("Road", &Get<Ui>().Root());
    RectTransform::On(road).SetSize({300, 90});
    auto& group = road.Add<CanvasGroup>();
    Object& hat = Object::Create("Hat", &road);
    RectTransform::On(hat).SetSize({60, 600});
    hat.Add<Picture>().color = {1, 1, 1, 1};
    // Row 100 is 80 pixels above the middle, or 240 units: beyond the road, which ends at 45, but
    // still on the hat, which reaches up to 300.
    const auto brightness = [this] { return Draw([](DrawList&) {}).At(320, 100)[0]; };
    EXPECT_EQ(brightness(), 255);
    group.shade = 0.5f;
    EXPECT_NEAR(brightness(), (255 + 0x2A) / 2, 3);
    // A group that is alone leaves out the shade of the group above it, so the hat is white again.
    hat.Add<CanvasGroup>().alone = true;
    EXPECT_EQ(brightness(), 255);
}

TEST(ScreenTest, WithoutABackEndPicturesAreEmpty) {
    Application application({});
    int painted = 0;
    Object::Create("Eye").Add<Camera>();
    const auto painting = Camera::All()[0]->Paints([&](DrawList&) { ++painted; });
    Image picture;
    // No window is open here. The capture is still answered, with a transparent image of the
    // default size, but the painter isn't called.
    Get<Screen>().Capture([&](const Image& image) { picture = image; });
    application.Frame();
    EXPECT_EQ(picture.width, 1920);
    EXPECT_EQ(picture.At(0, 0)[3], 0);
    EXPECT_EQ(painted, 0);
}

}  // namespace
