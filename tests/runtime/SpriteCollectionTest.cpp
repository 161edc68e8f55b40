/*
 * Asks for sprites by collection and path and checks what images show, how many users are counted
 * and which of several wishes wins. The fixture replaces the source of pictures with a function
 * that makes named blanks, so NameOn can tell sprites apart without any art. Set sends a wish
 * through SetSpriteExtensions and counts its callback in done, and Frames lets loads finish and
 * the component count its users anew. The last test plays a HolmarGUISpriteAnimation made from a
 * layout.
 */
#include <gmock/gmock.h>

#include "engine/assets/ResourceComponent.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Ui.h"
#include "runtime/assets/SpriteCollectionComponent.h"
#include "runtime/constants/AssetUtility.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/forms/HolmarGUISpriteAnimation.h"

using namespace runtime;
using engine::Picture;
using testing::ElementsAre;

namespace {

class SpriteCollectionTest : public testing::Test {
protected:
    SpriteCollectionTest() {
        engine::Get<engine::Ui>().SetPictures([](const std::string& key) -> std::shared_ptr<engine::Sprite> {
            // A key with "none" in it stands for a picture that doesn't exist.
            if (key.find("none") != std::string::npos) return nullptr;
            return std::make_shared<engine::Sprite>("drawn " + key, engine::Texture::Blank(8, 8));
        });
        // Short enough that the 70 frames the tests wait let the component notice images that are
        // gone or show something else.
        sprites.m_CheckCanReleaseInterval = 1;
        GameEntry::Resource().Index().Add("Slow.asset", [] { return SpriteCollection::OfDrawings(); });
    }
    Picture& NewImage() { return engine::Object::Create("image").Add<Picture>(); }
    static std::string NameOn(const Picture& image) { return image.Shown() ? image.Shown()->name : "-"; }
    void Frames(int count) {
        while (count--) app.Frame();
    }
    void Set(Picture& image, const std::string& collection, const std::string& path) {
        SetSpriteExtensions::SetSprite(image, collection, path, [this] { ++done; });
    }

    engine::Application app{{}};
    SpriteCollectionComponent& sprites = engine::Get<SpriteCollectionComponent>();
    const std::string icons = AssetUtility::UI::GetSpriteCollectionPath("BusinessAssets", "Icon");
    int done = 0;
};

}  // namespace

TEST_F(SpriteCollectionTest, ACollectionIsLoadedOnceAndCountsItsUsers) {
    std::vector<Picture*> images;
    for (int i = 0; i < 10; ++i) {
        images.push_back(&NewImage());
        Set(*images.back(), icons, AssetUtility::UI::GetSpritePath("BusinessAssets", "Icon/v1.coin", "png"));
    }
    images[9]->Owner().Destroy();  // gone before its sprite comes
    EXPECT_EQ(done, 0);
    Frames(1);
    // Ten asked and one was destroyed before the load ended: nine callbacks, nine users.
    EXPECT_EQ(done, 9);
    // Folder and ending are cut off, but the dot inside v1.coin stays.
    EXPECT_EQ(NameOn(*images[0]), "v1.coin");
    EXPECT_EQ(sprites.UseCount(), 9);

    // Three of the nine stop counting: one is emptied, one destroyed, one asks for a missing
    // sprite. The repeated wish of images[3] isn't counted twice, so 9 - 3 = 6 remain.
    images[0]->Show("");
    images[1]->Owner().Destroy();
    Set(*images[2], icons, "none");
    EXPECT_EQ(images[2]->Key(), "none") << "it says what is missing";
    // Again the same, which it shows already
    Set(*images[3], icons, AssetUtility::UI::GetSpritePath("BusinessAssets", "Icon/v1.coin", "png"));
    Frames(70);
    EXPECT_EQ(sprites.UseCount(), 6);
    for (int i = 2; i < 9; ++i) images[i]->Owner().Destroy();
    Frames(70);
    EXPECT_EQ(sprites.UseCount(), 0);
    EXPECT_EQ(sprites.ShownCount(), 0);
    Picture& again = NewImage();
    Set(again, icons, "gem");
    EXPECT_EQ(NameOn(again), "gem") << "the collection is still there";
}

