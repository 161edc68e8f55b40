/*
 * Puts textures on images from a web server, from the store in the player's folder and from
 * assets, and checks which one is shown, kept and freed. The local server answers a number with a
 * picture that many pixels wide, so WidthOf tells which answer an image got. Begin replaces the
 * whole app and so plays the part of a new run, while the store on disk and the server's list of
 * requests live on. Most loads need some frames before their result can be read.
 */
#include "runtime/assets/TextureSetComponent.h"

#include <gmock/gmock.h>

#include "boot/util/ZorvWebRequestAgentHelper.h"
#include "engine/art/PictureAssets.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/pool/ObjectPoolComponent.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/SaveFileTool.h"
#include "runtime/time/AwaitableExtensions.h"
#include "support/TestServer.h"

using namespace runtime;
using engine::RawPicture;

namespace {

std::string Png(int width) {
    return engine::Image(width, 2, {1, 0, 0, 1}).EncodePng();
}

class TextureSetTest : public testing::Test {
protected:
    TextureSetTest() { Begin(); }
    ~TextureSetTest() override {
        // The store may lie under either name, so both go. A leftover could answer a later test
        // without a request.
        for (const char* name : {"TextureFileSystem", "TextureFileSystemNew"}) engine::Files::Delete(Store(name));
    }
    void Begin() {
        // The old app must be gone before the next is made; the assignment alone would build the
        // new one first.
        app.reset();
        app = std::make_unique<engine::Application>(engine::Application::Options());
        // The test of the newest wish has three requests under way at once, with /3?slow waiting
        // while the others are answered.
        for (int i = 0; i < 3; ++i) GameEntry::WebRequest().AddAgent<boot::ZorvWebRequestAgentHelper>();
        AwaitableExtensions::SubscribeEvent();
        engine::AddPictureAssets();
        // Belongs to the app just made; the pointer from the run before is dead by now.
        textures = &engine::Get<TextureSetComponent>();
        textures->m_CheckCanReleaseInterval = 1;
        // So small that nine pictures make the store grow.
        textures->m_FileSystemMaxFileLength = 2;
    }
    static std::string Store(const std::string& name) {
        return SaveFileTool::PersistentDataPathExtNs() + "/" + name + ".dat";
    }
    RawPicture& NewImage() { return engine::Object::Create("image").Add<RawPicture>(); }
    static int WidthOf(const RawPicture& image) { return image.texture ? image.texture->Width() : 0; }
    void Frames(int count) {
        while (count--) app->Frame();
    }

    // Declared before app and so destroyed after it. "/7" gives a picture 7 wide, and a query of
    // any kind holds the answer back for 300 ms. Paths not named here must be numbers, or stoi
    // throws.
    TestServer server{[](const TestServer::Request& request) {
        // Begins like a proper PNG and breaks off after 50 bytes.
        if (request.path == "/broken.png") return TestServer::Answer{.body = Png(3).substr(0, 50)};
        if (request.path == "/page.png") return TestServer::Answer{.body = "<html>Please log in</html>"};
        if (request.path == "/gone.png") return TestServer::Answer{.status = 404};
        return TestServer::Answer{.body = Png(std::stoi(request.path.substr(1))),
                                  .afterMilliseconds = request.query.empty() ? 0 : 300};
    }};
    std::unique_ptr<engine::Application> app;
    TextureSetComponent* textures = nullptr;
};

}  // namespace

TEST_F(TextureSetTest, APictureIsFetchedOnceForAllAndKept) {
    RawPicture &one = NewImage(), &two = NewImage();
    EXPECT_GT(SetTextureExtensions::SetTextureByNetwork(one, server.Address("/7"), "seven"), 0);
    Frames(4);
    EXPECT_EQ(WidthOf(one), 7);
    // 0 means that no request was needed: the texture is there and shown at once.
    EXPECT_EQ(SetTextureExtensions::SetTextureByNetwork(two, server.Address("/7")), 0);
    EXPECT_EQ(two.texture, one.texture);
    EXPECT_EQ(textures->UseCount(), 2);
    one.texture = nullptr;
    two.Owner().Destroy();
    Frames(70);
    EXPECT_EQ(textures->UseCount(), 0);

    Begin();  // the next run has it from the player's folder
    RawPicture& later = NewImage();
    SetTextureExtensions::SetTextureByFileSystem(later, "seven");
    EXPECT_EQ(WidthOf(later), 7);
    // An unknown key leaves the shown picture as it is.
    SetTextureExtensions::SetTextureByFileSystem(later, "nothing");
    EXPECT_EQ(WidthOf(later), 7);
    // One request served both runs; the second read the picture back under its key, "seven".
    EXPECT_EQ(server.Seen().size(), 1u);
}

