#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <limits>

#include "engine/core/Application.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/TypeUtils.h"
#include "runtime/saves/FolderUtils.h"
#include "runtime/scene/GameObjectUtils.h"
#include "runtime/time/TimeUtils.h"
#include "runtime/util/ByteUtils.h"
#include "runtime/util/ProtobufUtils.h"
#include "runtime/util/StringUtils.h"

using namespace runtime;
using testing::ElementsAre;

TEST(TimeUtilsTest, LaysOutDurations) {
    struct Case {
        double time;
        int layout;
        const char* text;
    };
    for (const Case& each : {Case{3725.5, 1, "01:02:05.500"}, Case{3725.5, 5, "02:05"}, Case{3725.5, 3, "01:02"},
                             Case{59.25, 6, "59.250"}, Case{360000, 2, "100:00:00"}, Case{-5, 5, "00:-05"},
                             Case{61, 7, ""}, Case{std::numeric_limits<double>::quiet_NaN(), 4, "00:00.000"}}) {
        EXPECT_EQ(TimeUtils::ToTimeString(each.time, each.layout), each.text) << each.time;
    }
}

TEST(TimeUtilsTest, KnowsDatesAndWorkDays) {
    for (const auto& [date, works] : {std::pair("2025-10-03", false),
                                      {"2025-09-28", true},
                                      {"2025-03-13", true},
                                      {"2025-03-14", false},
                                      {"2026-10-01", true}}) {
        const auto time = DateTime::Parse(date);
        ASSERT_TRUE(time) << date;
        EXPECT_EQ(TimeUtils::DateTimeToYYMMDD(*time), date);
        EXPECT_EQ(TimeUtils::GetIsWorkDay(*time), works) << date;
    }
    EXPECT_EQ(TimeUtils::DateTimeToString({2025, 1, 5, 9, 3, 7}), "2025/01/05 09:03:07");
    EXPECT_FALSE(DateTime::Parse("2025-02-29"));

    engine::Application app({});  // its time begins at 2026-01-05 08:00 UTC
    EXPECT_EQ(TimeUtils::BeiJingTimeToString(), "2026/01/05 16:00:00");
    EXPECT_EQ(TimeUtils::BeiJingTimeStampSeconds(), TimeUtils::ToUnixTimeByDateTime(TimeUtils::NowUtcTime()) + 28800);
}

TEST(TimeUtilsTest, ReadsLocalDatesInTheirOwnZone) {
    const char* before = std::getenv("TZ");
    const std::string zone = before ? before : "";
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    {
        engine::Application app({.headless = false});
        EXPECT_EQ(TimeUtils::ToUnixTimeByDateTime({2025, 1, 15, 12}), 1736938800);
        EXPECT_EQ(TimeUtils::ToUnixTimeByDateTime({2025, 7, 15, 12}), 1752573600);
        EXPECT_EQ(TimeUtils::ToUnixTimeByDateTime(TimeUtils::NowLocalTime()),
                  TimeUtils::ToUnixTimeByDateTime(TimeUtils::NowUtcTime()));
    }
    before ? setenv("TZ", zone.c_str(), 1) : unsetenv("TZ");
    tzset();
}

TEST(StringUtilsTest, ReadsNumbers) {
    EXPECT_EQ(StringUtils::ToInt(" +12 "), 12);
    for (const char* bad : {"", "12a", "1 2", "+-1", "99999999999"}) EXPECT_EQ(StringUtils::ToInt(bad), 0) << bad;
    EXPECT_EQ(StringUtils::ToFloat("1.5"), 1.5f);
    EXPECT_THAT(StringUtils::ToInts("1,,2,x", ",", 7), ElementsAre(1, 2, 7));
    EXPECT_THAT(StringUtils::ToInts("", ","), ElementsAre());
    for (const auto& [text, number] : {std::pair("123", 123),
                                       {"-5", -5},
                                       {"1999999999", 1999999999},
                                       {"2000000000", -1},
                                       {"12345678901", -1},
                                       {"-", -1},
                                       {"1.5", -1},
                                       {"", -1}}) {
        EXPECT_EQ(StringUtils::StrToInt(text), number) << text;
    }
    EXPECT_EQ(StringUtils::StrToInt(engine::Value(), 3), 3);
    EXPECT_EQ(StringUtils::StrToDateTime("2025-01-05 09:03", {}), (DateTime{2025, 1, 5, 9, 3}));
}