TEST_F(SpriteCollectionTest, TheNewestWishForAnImageCounts) {
    Picture &image = NewImage(), &other = NewImage();
    // Loads icons ahead, so that the wish for "new" finds it ready while Slow.asset is still on
    // its way. The older wish, answered later, must not replace it.
    Set(other, icons, "coin");
    Frames(1);
    Set(image, "Slow.asset", "old");
    Set(image, icons, "new");
    Frames(2);
    EXPECT_EQ(NameOn(image), "new");
    // An overtaken wish that fails must not clear the image either.
    Set(image, "Missing.asset", "old");
    Set(image, "Slow.asset", "newer");
    Frames(2);
    EXPECT_EQ(NameOn(image), "newer");
    GameEntry::ObjectPool().ReleaseAllUnused();
    GameEntry::Resource().Index().Add("Slower.asset", [] { return SpriteCollection::OfDrawings(); });
    Set(image, "Slower.asset", "late");
    // The key goes through the fixture's function, which puts "drawn " before "by hand". The
    // sprite that comes later must leave it alone.
    image.Show("by hand");
    Frames(2);
    EXPECT_EQ(NameOn(image), "drawn by hand");
}

TEST_F(SpriteCollectionTest, AfterAFailureItTriesAgain) {
    Picture& image = NewImage();
    Set(image, "Later.asset", "coin");
    Frames(1);
    EXPECT_EQ(NameOn(image), "-");
    GameEntry::Resource().Index().Add("Later.asset", [] { return SpriteCollection::OfDrawings(); });
    Set(image, "Later.asset", "coin");
    Frames(1);
    EXPECT_EQ(NameOn(image), "coin");
    // The failed wish made no callback, so only the second one counts.
    EXPECT_EQ(done, 1);
}

TEST_F(SpriteCollectionTest, AFileListsItsSprites) {
    const std::string folder = engine::Program::PersistentFolder() + "/collections";
    engine::Files::Write(folder + "/Own.asset", R"({"type": "SpriteCollection", "m_Sprites": {"0": "coin"}})");
    GameEntry::Resource().Index().AddFolder(folder);
    Picture &image = NewImage(), &other = NewImage();
    Set(image, "Own.asset", "0");
    Set(other, "Own.asset", "none");
    Frames(1);
    // The sprite bears its name in the list, 0, and not that of the drawing, coin.
    EXPECT_EQ(NameOn(image), "0");
    EXPECT_EQ(NameOn(other), "-");
    engine::Files::Delete(folder);
}

TEST_F(SpriteCollectionTest, FramesFollowEachOther) {
    auto& layouts = engine::Get<engine::Layouts>();
    layouts.Add("Glass", R"(<image name="USpriteAni_Glass">
        <part type="HolmarGUISpriteAnimation" frames="a b c" m_IsNativeSize="false"/></image>)");
    engine::Object& object = layouts.Make("Glass", nullptr);
    ASSERT_EQ(engine::BindControls(object, {"USpriteAni_Glass"}).size(), 1u);
    auto& animation = *object.Get<HolmarGUISpriteAnimation>();
    const Picture& image = *object.Get<Picture>();
    std::vector<std::string> seen;
    // Notes a name only when it changes, so the result is the order of the sprites and not how
    // long each one stays.
    const auto play = [&](int frames) {
        for (seen.clear(); frames > 0; --frames) {
            app.Frame();
            if (seen.empty() || seen.back() != NameOn(image)) seen.push_back(NameOn(image));
        }
        return seen;
    };
    int ends = 0;
    animation.Play([&] { ++ends; });
    // Sprites are named by their place, not a, b and c. The first Play leaves the image empty
    // until the second sprite is due; after Rewind, 0 is shown.
    EXPECT_THAT(play(30), ElementsAre("-", "1", "2"));
    EXPECT_EQ(ends, 0);
    play(20);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(animation.IsPlaying());
    animation.m_Loop = true;
    animation.Rewind();
    // Five sprites in 55 frames make roughly 11 to 13 frames for each. It ends on 1, where
    // PlayReverse goes on.
    EXPECT_THAT(play(55), ElementsAre("0", "1", "2", "0", "1"));
    animation.PlayReverse();
    // With m_Loop set, going back past 0 leads to the last sprite, 2.
    EXPECT_THAT(play(30), ElementsAre("1", "0", "2"));
    animation.Stop();
    // Stop returns to the first sprite and stays there.
    EXPECT_THAT(play(30), ElementsAre("0"));
}
