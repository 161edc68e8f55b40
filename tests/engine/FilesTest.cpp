/*
 * Checks that writing, setting aside, naming and packing files either works completely or fails
 * visibly. The fixture gives its tests an empty folder and removes it afterwards. Interrupted
 * writes are played by a hook that Files calls before each step of WriteWhole; this hook is shared
 * by the whole program and has to be cleared after use. The name, checksum and packing tests need
 * neither folder nor app.
 */
#include "engine/files/Files.h"

#include <gmock/gmock.h>

#include <atomic>
#include <thread>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/files/Pack.h"
#include "engine/files/Program.h"

using namespace engine;
using testing::ElementsAre;

namespace {

class FilesTest : public testing::Test {
protected:
    FilesTest() { Files::Delete(folder); }
    ~FilesTest() override {
        // Comes before the cleanup because the hook is not bound to this object: one that throws
        // would stay active for the tests that follow.
        Files::BeforeEachStep({});
        Files::Delete(folder);
    }
    Application app{{}};
    const std::string folder = Program::PersistentFolder() + "/files";
};

}  // namespace

TEST_F(FilesTest, AnInterruptedWriteLeavesTheOldContentOrTheNew) {
    using Step = Files::WriteStep;
    const std::string path = folder + "/save.dat";
    // The hook runs before its step, so dying at Rename still leaves the old file. FlushFolder
    // comes after the rename, which is why only there the new content is found.
    for (const auto& [dies, expected] :
         {std::pair{Step::Create, "old"}, std::pair{Step::Write, "old"}, std::pair{Step::Flush, "old"},
          std::pair{Step::Rename, "old"}, std::pair{Step::FlushFolder, "new content"}}) {
        Files::BeforeEachStep({});
        // From the second round on, this also writes over whatever the interrupted write of the
        // round before left behind.
        Files::WriteWhole(path, "old");
        Files::BeforeEachStep([dies = dies](Step step) {
            if (step == dies) throw std::runtime_error("the program dies here");
        });
        EXPECT_THROW(Files::WriteWhole(path, "new content"), std::runtime_error);
        EXPECT_EQ(Files::Read(path), expected) << "at step " << static_cast<int>(dies);
    }
    Files::BeforeEachStep({});
    Files::WriteWhole(path, "again");
    EXPECT_THAT(Files::List(folder), ElementsAre(path)) << "what an interrupted write left is used up";
}

TEST_F(FilesTest, AWriteThatFailsSaysSoAndKeepsTheOldFile) {
    const std::string path = folder + "/taken";
    Files::Write(path + "/inside", "a folder stands where the file should go");
    EXPECT_THROW(Files::WriteWhole(path, "x"), Error);
    // The listing goes into subfolders and finds just the one file, so the failed write has also
    // cleared away its own temporary file.
    EXPECT_THAT(Files::List(folder, true), ElementsAre(path + "/inside"));
    EXPECT_THROW(Files::Read(folder + "/missing"), Error);
}

TEST_F(FilesTest, TwoWritersOfOneFileWaitForEachOther) {
    const std::string path = folder + "/save.dat";
    Files::WriteWhole(path, "a");
    // Has to match the number of threads started below, since the reading loop runs until it
    // reaches zero.
    std::atomic<int> working = 2, failed = 0;
    const auto write = [&](char letter) {
        for (std::size_t length = 1; length <= 50; ++length) {
            try {
                Files::WriteWhole(path, std::string(length * 1000, letter));
            } catch (const Error&) {
                // Counted instead of thrown on, because an exception that leaves a thread's
                // function ends the whole program.
                ++failed;
            }
        }
        --working;
    };
    std::thread one(write, 'a'), other(write, 'b');
    int torn = 0;
    while (working) {
        const std::string content = Files::Read(path);
        // Whole content is one letter repeated, in a multiple of 1000 bytes. Anything empty, mixed
        // or of another length is half a write. The single "a" from the start is the exception
        // that the size check lets through.
        torn += content.empty() || content.find_first_not_of(content[0]) != std::string::npos ||
                (content.size() > 1 && content.size() % 1000);
    }
    one.join();
    other.join();
    EXPECT_EQ(failed, 0);
    EXPECT_EQ(torn, 0);
}

// The first damaged file must not be lost when the second is set aside, so the second gets a
// number: "a.damaged", then "a.damaged2".
TEST_F(FilesTest, DamagedFilesAreKeptApart) {
    const std::string path = folder + "/a";
    for (const char* content : {"1", "2"}) {
        Files::Write(path, content);
        Files::SetAside(path);
    }
    EXPECT_EQ(Files::Read(path + ".damaged"), "1");
    EXPECT_EQ(Files::Read(path + ".damaged2"), "2");
    EXPECT_FALSE(Files::Exists(path));
}

TEST(FileNameTest, OnlyNamesBelowTheirFolderMayComeFromData) {
    // Dots are fine as long as they are only part of a name, as in "a..b" or "..a/b".
    for (const char* good : {"a", "a/b.bytes", "zorv_tbcard.-123.bytes", "a..b", "..a/b", "a/./b", "名字.png"}) {
        EXPECT_TRUE(IsSafeFileName(good)) << good;
    }
    // A part that is exactly ".." is refused even in "a/..", which would not leave the folder.
    // Colons and backslashes are refused because they lead elsewhere on Windows.
    for (const std::string bad :
         {"", "/etc/passwd", "..", "../a", "a/../../b", "a/..", "C:/a", "c:a", "a\\b", "..\\a", "a\nb"}) {
        EXPECT_FALSE(IsSafeFileName(bad)) << bad;
    }
    // The length is given because a string made from the bare literal would end at the zero byte
    // and be just "a".
    EXPECT_FALSE(IsSafeFileName(std::string("a\0b", 3)));
}

TEST(PackTest, KnownSums) {
    EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Md5("The quick brown fox jumps over the lazy dog"), "9e107d9d372bb6826bd81d3542a419d6");
    // With 56 bytes, the end mark and the 8 bytes of length no longer fit into the 64-byte block
    // (56 + 1 + 8 = 65), so the padding needs a second one.
    EXPECT_EQ(Md5(std::string(56, 'a')), "3b0c8ac703f828b04c6c197006d17218");
    // The sum is returned signed, and this one has its top bit set, so it is a negative number.
    EXPECT_EQ(Crc32("123456789"), static_cast<std::int32_t>(0xcbf43926));
}

TEST(PackTest, PackedBytesComeBackOrFail) {
    std::string bytes;
    // Gives values from 0 to 250 that repeat every 251 bytes until i * i outgrows 32 bits, so
    // there is something to compress. The overflow is well defined because i is unsigned.
    for (unsigned i = 0; i < 100'000; ++i) bytes += static_cast<char>(i * i % 251);
    const std::string packed = Pack(bytes);
    EXPECT_LT(packed.size(), bytes.size());
    EXPECT_EQ(Unpack(packed), bytes);
    EXPECT_EQ(Unpack(Pack("")), "");
    EXPECT_THROW(Unpack(packed.substr(0, packed.size() - 3)), Error);
    EXPECT_THROW(Unpack("nonsense"), Error);
    EXPECT_THROW(Unpack(""), Error);
    // The limit is 1000 bytes and the content has 100,000, so sound data is refused as well if it
    // grows too large.
    EXPECT_THROW(Unpack(packed, 1000), Error) << "unpacks to more than allowed";
}
