/*
 * Checks how command-line words become typed values and what happens to words that don't fit.
 * SomeOptions declares options of several kinds; Read with a list fills them or throws an Error,
 * while Read with a count and an array, as main receives them, returns an exit code, or nothing
 * when the program may go on.
 */
#include "engine/core/Options.h"

#include <gmock/gmock.h>

#include "engine/core/Error.h"

using namespace engine;

namespace {

// Every option is handed this, the CommandLine it belongs to. Its text holds the word, the form of
// its value and, for the language, the choices allowed.
class SomeOptions : public CommandLine {
public:
    Option<bool> quiet{this, "--quiet", "says nothing"};
    Option<std::uint64_t> frames{this, "--frames N", "ends after N frames", 7};
    Option<std::string> language{this, "--language en|zh", "the language"};
    Option<std::string> file{this, "--file FILE", "a file"};
    Option<PixelSize> size{this, "--size 1920x1080", "the picture"};
    Option<std::string> server{this, "--server ADDRESS", "a server"};
};

}  // namespace

TEST(OptionsTest, ReadsEachKindOfValue) {
    SomeOptions options;
    EXPECT_EQ(options.frames, 7u);
    // What follows --file is taken as its value even though it begins with dashes.
    options.Read({"--size", "640x360", "--quiet", "--language", "zh", "--frames", "12", "--file", "--odd name"});
    EXPECT_TRUE(options.quiet);
    EXPECT_EQ(options.frames, 12u);
    EXPECT_EQ(*options.language, "zh");
    EXPECT_EQ(*options.file, "--odd name");
    EXPECT_EQ(options.size->width, 640);
    EXPECT_EQ(options.size->height, 360);
    for (const char* address : {"https://brimtal.example", "http://127.0.0.1:8199/"}) {
        options.Read({"--server", address});
        EXPECT_EQ(*options.server, address);
    }
}

TEST(OptionsTest, NamesTheWordThatIsWrong) {
    for (const std::vector<std::string>& words :
         std::vector<std::vector<std::string>>{{"--loud"},
                                               {"quiet"},
                                               {"--frames"},
                                               {"--frames", "12a"},
                                               {"--frames", "-1"},
                                               {"--frames", ""},
                                               {"--frames", "99999999999999999999"},
                                               {"--language", "en|zh"},
                                               {"--language", "fr"},
                                               {"--size", "640"},
                                               {"--size", "640x"},
                                               {"--size", "0x360"},
                                               {"--server", "http://192.168.1.5:8199"},
                                               {"--server", "localhost:8199"}}) {
        SomeOptions options;
        try {
            options.Read(words);
            ADD_FAILURE() << testing::PrintToString(words);
        } catch (const Error& why) {
            EXPECT_THAT(why.what(), testing::HasSubstr(words.back()));
        }
        // With a single word, as in --loud, first and last are the same and the count is 2, so the
        // doubled entry lies beyond what Read is told of.
        const std::vector<const char*> given{"game", words[0].c_str(), words.back().c_str()};
        EXPECT_EQ(SomeOptions().Read(1 + static_cast<int>(words.size()), given.data()), 2);
    }
}

TEST(OptionsTest, HelpListsAllAndEndsTheProgram) {
    const char* words[] = {"game", "--help"};
    Options options;
    EXPECT_EQ(options.Read(2, words), 0);
    EXPECT_THAT(options.Help(), testing::AllOf(testing::HasSubstr("--frames N "), testing::HasSubstr("--headless ")));
    // The program's name alone asks for nothing, so no exit code comes back and the program may
    // start.
    EXPECT_EQ(Options().Read(1, words), std::nullopt);
}