TEST(StringUtilsTest, SplitsAndReplaces) {
    EXPECT_THAT(*StringUtils::SplitString("a.b.", "."), ElementsAre("a", "b", ""));
    EXPECT_THAT(*StringUtils::SplitString("a*b", "*"), ElementsAre("a", "b"));
    EXPECT_THAT(*StringUtils::SplitString("ab", "."), ElementsAre("ab"));
    EXPECT_FALSE(StringUtils::SplitString("", "."));
    EXPECT_EQ(StringUtils::Replace("a-b-", "-", "+"), "a+b+");
    EXPECT_EQ(StringUtils::Replace("ab", "", "+"), "ab");
    EXPECT_EQ(StringUtils::ReplaceBadChar("a--b'c"), "abc");
    EXPECT_TRUE(StringUtils::ChkBadChar("a%b"));
    EXPECT_FALSE(StringUtils::ChkBadChar("abc"));
    EXPECT_EQ(StringUtils::ToLowerCase("ABC"), "aBC");
}

TEST(StringUtilsTest, ChecksPatterns) {
    struct Case {
        bool (*check)(std::string_view);
        std::vector<const char*> good, bad;
    };
    for (const Case& each : {
             Case{StringUtils::IsValidEmail,
                  {"someone@example.com", "a.b-c+d@mail.example.co.uk"},
                  {"", "someone", "@example.com", "a@b", "a b@example.com", "a@b@example.com", "a@example.c0m"}},
             Case{StringUtils::IsURL,
                  {"http://example.com", "https://a-b.example.com/x/y.html?a=1&b=%20"},
                  {"ftp://example.com", "http://example", "http://.com", "http://example.com/<x>"}},
             Case{StringUtils::IsNumber, {"12", "12.5", "1."}, {"", ".5", "-1", "1-"}},
             Case{StringUtils::IsPhoneNumber, {"1234567", "010-12345678"}, {"123456", "123456789", "010-"}},
             Case{StringUtils::IsIdentityNumber, {"11010519491231002X", "110105491231002"}, {"1101", "X"}},
         }) {
        for (const char* text : each.good) EXPECT_TRUE(each.check(text)) << text;
        for (const char* text : each.bad) EXPECT_FALSE(each.check(text)) << text;
    }
}

TEST(ByteUtilsTest, WritesAndReads) {
    std::vector<std::uint8_t> bytes(5);
    ByteUtils::WriteTo(bytes, 1, 0x01020304);
    EXPECT_EQ(ByteUtils::ToHex(bytes), "0004030201");
    ByteUtils::WriteToJava(bytes, 1, -2);
    EXPECT_EQ(ByteUtils::ToHex(bytes, 1, 4), "FFFFFFFE");
    EXPECT_EQ(ByteUtils::ReadToJava(bytes, 1), -2);
    ByteUtils::WriteTo(bytes, 0, std::int16_t{-2});
    EXPECT_EQ(ByteUtils::ToHex(bytes, 0, 2), "FEFF");
    const std::uint8_t broken[] = {'a', 0xC3, 0xA9, 0xE4, 0xBD, 'b', 0xFF};
    EXPECT_EQ(ByteUtils::Utf8ToStr(broken), "aé\uFFFDb\uFFFD");
}

TEST(ByteUtilsTest, RefusesRangesOutsideTheBytes) {
    std::vector<std::uint8_t> bytes(4);
    for (const auto& [offset, count] : {std::pair(-1, 2), {0, 5}, {5, 0}, {3, -1}, {2, 2147483647}}) {
        EXPECT_THROW(ByteUtils::ToHex(bytes, offset, count), engine::Error) << offset << ", " << count;
    }
    EXPECT_THROW(ByteUtils::WriteTo(bytes, 1, 1), engine::Error);
    EXPECT_THROW(ByteUtils::ReadToJava(bytes, 1), engine::Error);
    EXPECT_EQ(ByteUtils::ToHex(bytes, 4, 0), "");
}

TEST(ProtobufUtilsTest, PartsCommandNumbers) {
    EXPECT_EQ(ProtobufUtils::GetHighOrder(3 << 16 | 7), 3);
    EXPECT_EQ(ProtobufUtils::GetLowOrder(3 << 16 | 7), 7);
    EXPECT_LT(ProtobufUtils::GetHighOrder(-5), 0);
}