TEST_F(TextureSetTest, WhatIsNoPictureIsNeitherShownNorKept) {
    for (const char* path : {"/broken.png", "/page.png", "/gone.png"}) {
        SCOPED_TRACE(path);
        RawPicture &image = NewImage(), &cleared = NewImage();
        // Both begin with a picture because the two calls differ when they fail: the first keeps
        // the old one, the async one leaves the image empty.
        image.texture = cleared.texture = engine::Texture::White();
        SetTextureExtensions::SetTextureByNetwork(image, server.Address(path), "key");
        SetTextureExtensions::SetTextureByNetworkAsync(cleared, server.Address(path), "key");
        Frames(5);
        EXPECT_EQ(image.texture, engine::Texture::White());
        EXPECT_EQ(cleared.texture, nullptr);
        EXPECT_FALSE(textures->HasFile("key"));
        EXPECT_EQ(textures->UseCount(), 0);
        EXPECT_GT(SetTextureExtensions::SetTextureByNetwork(image, server.Address(path)), 0) << "it asks again";
    }
}

TEST_F(TextureSetTest, OnlyTheNewestWishOfAnImageIsShown) {
    RawPicture &image = NewImage(), &removed = NewImage();
    // The answer to the older wish comes last, 300 ms late, and must not replace the picture 4
    // wide.
    SetTextureExtensions::SetTextureByNetwork(image, server.Address("/3?slow"));
    SetTextureExtensions::SetTextureByNetwork(image, server.Address("/4"));
    const int id = SetTextureExtensions::SetTextureByNetwork(removed, server.Address("/5"));
    Frames(2);  // its answer is there, and not yet told
    SetTextureExtensions::RemoveNetworkTexture(removed, id);
    Frames(60);
    EXPECT_EQ(WidthOf(image), 4);
    EXPECT_EQ(removed.texture, nullptr);
    // Only the image that shows /4 counts; pictures that were fetched but not shown have no user.
    EXPECT_EQ(textures->UseCount(), 1);
    EXPECT_EQ(SetTextureExtensions::SetTextureByNetwork(removed, server.Address("/3?slow")), 0) << "it was kept";
    EXPECT_EQ(SetTextureExtensions::SetTextureByNetwork(removed, server.Address("/5")), 0) << "it was kept, too";
}

TEST_F(TextureSetTest, TheStoreGrows) {
    for (int i = 1; i <= 9; ++i) EXPECT_TRUE(textures->SaveTexture(std::to_string(i), Png(i)));
    // Saving doesn't look at the content, so this succeeds; only showing it below finds no
    // picture.
    EXPECT_TRUE(textures->SaveTexture("large", std::string(200'000, 'x')));
    // Just one of the two files may exist, whichever it is: growing must leave no second store
    // behind and not lose the only one.
    EXPECT_EQ(engine::Files::Exists(Store("TextureFileSystem")), !engine::Files::Exists(Store("TextureFileSystemNew")));
    Begin();
    for (int i = 1; i <= 9; ++i) {
        RawPicture& image = NewImage();
        SetTextureExtensions::SetTextureByFileSystem(image, std::to_string(i));
        EXPECT_EQ(WidthOf(image), i);
    }
    RawPicture& image = NewImage();
    SetTextureExtensions::SetTextureByFileSystem(image, "large");
    EXPECT_EQ(image.texture, nullptr) << "no picture";
}

TEST_F(TextureSetTest, AssetsAreSharedAndFreed) {
    const std::string path = engine::Program::PersistentFolder() + "/textures";
    engine::Files::Write(path + "/Art/wall.png", Png(9));
    engine::Files::Write(path + "/Art/words.txt", "");
    GameEntry::Resource().Index().AddFolder(path);
    RawPicture &image = NewImage(), &other = NewImage();
    SetTextureExtensions::SetTexture(image, "Art/wall.png");
    SetTextureExtensions::SetTexture(other, "Art/words.txt");
    Frames(1);
    EXPECT_EQ(WidthOf(image), 9);
    EXPECT_EQ(other.texture, nullptr);
    const std::string text = SetTextureExtensions::TextureToBase64(*image.texture, TextureTypeEnum::PNG);
    // Eight characters of Base64 hold six bytes, here the start of the signature that every PNG
    // file has.
    EXPECT_EQ(text.substr(0, 8), "iVBORw0K");
    EXPECT_EQ(SetTextureExtensions::DeCompress(*image.texture)->Width(), 9);

    // The order matters, as each step lets go of what the next one frees: first the image, then
    // the component's use, then the pool, then the asset itself.
    image.texture = nullptr;
    Frames(70);
    GameEntry::ObjectPool().ReleaseAllUnused();
    GameEntry::Resource().UnloadUnused();
    EXPECT_EQ(GameEntry::Resource().LoadedCount(), 0u);
    engine::Files::Delete(path);
}
