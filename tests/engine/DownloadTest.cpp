/*
 * Fetches files from a local server through DownloadComponent and checks the reported events,
 * their order and what is left on disk. The fixture writes each event into said as a line of text,
 * and the tests run frames until enough lines are there, because nothing is reported before a
 * frame has run. Each test runs twice, headless and in real time, with a folder that carries the
 * process id.
 */
#include "engine/net/DownloadComponent.h"

#include <gmock/gmock.h>

#include <unistd.h>

#include <filesystem>

#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"
#include "support/TestServer.h"

using namespace engine;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class DownloadTest : public testing::TestWithParam<bool> {
protected:
    DownloadTest() {
        Files::Delete(folder);
        auto& events = Get<EventComponent>();
        events.Subscribe<DownloadStarted>(On([this](const Value&, const std::shared_ptr<DownloadStarted>& event) {
            ++running;
            most = std::max(most, running);
            // A start puts the word first and an end puts the tag first, as in "start /a" and "/a
            // 3", so the two can't be confused.
            said.push_back("start " + event->tag.As<std::string>());
        }));
        events.Subscribe<DownloadSucceeded>(On([this](const Value&, const std::shared_ptr<DownloadSucceeded>& event) {
            --running;
            said.push_back(event->tag.As<std::string>() + " " + std::to_string(event->length));
        }));
        events.Subscribe<DownloadFailed>(On([this](const Value&, const std::shared_ptr<DownloadFailed>& event) {
            --running;
            said.push_back(event->tag.As<std::string>() + " " + event->message);
        }));
    }
    ~DownloadTest() override {
        // One test sets a hook that refers to its own local counter. It has to go before Files is
        // used again, as that counter no longer exists.
        Files::BeforeEachStep({});
        Files::Delete(folder);
    }

    // The name begins with a slash, so "/a" is saved as new/a in the folder. It is the tag as
    // well, by which the events tell the downloads apart.
    int Add(const std::string& name) {
        return Get<DownloadComponent>().AddDownload(folder + "/new" + name, server.Address(name), name);
    }
    // A download that runs to its end gives two lines, so four of them need a count of 8. It
    // returns as soon as the count is reached and doesn't wait for surplus lines. In real time the
    // sleep gives the server about three seconds over the 3000 frames.
    bool Until(std::size_t count) {
        const auto enough = [&] { return said.size() >= count; };
        for (int i = 0; i < 3000 && !enough(); ++i) {
            app.Frame();
            if (!GetParam()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return enough();
    }

    Application app{{.headless = GetParam()}};
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("brimtal-downloads" + std::to_string(getpid()))).string();
    TestServer server{TestServer::Files{
        {"/a", "aaa"}, {"/b", std::string(100'000, 'b')}, {"/c", "c"}, {"/d", "dd"}, {"/e", "e"}, {"/empty", ""}}};
    std::vector<std::string> said;
    // A removed download reports no end and stays counted in running, so most is meaningful just
    // where nothing is removed.
    int running = 0, most = 0;
};

}  // namespace

TEST_P(DownloadTest, FilesAppearWhenTheyAreWhole) {
    Files::Write(folder + "/new/empty", "old");
    for (const char* name : {"a", "empty"}) {
        // Remains of an earlier run must neither get into the new files nor stay behind; the list
        // of the folder below shows no .part.
        Files::Write(folder + "/new/" + name + ".part", "left by a run that was killed");
    }
    int flushes = 0;
    Files::BeforeEachStep([&flushes](Files::WriteStep step) { flushes += step == Files::WriteStep::Flush; });
    for (const char* name : {"/a", "/empty", "/none", "/b"}) Add(name);
    // Adding alone reports nothing, even for downloads that can begin at once.
    EXPECT_THAT(said, ElementsAre());
    ASSERT_TRUE(Until(8));
    EXPECT_THAT(said, UnorderedElementsAre("start /a", "start /b", "start /empty", "start /none", "/a 3", "/b 100000",
                                           "/empty Received no data in response", "/none HTTP/1.1 404 Not Found"));
    EXPECT_EQ(Files::Read(folder + "/new/a"), "aaa");
    // An empty answer counts as a failure, so the file that was there before keeps its content.
    EXPECT_EQ(Files::Read(folder + "/new/empty"), "old");
    EXPECT_THAT(Files::List(folder, true), ElementsAre(folder + "/new/a", folder + "/new/b", folder + "/new/empty"));
    EXPECT_GT(Get<DownloadComponent>().CurrentSpeed(), 100'000);
    EXPECT_EQ(flushes, 0) << "a thousand files would hold up the game for seconds";
}

TEST_P(DownloadTest, OneFileIsFetchedOnceAtATime) {
    auto& downloads = Get<DownloadComponent>();
    // All four share one target, so they take turns in the order they were added, even the same
    // address twice. The last one, /d, decides what the file holds.
    for (const char* name : {"/b", "/a", "/b", "/d"}) downloads.AddDownload(folder + "/x", server.Address(name), name);
    ASSERT_TRUE(Until(8));
    EXPECT_EQ(most, 1);
    EXPECT_THAT(said,
                ElementsAre("start /b", "/b 100000", "start /a", "/a 3", "start /b", "/b 100000", "start /d", "/d 2"));
    EXPECT_EQ(Files::Read(folder + "/x"), "dd");
}

TEST_P(DownloadTest, ThreeAtATimeAndWithoutRemovedOnes) {
    for (const char* name : {"/a", "/b", "/c"}) Add(name);
    const int waiting = Add("/d");
    Add("/e");
    auto& downloads = Get<DownloadComponent>();
    // Numbers count from 1 in the order of adding, so 1 is /a and 5 is /e, which still waits
    // behind the first three. A second removal or an unknown number gives false.
    EXPECT_TRUE(downloads.RemoveDownload(1));
    EXPECT_TRUE(downloads.RemoveDownload(5));
    EXPECT_FALSE(downloads.RemoveDownload(5));
    EXPECT_FALSE(downloads.RemoveDownload(99));
    // Four starts and three ends make 7. The start of /a is still reported although it was removed
    // before the first frame; its end is not, and /e doesn't start at all.
    ASSERT_TRUE(Until(7));
    // Until stops at the seventh line, so a few more frames give an unwanted eighth the chance to
    // show up.
    for (int i = 0; i < 5; ++i) app.Frame();
    EXPECT_THAT(said,
                UnorderedElementsAre("start /a", "start /b", "start /c", "start /d", "/b 100000", "/c 1", "/d 2"));
    EXPECT_EQ(waiting, 4);
    EXPECT_FALSE(Files::Exists(folder + "/new/a"));
}

TEST_P(DownloadTest, ADamagedFileIsAFailedDownload) {
    Files::Write(folder + "/a", "old");
    auto& downloads = Get<DownloadComponent>();
    // The server sends "aaa" but the checksum belongs to "aab", so the download fails and the old
    // file stays.
    downloads.AddDownload(folder + "/a", server.Address("/a"), "/a", HasCrc32(Crc32("aab")));
    downloads.AddDownload(folder + "/c", server.Address("/c"), "/c", HasMd5(Md5("c")));
    downloads.AddDownload(folder + "/d", server.Address("/d"), "/d", HasCrc32(Crc32("dd")));
    ASSERT_TRUE(Until(6));
    EXPECT_THAT(
        said, UnorderedElementsAre("start /a", "start /c", "start /d", "/a The file arrived damaged", "/c 1", "/d 2"));
    EXPECT_EQ(Files::Read(folder + "/a"), "old");
    EXPECT_THAT(Files::List(folder), ElementsAre(folder + "/a", folder + "/c", folder + "/d"));
}

TEST_P(DownloadTest, AnAnswerWithoutEndIsGivenUp) {
    const TestServer endless([](const TestServer::Request& request) {
        return TestServer::Answer{.body = std::string(1'000'000, 'x'), .withoutLength = request.path == "/stream"};
    });
    for (const char* name : {"/whole", "/stream"}) {
        DownloadRules rules;
        // One byte less than the body. For /whole the length is announced, for /stream it isn't,
        // so there the limit has to hold by counting what arrives.
        rules.mostBytes = 999'999;
        Get<DownloadComponent>().AddDownload(folder + name, endless.Address(name), name, rules);
    }
    ASSERT_TRUE(Until(4));
    EXPECT_THAT(said, UnorderedElementsAre("start /whole", "start /stream", "/whole The answer is too long",
                                           "/stream The answer is too long"));
    EXPECT_THAT(Files::List(folder), ElementsAre());
}

TEST_P(DownloadTest, AFolderThatIsLockedMeanwhileHoldsNothingUp) {
    const TestServer slow(
        [](const TestServer::Request&) { return TestServer::Answer{.body = "a", .afterMilliseconds = 5000}; });
    Get<DownloadComponent>().AddDownload(folder + "/a", slow.Address("/a"), "/a");
    // The answer takes five seconds, so the download is still open here. Waiting for the .part
    // makes sure that there is a file to remove once the folder is locked.
    ASSERT_TRUE(app.FrameUntil([&] { return Files::Exists(folder + "/a.part"); }, 1'000'000));
    std::filesystem::permissions(folder, std::filesystem::perms(0555));
    const uid_t user = geteuid();
    // Root may write in spite of the permissions, so it takes on another user for the call; other
    // users keep their own id. The id is put back before the permissions, so that the fixture can
    // delete the folder.
    ASSERT_EQ(seteuid(user == 0 ? 65534 : user), 0) << "no lock stops root";
    EXPECT_NO_THROW(Get<DownloadComponent>().RemoveAllDownloads());
    ASSERT_EQ(seteuid(user), 0);
    std::filesystem::permissions(folder, std::filesystem::perms(0755));
}

INSTANTIATE_TEST_SUITE_P(Both, DownloadTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Headless" : "RealTime"; });