TEST(FolderUtilsTest, CopiesAndClears) {
    namespace fs = std::filesystem;
    const fs::path root = fs::temp_directory_path() / ("brimtal-folders-" + std::to_string(::getpid()));
    const auto write = [](const fs::path& file, const char* text) {
        fs::create_directories(file.parent_path());
        std::ofstream(file) << text;
    };
    const auto read = [](const fs::path& file) {
        std::ifstream stream(file);
        return std::string(std::istreambuf_iterator<char>(stream), {});
    };
    const std::string from = root / "a", to = root / "a" / "copy";
    write(root / "a/x.txt", "1");
    write(root / "a/b/x.txt", "2");
    EXPECT_TRUE(FolderUtils::CopyFolder(from, to)) << "also into itself";
    EXPECT_EQ(read(root / "a/copy/b/x.txt"), "2");
    EXPECT_TRUE(FolderUtils::ClearFolder(to));
    EXPECT_TRUE(fs::is_empty(to));
    EXPECT_TRUE(FolderUtils::CopyFiles(from, root / "flat"));
    EXPECT_TRUE(FolderUtils::CopyFilesToRootPath(from, root / "top", FolderUtils::SearchOption::TopDirectoryOnly));
    EXPECT_EQ(std::distance(fs::directory_iterator(root / "flat"), {}), 1);
    EXPECT_EQ(std::distance(fs::directory_iterator(root / "top"), {}), 1);
    EXPECT_FALSE(FolderUtils::ClearFolder(root / "missing"));
    EXPECT_FALSE(FolderUtils::CopyFolder(root / "missing", to));
    fs::remove_all(root);
}

TEST(GameObjectUtilsTest, DirectionsFollowTheCamera) {
    engine::Application app({});
    engine::Object& camera = engine::Object::Create("camera");
    EXPECT_EQ(GameObjectUtils::GetFrezzeModeDirection(1, 0, camera), engine::Vector3(1, 0, 0));
    EXPECT_EQ(GameObjectUtils::GetFrezzeModeDirection(0, 0, camera), engine::Vector3());
    camera.SetEuler({30, 90, 0});
    const engine::Vector3 away = GameObjectUtils::GetFrezzeModeDirection(0, 1, camera);
    EXPECT_NEAR(away.x, 1, 1e-5);
    EXPECT_EQ(away.y, 0);
    camera.SetEuler({90, 0, 0});
    EXPECT_EQ(GameObjectUtils::GetFrezzeModeDirection(1, 1, camera), engine::Vector3()) << "it looks straight down";
}

TEST(TypeUtilsTest, FindsClassesModuleByModule) {
    struct Base {
        virtual ~Base() = default;
    };
    struct First : Base {};
    struct Second : Base {};
    TypeUtils::Register<Base, Second>("Game", "Game.Second");
    TypeUtils::Register<Base, First>(TypeUtils::BootModule, "Main.First");
    TypeUtils::Register<Base, Second>("Game", "Game.Second");
    const auto types = TypeUtils::GetRuntimeTypeNames<Base>({"Missing", "Game"});
    ASSERT_EQ(types.size(), 2u);
    EXPECT_EQ(types[0].fullName, "Main.First");
    EXPECT_TRUE(dynamic_cast<Second*>(types[1].create().get()));
}

TEST(BusinessConstantsTest, AsksTheRunningGame) {
    engine::Application app({});
    using namespace BusinessConstants;
    EXPECT_EQ(GetDurationTypeByType(config::DurationType::Game), "20042");
    EXPECT_EQ(GetDurationTypeByType(config::DurationType(5)), "");
    EXPECT_EQ(SpriteNames::GetMainlineTypeIconNameByType(config::MainlineType::Boss), "Transition_Boss");
    EXPECT_EQ(BaseKey::WorkShopUseTimesChangeRatio(), 1);
    EXPECT_EQ(SoundId::GetEvilSoundId(), 30013);
    bool pvp = false;
    TheLookups() = {[](const std::string& key) { return "text " + key; },
                    [](const std::string&) { return std::optional(1.5f); }, [&] { return pvp; },
                    [] { return "/data"; }};
    EXPECT_EQ(GetMutationByType(config::MutationType::Bad), "<color=#ff402c>text 20114</color>");
    EXPECT_EQ(GetMutationByType(config::MutationType(3)), "");
    EXPECT_EQ(BaseKey::WorkShopUseTimesChangeRatio(), 1.5f);
    EXPECT_EQ(GetComposePicPath("a"), "/data/UnitPics/a.png");
    pvp = true;
    EXPECT_EQ(GetComposePicPath("a"), "/data/PvpUnitPics/a.png");
    TheLookups() = {};
    EXPECT_EQ(BusinessConstants::Color::GetColorStringByColor(
                  BusinessConstants::Color::GetColorByString(BusinessConstants::Color::ErrorRed)),
              "FF7A78");
}
