/*
 * Keeps many named files inside one file on disk and checks what survives limits, rewriting and
 * damage. A FileSystem made with two counts starts a container with those limits, and one made
 * from the path alone opens what is there. The tests close or damage the container in between, so
 * what they read back has really been stored. A last test covers Base64 text.
 */
#include "engine/files/FileSystem.h"

#include <gmock/gmock.h>

#include "engine/core/Error.h"
#include "engine/data/Base64.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

using namespace engine;
using testing::ElementsAre;

namespace {

std::string FilePath() {
    return Program::PersistentFolder() + "/many.dat";
}

}  // namespace

// There is room for 3 files and 4 blocks. "../a" takes one block and "b", one byte too long for a
// single block, takes two; "c" would need two more, which makes 5. Names are mere keys here, so
// "../a" leads nowhere.
TEST(FileSystemTest, ManyFilesLieInOne) {
    {
        FileSystem files(FilePath(), 3, 4);
        EXPECT_TRUE(files.WriteFile("../a", "first"));
        EXPECT_TRUE(files.WriteFile("b", std::string(FileSystem::BlockSize + 1, 'b')));
        EXPECT_TRUE(files.WriteFile("../a", "second"));
        EXPECT_FALSE(files.WriteFile("c", std::string(FileSystem::BlockSize + 1, 'c'))) << "no blocks left";
        EXPECT_TRUE(files.WriteFile("c", ""));
        EXPECT_FALSE(files.WriteFile("d", "")) << "too many files";
        // Writes 200,000 bytes in all, of which only the last 100 still count. The size check
        // below fails if replaced content is kept for good.
        for (int i = 0; i < 2000; ++i) ASSERT_TRUE(files.WriteFile("c", std::string(100, static_cast<char>(i))));
    }
    EXPECT_LT(Files::Size(FilePath()), 12 * FileSystem::BlockSize) << "what was replaced goes in the end";
    FileSystem files(FilePath());
    EXPECT_THAT(files.FileNames(), ElementsAre("../a", "b", "c"));
    EXPECT_EQ(files.MaxFileCount(), 3);
    EXPECT_EQ(files.ReadFile("../a"), "second");
    EXPECT_EQ(files.ReadFile("b"), std::string(FileSystem::BlockSize + 1, 'b'));
    EXPECT_EQ(files.ReadFile("none"), std::nullopt);
}

TEST(FileSystemTest, DamageCostsOnlyWhatItHits) {
    const auto write = [] {
        FileSystem files(FilePath(), 9, 9);
        files.WriteFile("a", "aaaaaaaa");
        files.WriteFile("b", "bbbbbbbb");
        // Read while the FileSystem is still open, so it holds only what WriteFile itself has
        // already put on disk.
        return Files::Read(FilePath());
    };
    const std::string whole = write();
    // Cuts off 1 to 14 bytes. The content of "b" is 8 bytes long, so the cuts fall in its content
    // and in what is stored around it, and "a" must survive them all.
    for (std::size_t length = whole.size() - 1; length > whole.size() - 15; --length) {
        Files::Write(FilePath(), whole.substr(0, length));  // it died while writing the second one
        FileSystem files(FilePath());
        EXPECT_THAT(files.FileNames(), ElementsAre("a"));
        EXPECT_TRUE(files.WriteFile("c", "c"));
        // Opened anew to see that the torn rest of "b" does not hide what was written after it.
        EXPECT_THAT(FileSystem(FilePath()).FileNames(), ElementsAre("a", "c"));
    }
    std::string damaged = whole;
    damaged[damaged.find("aaaa")] = 'x';
    Files::Write(FilePath(), damaged);
    FileSystem files(FilePath());
    EXPECT_EQ(files.ReadFile("a"), std::nullopt);
    EXPECT_FALSE(files.HasFile("a"));
    EXPECT_EQ(files.ReadFile("b"), "bbbbbbbb");
    Files::Write(FilePath(), "something else");
    EXPECT_THROW(FileSystem{FilePath()}, Error);
}

TEST(FileSystemTest, BytesBecomeText) {
    // One, two and three bytes give two, one and no padding signs. The last case has bytes above
    // 127, which must not be taken as negative numbers.
    for (const auto& [bytes, text] :
         {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xff\xfe\xfd!", "//79IQ=="}}) {
        EXPECT_EQ(ToBase64(bytes), text);
    }
}
