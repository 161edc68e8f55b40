/*
 * Checks what a task brings when a request, a download, an asset or an entity is waited for.
 * Failed requests and downloads end with a result that carries the error, a failed asset load
 * throws when its result is taken, and an entity hidden too early gives an empty result. The
 * fixture subscribes to the engine's events before a wait begins, and the tests then play frames
 * until the tasks are done.
 */
#include "runtime/time/AwaitableExtensions.h"

#include <gmock/gmock.h>

#include "boot/util/ZorvWebRequestAgentHelper.h"
#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "engine/ui/Layouts.h"
#include "support/TestServer.h"

using namespace runtime;
using engine::Files;
using engine::TextAsset;
using testing::HasSubstr;

namespace {

// A kind that none of the added assets has.
struct Other : engine::Shared {};

class AwaitableExtensionsTest : public testing::Test {
protected:
    // Members are built before this body runs, so the Application is already there to subscribe
    // to.
    AwaitableExtensionsTest() { AwaitableExtensions::SubscribeEvent(); }
    // Has to stay above the resource reference, which is taken from the running Application.
    engine::Application app{{}};
    engine::ResourceComponent& resource = engine::Get<engine::ResourceComponent>();

    // Plays up to 100 frames until the task ends and returns the text of its error, or an empty
    // string if it succeeded.
    template <class T>
    std::string ErrorOf(const engine::Task<T>& task) {
        EXPECT_TRUE(app.FrameUntil([&] { return task.Done(); }, 100));
        try {
            task.Result();
        } catch (const std::exception& why) {
            return why.what();
        }
        return "";
    }
};

}  // namespace

TEST_F(AwaitableExtensionsTest, AFailedRequestIsAResult) {
    // Echoes the body with a "!" behind it, so "x" comes back as "x!" and an empty body as "!".
    // The path picks the status and the delay.
    TestServer server([](const TestServer::Request& request) {
        return TestServer::Answer{.status = request.path == "/bad" ? 500 : 200,
                                  .body = request.body + "!",
                                  .afterMilliseconds = request.path == "/late" ? 500 : 0};
    });
    auto& requests = engine::Get<engine::WebRequestComponent>();
    // Three agents can carry the three awaited requests at once, so the slow one doesn't hold up
    // the others.
    for (int i = 0; i < 3; ++i) requests.AddAgent<boot::ZorvWebRequestAgentHelper>();
    const auto good = AwaitableExtensions::AddWebRequestAsync(requests, server.Address("/"), engine::HttpBytes{"x"}, 7);
    const auto bad = AwaitableExtensions::AddWebRequestAsync(requests, server.Address("/bad"), {}, "mine");
    const auto late = AwaitableExtensions::AddWebRequestAsync(requests, server.Address("/late"));
    // Nobody awaits this one, and its answer must not end up in one of the three tasks.
    requests.AddWebRequest(server.Address("/"));  // somebody else's
    EXPECT_TRUE(app.FrameUntil([&] { return bad.Done(); }, 100));
    EXPECT_FALSE(late.Done());
    const auto answer = good.Result(), error = bad.Result();
    EXPECT_EQ(answer->Bytes, "x!");
    EXPECT_EQ(answer->UserData.As<int>(), 7);
    EXPECT_TRUE(error->IsError);
    // The server did send a body with its 500, but a failed request passes no bytes on.
    EXPECT_FALSE(error->Bytes);
    EXPECT_EQ(error->ErrorMessage, "HTTP/1.1 500 Internal Server Error");
    EXPECT_EQ(error->UserData.As<std::string>(), "mine");
    EXPECT_TRUE(app.FrameUntil([&] { return late.Done(); }, 100));
    EXPECT_EQ(late.Result()->Bytes, "!");
    // Another answer has come in since, and the older result must not have been filled anew with
    // it.
    EXPECT_EQ(answer->Bytes, "x!") << "a result that is held stays as it is";
}

TEST_F(AwaitableExtensionsTest, DownloadsEndWithAResultToo) {
    TestServer server(TestServer::Files{{"/a", "a"}});
    const std::string path = engine::Program::PersistentFolder() + "/awaited";
    auto& downloads = engine::Get<engine::DownloadComponent>();
    const auto good = AwaitableExtensions::AddDownloadAsync(downloads, path, server.Address("/a"));
    // The server has no "/b", so this download ends with a 404, as a result and without throwing.
    const auto bad = AwaitableExtensions::AddDownloadAsync(downloads, path + "2", server.Address("/b"));
    EXPECT_TRUE(app.FrameUntil([&] { return good.Done() && bad.Done(); }, 100));
    EXPECT_FALSE(good.Result()->IsError);
    EXPECT_EQ(Files::Read(path), "a");
    EXPECT_EQ(bad.Result()->ErrorMessage, "HTTP/1.1 404 Not Found");
    Files::Delete(path);
}

TEST_F(AwaitableExtensionsTest, AssetsOfAnotherKindOrMissingFailTheWait) {
    for (const char* name : {"a", "b"}) {
        resource.Index().Add(std::string("Assets/") + name, [name] { return std::make_shared<TextAsset>(name); });
    }
    const auto all = AwaitableExtensions::LoadAssetsAsync<TextAsset>(resource, {"Assets/b", "Assets/a"});
    app.Frame();
    // Results stand in the order of the names asked for, not in that of the index.
    EXPECT_EQ(all.Result().at(0)->text, "b");
    // With nothing to load the task is done at once, without a frame.
    EXPECT_TRUE(AwaitableExtensions::LoadAssetsAsync<TextAsset>(resource, {}).Done());
    EXPECT_EQ(ErrorOf(AwaitableExtensions::LoadAssetAsync<Other>(resource, "Assets/a")),
              "Load asset failure load type is TextAsset but asset type is Other.");
    // Of two missing assets the error names the one that stands first in the list.
    EXPECT_THAT(ErrorOf(AwaitableExtensions::LoadAssetsAsync<TextAsset>(resource,
                                                                        {"Assets/a", "Assets/first", "Assets/second"})),
                HasSubstr("first"));
}

TEST_F(AwaitableExtensionsTest, AnEntityMayBeHiddenAndShownAgainUnderItsId) {
    struct Figure : engine::EntityLogic {};
    engine::Get<engine::Layouts>().Add("Figure", "<object name=\"Figure\"/>");
    resource.Index().Add("Assets/Figure", [] { return engine::Get<engine::Layouts>().Get("Figure"); });
    auto& entities = engine::Get<engine::EntityComponent>();
    const auto show = [&] {
        return AwaitableExtensions::ShowEntityAsync(entities, 5, engine::EntityLogicType::Of<Figure>(), "Assets/Figure",
                                                    "Figures");
    };
    // While it loads, when it stands, and when it was shown in this very frame
    std::vector waits{show()};
    // The first round hides id 5 while it loads, which empties waits[0]. Ten frames later waits[1]
    // has its entity standing, and that is hidden in turn. The last round hides what waits[2]
    // asked for in the same frame, so waits[3] alone belongs to the entity that remains.
    for (const int frames : {0, 10, 0}) {
        for (int i = 0; i < frames; ++i) app.Frame();
        entities.HideEntity(5);
        waits.push_back(show());
    }
    ASSERT_TRUE(app.FrameUntil([&] { return std::ranges::all_of(waits, [](auto& wait) { return wait.Done(); }); }, 20));
    EXPECT_FALSE(waits[0].Result());
    EXPECT_FALSE(waits[2].Result());
    ASSERT_TRUE(waits[3].Result());
    EXPECT_EQ(waits[3].Result().Get(), entities.GetEntity(5));
}
