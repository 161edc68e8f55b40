/*
 * Checks the file helpers of the launch: sizes as text, version lists in XML, paths made from
 * remote addresses, and making, finding, hashing and loading files. The first two tests are plain
 * calls. The others share a fixture with an application, whose frames the last test needs, because
 * a load reports to its callbacks only while frames run.
 */
#include "boot/util/FileUtils.h"

#include <gmock/gmock.h>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

using namespace boot;
using engine::Files;
using engine::Program;
using testing::ElementsAre;

TEST(FileUtilsTest, SizesAsText) {
    constexpr std::int64_t tera = 1ll << 40;
    struct Case {
        std::int64_t bytes;
        const char *longForm, *shortForm;
    };
    // The long form stops at GB and the short one goes on to EB. So 1 << 40 bytes are 1024.00 GB
    // or 1.00 TB, and tera << 22, which is 1 << 62, makes 4294967296.00 GB or 4.00 EB.
    for (const Case& each :
         {Case{0, "0 Bytes", "0 Bytes"}, Case{1023, "1023 Bytes", "1023 Bytes"}, Case{1024, "1.00 KB", "1.00 KB"},
          Case{1536, "1.50 KB", "1.50 KB"}, Case{1 << 20, "1.00 MB", "1.00 MB"}, Case{3 << 29, "1.50 GB", "1.50 GB"},
          Case{tera, "1024.00 GB", "1.00 TB"}, Case{tera << 22, "4294967296.00 GB", "4.00 EB"}}) {
        EXPECT_EQ(FileUtils::GetLengthString(each.bytes), each.longForm);
        EXPECT_EQ(FileUtils::GetByteLengthString(each.bytes), each.shortForm);
    }
}

TEST(FileUtilsTest, ReadsAVersionList) {
    std::string version;
    // The version is the root's first attribute, whatever its name. Element names match in any
    // case, but attribute names don't: HashCode="9" leaves the hash of k/b empty. Of two entries
    // for k/a the first one stays.
    const auto infos = FileUtils::AnalyConfigXml(R"(<?xml version="1.0"?><!-- made --><Root anything="7" other="8">
        <FileVersion name="a.bytes" file="k/a" hashCode="-5" size="3" nameWithoutExtension="a" extension=".bytes"/>
        <fileversion file="k/b" HashCode="9"/><FileVersion name="second" file="k/a"/><Other file="k/c"/>text</Root>)",
                                                 version);
    EXPECT_EQ(version, "7");
    ASSERT_EQ(infos.size(), 2u);
    EXPECT_EQ(infos.at("k/a")->Name, "a.bytes");
    EXPECT_EQ(infos.at("k/a")->HashCode, "-5");
    EXPECT_EQ(infos.at("k/b")->HashCode, "");
    // Another root yields no entries and empties the version, so the 7 from the call before
    // doesn't linger.
    EXPECT_TRUE(FileUtils::AnalyConfigXml("<Other version='1'/>", version).empty());
    EXPECT_EQ(version, "");
    for (const char* bad : {"", "please log in", "<Root><FileVersion></Root>", "<Root>"}) {
        EXPECT_THROW(FileUtils::AnalyConfigXml(bad, version), engine::Error) << bad;
    }
}

class FileUtilsFolderTest : public testing::Test {
protected:
    engine::Application app{{}};
};

TEST_F(FileUtilsFolderTest, RemoteNamesStayInTheirFolder) {
    const std::string folder = FileUtils::GetAssetBundleLocalFilePath();
    EXPECT_TRUE(folder.ends_with("/Android"));
    EXPECT_EQ(FileUtils::GetAssetBundleLocalPathByUrl("https://a/b/c.bin"), folder + "/c.bin");
    EXPECT_EQ(FileUtils::GetLocalFileNameWithoutExtension("https://a/b/c.bin"), "c");
    // None of these ends in a plain file name: the last parts are empty, climb up, or hold a
    // backslash or a colon. The answer is an empty path, not one outside the folder.
    for (const char* bad : {"", "https://a/..", "https://a/..\\..\\x", "https://a/C:x", "https://a/"}) {
        EXPECT_EQ(FileUtils::GetAssetBundleLocalPathByUrl(bad), "") << bad;
        EXPECT_EQ(FileUtils::GetLocalPathByUri(bad), "") << bad;
    }
}

TEST_F(FileUtilsFolderTest, MakesAndFindsFiles) {
    const std::string folder = Program::PersistentFolder() + "/found";
    // Nothing exists here yet, so the call without the flag fails. Once the next one has made the
    // file, false is enough, and each text is appended as a line of its own.
    EXPECT_FALSE(FileUtils::CreateFile(folder + "/b", false));
    EXPECT_TRUE(FileUtils::CreateFile(folder + "/b", true));
    EXPECT_TRUE(FileUtils::CreateFile(folder + "/b", "1", false));
    EXPECT_TRUE(FileUtils::CreateFile(folder + "/b", "2", false));
    EXPECT_TRUE(FileUtils::CreateFileByByte(folder + "/a/c", "abc", true));
    EXPECT_EQ(Files::Read(folder + "/b"), "1\n2\n");
    // Files directly in the folder come before those in its subfolders, though "a/c" would sort
    // before "b".
    EXPECT_THAT(FileUtils::FindFiles(folder, true), ElementsAre(folder + "/b", folder + "/a/c"));
    EXPECT_THAT(FileUtils::FindFiles(folder, false), ElementsAre(folder + "/b"));
    EXPECT_EQ(FileUtils::Md5ByPathName(folder + "/a/c"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(FileUtils::Md5ByPathName(folder + "/none"), "Error");
    Files::Delete(folder);
}

TEST_F(FileUtilsFolderTest, LoadsBytesAndReportsOnce) {
    const std::string path = Program::PersistentFolder() + "/list.txt";
    // The text starts with a UTF-8 byte order mark, which BinToUtf8 has to drop for "text!" to
    // come out.
    Files::Write(path, "\xEF\xBB\xBFtext");
    std::vector<std::string> said;
    LoadBytesCallbacks callbacks;
    callbacks.success = [&](const std::string&, const std::string& bytes, float, const engine::Value& data) {
        said.push_back(FileUtils::BinToUtf8(bytes) + data.As<std::string>());
    };
    callbacks.failure = [&](const std::string&, const std::string& error, const engine::Value&) {
        said.push_back(error);
    };
    Detach(FileUtils::LoadBytesCo(Program::AddressOf(path), callbacks, "!"));
    Detach(FileUtils::LoadBytesCo(Program::AddressOf(path + "x"), callbacks));
    // Starting the loads reports nothing yet. Two frames later each has reported once, and the
    // missing local file reads like an answer from a web server.
    EXPECT_THAT(said, ElementsAre());
    app.Frame();
    app.Frame();
    EXPECT_THAT(said, ElementsAre("text!", "HTTP/1.1 404 Not Found"));
}
