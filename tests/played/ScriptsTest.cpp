// Plays each script of this folder in the real game, without a window and in a save folder of its own.
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/files/Files.h"

using engine::Files;

namespace {

// gtest calls this while the suite is registered, before a test has run, so a new script becomes a
// test without a change here. A name loses its last four characters, "shop.txt" giving "shop", and
// GetParam() gets them back below; other files of the folder are passed over.
std::vector<std::string> Scripts() {
    std::vector<std::string> names;
    for (const std::string& path : Files::List(BRIMTAL_PLAYED)) {
        const std::string name = Files::NameOf(path);
        if (name.ends_with(".txt")) names.push_back(name.substr(0, name.size() - 4));
    }
    return names;
}

class ScriptsTest : public testing::TestWithParam<std::string> {};
// The script's name becomes part of the test's name, where gtest takes only letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(Played, ScriptsTest, testing::ValuesIn(Scripts()),
                         [](const auto& info) { return info.param; });

}  // namespace

TEST_P(ScriptsTest, Ends) {
    const std::string folder = std::getenv("TEST_TMPDIR"), log = folder + "/log.txt";
    const int status =
        std::system((BRIMTAL_PROGRAM " --headless --seed 1 --save-folder " + folder +
                     "/saves --script " BRIMTAL_PLAYED "/" + GetParam() + ".txt --log " + log + " > /dev/null 2>&1")
                        .c_str());
    std::string text = Files::Read(log);
    // A log of 5000 bytes loses its first 1000: the end tells why the run stopped.
    if (text.size() > 4000) text.erase(0, text.size() - 4000);
    EXPECT_EQ(status, 0) << text;
}
