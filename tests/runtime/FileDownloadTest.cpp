/*
 * Runs file size queries and downloads against a small local server and compares the reports that
 * come back. Requests are queued on a FileDownloadComponent, Frames lets the application work on
 * them, and the callbacks append short texts to one shared list. The order of that list therefore
 * also shows the order in which the requests were finished.
 */
#include "runtime/assets/FileDownloadComponent.h"

#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "support/AppTest.h"
#include "support/TestServer.h"

using namespace runtime;
using engine::Files;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class FileDownloadTest : public tests::AppTest {
protected:
    // The folder is emptied before each test, since a file left from an earlier one would count as
    // already fetched. The manager is added here, ahead of the component that each test adds
    // itself.
    FileDownloadTest() {
        Files::Delete(folder);
        app.Framework().Add<FileDownloadManager>();
    }
    ~FileDownloadTest() override { Files::Delete(folder); }

    OnFilesSizeCallback SaySize(std::string word) {
        return [this, word](const std::shared_ptr<FileSizeArgs>& args) {
            said.push_back(word + " " + std::to_string(args->CurrentLength));
            error = args->ErrorMessage;
        };
    }
    OnFileDownloadEvent Say(std::string word) {
        return [this, word](const std::shared_ptr<FileDownloadArgs>& args) {
            said.push_back(word + " " + std::to_string(args->CurrentLength) + "/" + std::to_string(args->TotalLength));
            error = args->ErrorMessage;
        };
    }
    // Counts the HEAD requests for one path, which are the size questions; downloads of the same
    // path don't disturb the number.
    int Asked(const std::string& path) {
        int count = 0;
        for (const auto& request : server.Seen()) count += request.path == path && request.method == "HEAD";
        return count;
    }

    const std::string folder = engine::Program::PersistentFolder() + "/fetched";
    TestServer server{TestServer::Files{{"/a.bin", "aaa"}, {"/b.bin", "bbbb"}, {"/c.bin", "c"}}};
    std::vector<std::string> said;
    std::string error;
};

}  // namespace

TEST_F(FileDownloadTest, ASizeIsReportedOnceAndAsAFailureWhenAnAddressGaveNone) {
    auto& files = app.Framework().Add<FileDownloadComponent>();
    files.GetAllFileSize(
        {server.Address("/a.bin"), server.Address("/no"), server.Address("/none"), server.Address("/b.bin")},
        SaySize("size"), SaySize("failed"));
    files.GetAllFileSize(server.Address("/none"), 0, true, SaySize("size"), SaySize("once"));
    files.GetAllFileSize(server.Address("/a.bin"), SaySize("size"), SaySize("failed"));
    Frames(40);
    // The first set adds up what it did learn, 3 + 4 = 7, and still reports failure because two
    // addresses gave no size.
    EXPECT_THAT(said, ElementsAre("failed 7", "once 0", "size 3"));
    EXPECT_EQ(Asked("/no"), 3);
    // Three tries come from the set above and one from the single request, whose count of 0 allows
    // no repeat.
    EXPECT_EQ(Asked("/none"), 4);
    // The message belongs to the last report, which was the successful one for a.bin.
    EXPECT_EQ(error, "");
}

TEST_F(FileDownloadTest, ASetIsFetchedOnceEvenIfASizeIsUnknown) {
    auto& files = app.Framework().Add<FileDownloadComponent>();
    files.AddFileDownload({server.Address("/a.bin"), server.Address("/b.bin"), server.Address("/c.bin")}, folder,
                          Say("done"), Say("now"), Say("failed"));
    Frames(30);
    // The sizes 3, 4 and 1 are summed to 8 before the first report, and progress grows by one
    // whole file at a time.
    EXPECT_THAT(said, ElementsAre("now 3/8", "now 7/8", "now 8/8", "done 8/8"));
    EXPECT_EQ(Files::Read(folder + "/b.bin"), "bbbb");

    said.clear();
    files.AddFileDownload({server.Address("/a.bin"), server.Address("/no"), server.Address("/none")}, folder,
                          Say("done"), {}, Say("failed"));
    Frames(40);
    ASSERT_EQ(said.size(), 1u) << "two unknown sizes, one set, one report";
    EXPECT_THAT(said[0], HasSubstr("failed"));
    EXPECT_EQ(error, "HTTP/1.1 404 Not Found");

    said.clear();
    // The file is already in the folder from the first set, so there is nothing to fetch: the
    // result is 0 and no callback runs.
    EXPECT_EQ(files.AddFileDownloadWithoutLocalFile({server.Address("/a.bin")}, folder, Say("done"), {}, {}), 0);
    // An empty set still gets a number of its own and reports done once, with both lengths 0.
    EXPECT_NE(files.AddFileDownload(UrlPaths(), Say("done"), {}, {}), 0);
    Frames(10);
    EXPECT_THAT(said, ElementsAre("done 0/0"));
}

TEST_F(FileDownloadTest, AServerNeedNotSayHowLongAFileIs) {
    TestServer vague(
        [](const TestServer::Request&) { return TestServer::Answer{.body = "abc", .withoutLength = true}; });
    app.Framework().Add<FileDownloadComponent>().AddFileDownload({vague.Address("/x")}, folder, Say("done"), {}, {});
    Frames(20);
    // Without a stated length the total stays 0, yet the three bytes received are counted and the
    // download succeeds.
    EXPECT_THAT(said, ElementsAre("done 3/0"));
}

TEST_F(FileDownloadTest, RefusesSetsThatCantBeRight) {
    auto& files = app.Framework().Add<FileDownloadComponent>();
    const std::string a = server.Address("/a.bin");
    // Refused are one address given twice, a list of targets shorter than the list of addresses,
    // and file names that would lead out of the folder.
    EXPECT_THROW(files.AddFileDownload({a, a}, folder, {}, {}, {}), engine::Error);
    EXPECT_THROW(files.AddFileDownload({a}, std::vector<std::string>(), {}, {}, {}), engine::Error);
    EXPECT_THROW(files.AddFileDownload({server.Address("/..")}, folder, {}, {}, {}), engine::Error);
    EXPECT_THROW(files.AddFileDownload({server.Address("/..\\x")}, folder, {}, {}, {}), engine::Error);
    Frames(10);
    // The refusal comes before any request is sent, so not even a size was asked.
    EXPECT_THAT(server.Seen(), IsEmpty());
}

TEST_F(FileDownloadTest, ARemovedSizeRequestIsSilent) {
    auto& files = app.Framework().Add<FileDownloadComponent>();
    auto& manager = *app.Framework().Get<FileDownloadManager>();
    const int first = files.GetAllFileSize(server.Address("/a.bin"), 2, false, SaySize("first"), {});
    files.GetAllFileSize(server.Address("/b.bin"), 2, false, SaySize("second"), {});
    Frames(2);  // its address is being asked
    // Removing the task while its request is under way must silence its callback without holding
    // up the second one in the queue.
    manager.RemoveAllFileSizeTask(first);
    Frames(10);
    EXPECT_THAT(said, ElementsAre("second 4"));
}
