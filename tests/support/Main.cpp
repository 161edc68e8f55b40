// The start of every test program.
#include <gmock/gmock.h>
#include <stdlib.h>

#include <filesystem>

int main(int count, char** words) {
    testing::InitGoogleMock(&count, words);
    // Tests run side by side, each in a process of its own: so each gets its own folder for temporary files.
    std::string folder = (std::filesystem::temp_directory_path() / "brimtal-tests-XXXXXX").string();
    if (!mkdtemp(folder.data())) return 1;
    setenv("TMPDIR", folder.c_str(), 1);
    setenv("TEST_TMPDIR", folder.c_str(), 1);
    setenv("XDG_DATA_HOME", folder.c_str(), 1);  // never the player's own saves
    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
    return result;
}
