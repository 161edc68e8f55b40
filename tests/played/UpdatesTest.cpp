// An update that the game can't read: the player hears of it once, and plays on without it.
#include <gmock/gmock.h>

#include "boot/launch/GameEntryMain.h"
#include "boot/launch/ZorvSettingsUtils.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "played/PlayedGame.h"
#include "support/UpdateServer.h"

using engine::Remote;

namespace {

class UpdatesTest : public tests::PlayedGame {
protected:
    // Ends the game that runs before the next Application is made. Mode and address have to be set
    // between the making of the Application and Begin, which starts the launch that uses them.
    // What an earlier start downloaded stays in the persistent folder, so calling this again plays
    // the next start of the same player.
    void StartWith(const UpdateServer& server) {
        End();
        app = std::make_unique<engine::Application>(engine::Application::Options{});
        boot::GameEntryMain::Resource().mode = engine::ResourceMode::Updatable;
        boot::ZorvSettingsUtils::ResourcesArea().InnerResourceSourceUrl = server.Address();
        boot::Launch::Begin();
    }
    /// Plays until he is asked or told something.
    std::string Message() {
        const std::string dialog = "UIInitRootForm/Trans_UIDialogForm";
        // The login button is tried in every frame, since a message may come before the login
        // screen or only after it. Gives up after 1800 frames and then returns "nothing", which no
        // expected text matches.
        const bool isAsked = app->FrameUntil(
            [&] {
                Remote::TryPress("UILoginForm/Btn_Login");
                return Remote::Find(dialog);
            },
            30 * 60);
        return isAsked ? Remote::Read(dialog + "/TxtM_Content") : "nothing";
    }
};

}  // namespace

TEST_F(UpdatesTest, WhoeverLeavesAtTheTitleKeepsTheUpdateUnlessItFallsThereAtOnce) {
    constexpr int Fallen = 10, Read = 150;  // frames
    for (const int frames : {Read, Fallen}) {
        Offer offer;
        offer.AddAsset("Assets/Zorv/new.txt", "new");
        const UpdateServer server(offer);
        for (int start = 1; start <= 5; ++start) {
            SCOPED_TRACE(testing::Message() << frames << " frames, start " << start);
            StartWith(server);
            // Agrees to each dialog on the way and stops at the title, with the login button ready
            // but not pressed.
            ASSERT_TRUE(app->FrameUntil(
                [] {
                    Remote::TryPress("UIInitRootForm/Trans_UIDialogForm/Btn_Sure");
                    return Remote::CanPress("UILoginForm/Btn_Login");
                },
                30 * 60));
            Frames(frames);
            // After 150 frames at the title the asset is there at all five starts. After 10 it is
            // there at starts 1 to 3 and gone at 4 and 5.
            EXPECT_EQ(boot::GameEntryMain::Resource().Exists("Assets/Zorv/new.txt"), frames == Read || start <= 3);
            app->Quit();
        }
        // The next round must begin without the update of this one.
        engine::Files::Delete(engine::Program::PersistentFolder() + "/Updates");
    }
}

TEST_F(UpdatesTest, WhatTheGameCantReadIsToldOnceAndLeftOut) {
    const std::string forms = "Assets/Zorv/AssetsHotfix/BusinessAssets/UI/UIForms/";
    // A table, the form of the title itself, and a form that is needed only after the login.
    for (const std::string& bad :
         {std::string("zorv_tbcard"), forms + "UILogin/UILoginForm.prefab", forms + "UIDomain/UIDomainForm.prefab"}) {
        SCOPED_TRACE(bad);
        Offer offer;
        if (bad.starts_with("Assets")) {
            // Breaks off within a tag, so it can't be read as a layout.
            offer.AddAsset(bad, "<form name=");
        } else {
            offer.AddTable(bad, "nothing that a table could be");
        }
        const UpdateServer server(offer);
        StartWith(server);
        EXPECT_THAT(Message(), testing::HasSubstr("更新文件大小"));
        Frames(60);
        Remote::Press("UIInitRootForm/Trans_UIDialogForm/Btn_Sure");
        // Lets the answered dialog go, or Message would read the same one again.
        Frames(3);
        EXPECT_THAT(Message(), testing::HasSubstr("更新无法使用"));

        // The server still offers the same update, yet this start must reach the main scene and a
        // domain form that can be used.
        StartWith(server);
        PlayTo("ProcedureMainScene");
        EXPECT_TRUE(app->FrameUntil([] { return Remote::CanPress("UIDomainForm/Btn_StartGame"); }, 600));
        engine::Files::Delete(engine::Program::PersistentFolder() + "/Updates");
    }
}
