/*
 * Checks the text and channel that Logger produces for each level, colour and container. The
 * fixture makes boot::ZorvLogHelper::Log the sink of the engine's log and listens to the same log,
 * so a call goes from Logger through the sink and ends as one entry in said and one in channels.
 * Sink and level belong to engine::Log rather than to a test, so the fixture puts them back when
 * it ends.
 */
#include "boot/log/Logger.h"

#include <gmock/gmock.h>

#include "boot/log/ZorvLogHelper.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"

using boot::ColorType;
using boot::Logger;
using engine::LogChannel;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

// Serves as the template argument of Logger::Warning, which puts the type's name before the
// message: "PokerManager:no card".
struct PokerManager {
    void Complain() { Logger::Warning<PokerManager>("no card"); }
};

class LoggerTest : public testing::Test {
protected:
    LoggerTest() { engine::Log::SetSink(boot::ZorvLogHelper::Log); }
    // A later test would otherwise inherit this sink and the raised level of the filter test.
    ~LoggerTest() override {
        engine::Log::SetSink({});
        engine::Log::SetLevel(engine::LogLevel::Debug);
    }

    std::vector<std::string> said;
    std::vector<LogChannel> channels;
    // Declared after the two vectors, so it is destroyed before them and the callback can't write
    // into a dead vector.
    std::shared_ptr<void> listening = engine::Log::Listen([this](LogChannel channel, const std::string& text) {
        said.push_back(text);
        channels.push_back(channel);
    });
};

}  // namespace

TEST_F(LoggerTest, FormatsEachLevel) {
    const std::string tag = "<color=#1E90FF><b>[ZORV] ► </b></color>";
    struct Case {
        void (*log)(const std::string&, bool);
        const char* message;
        std::string text;
        LogChannel channel;
    };
    // Spaces around a message are trimmed and only its first line shares the colour block of the
    // level. "a\n b\nc " gives "a" in the first block and "b\nc" in a second one.
    for (const Case& each :
         {Case{Logger::Debug, " a ", "<color=#bebebe><b>[DEBUG] ► </b> a</color>", LogChannel::Normal},
          Case{Logger::Info, "\nrest", "<color=#ffffff><b>[INFO] ► </b> </color><color=#ffffff>rest</color>",
               LogChannel::Normal},
          Case{Logger::Assert, "a", "<color=#00ff00><b>[ASSERT] ► </b> a</color>", LogChannel::Normal},
          Case{Logger::Warning, "a", "<color=#ffff00><b>[WARNING] ► </b> a</color>\n", LogChannel::Warning},
          Case{Logger::Error, "a\n b\nc ", "<color=#ff4500><b>[ERROR] ► </b> a</color><color=#ff4500>b\nc</color>\n",
               LogChannel::Error},
          Case{Logger::Fatal, "a", "<color=#ee82ee><b>[FATAL] ► </b> a</color>\n", LogChannel::Error}}) {
        for (const bool isSystem : {true, false}) {
            said.clear();
            channels.clear();
            each.log(each.message, isSystem);
            // Only the start is compared, because warnings and errors go on with a call stack
            // after the line break.
            EXPECT_THAT(said, ElementsAre(StartsWith(tag + each.text)));
            EXPECT_THAT(channels, ElementsAre(each.channel));
        }
    }
}

TEST_F(LoggerTest, TheLevelOfTheEnginesLogFilters) {
    engine::Log::SetLevel(engine::LogLevel::Error);
    Logger::Info("dropped");
    Logger::Warning("dropped");
    // The second argument carries an Info past a filter set to Error, while the two calls before
    // it are dropped.
    Logger::Info("written", true);
    EXPECT_THAT(said, ElementsAre(HasSubstr("written")));
    // A value outside the enum is refused with an exception instead of being written under some
    // default level.
    EXPECT_THROW(boot::ZorvLogHelper::Log(static_cast<engine::LogLevel>(5), "what"), engine::Error);
}

TEST_F(LoggerTest, TheTerminalMayShowOnlyWhatIsWrong) {
    engine::Log::SetTerminal(true, LogChannel::Warning);
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    Logger::Info("all is well");
    Logger::Warning("it might rain");
    // Both captures are fetched before the first check, so output is back to normal when a check
    // reports.
    const std::string told = testing::internal::GetCapturedStdout(), warned = testing::internal::GetCapturedStderr();
    engine::Log::SetTerminal(false);
    EXPECT_EQ(told, "");
    EXPECT_THAT(warned, HasSubstr("it might rain"));
    EXPECT_EQ(said.size(), 2u) << "others hear both";
}

TEST_F(LoggerTest, WarningsNameTheirCaller) {
    PokerManager().Complain();
    // One warning is looked at three times: for the caller's name, then for two frames of the
    // stack that follows it.
    EXPECT_THAT(said, ElementsAre(HasSubstr("PokerManager:no card</color>\n[")));
    EXPECT_THAT(said, ElementsAre(HasSubstr("[boot::ZorvLogHelper::Log\n")));
    EXPECT_THAT(said, ElementsAre(HasSubstr("_Test::TestBody\n")));
}

TEST_F(LoggerTest, Colours) {
    EXPECT_EQ(Logger::GetColor(ColorType::black), "000000");
    EXPECT_EQ(Logger::GetColor(ColorType::blue), "0000ff");
    Logger::ColorInfo(ColorType::red, "first\nsecond");
    Logger::ColorInfo(engine::Color::Hex(0xff8000), "text");
    Logger::ProtoColorInfo(ColorType::violet, 12, "text");
    // ColorInfo colours just the first line as asked and writes the rest in white. An
    // engine::Color is spelled with its alpha, so 0xff8000 shows as #FF8000FF.
    EXPECT_THAT(said, ElementsAre(HasSubstr("<color=#ff0000> first</color></color><color=#ffffff>second</color>"),
                                  HasSubstr("<color=#FF8000FF>color : '#FF8000FF'   text</color>"),
                                  HasSubstr("<color=#ee82ee> protoId:'12'</color>  text")));
}

TEST_F(LoggerTest, WritesContainers) {
    const int one = 1;
    Logger::DebugArray(std::vector<const int*>{&one, nullptr});
    Logger::DebugArray(std::array<std::string, 2>{"a", "b"});
    Logger::DebugArray(std::map<int, int>{{1, 2}, {3, 4}});
    Logger::DebugArray(std::string("no list"));
    // A list puts its first item beside the level and the next in a block of its own, pointers are
    // written as what they point at, and a map becomes one line. A string is no list here and
    // leaves the text empty.
    EXPECT_THAT(said, ElementsAre(HasSubstr("► </b> 1</color>"), HasSubstr("► </b> a</color><color=#bebebe>b</color>"),
                                  HasSubstr("► </b> {1: 2, 3: 4}</color>"), HasSubstr("► </b> </color>")));
}
