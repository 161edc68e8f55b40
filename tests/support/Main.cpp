// The start of every test program.
#include <gmock/gmock.h>
#include <stdlib.h>

#include <filesystem>

#ifdef __SANITIZE_ADDRESS__
// The graphics driver keeps some memory to the end, and its callers unload it before the sanitizer can tell whose it is.
extern "C" int dlclose(void*) { return 0; }
extern "C" const char* __lsan_default_suppressions() { return "leak:libGL\nleak:libEGL\nleak:_dri.so\nleak:libLLVM\n"; }
#endif

int main(int count, char** words) {
    testing::InitGoogleMock(&count, words);
    // Tests run side by side, each in a process of its own: so each gets its own folder for temporary files.
    std::string folder = (std::filesystem::temp_directory_path() / "brimtal-tests-XXXXXX").string();
    if (!mkdtemp(folder.data())) return 1;
    setenv("TMPDIR", folder.c_str(), 1);
    setenv("TEST_TMPDIR", folder.c_str(), 1);
    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
    return result;
}
