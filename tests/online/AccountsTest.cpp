/*
 * Tests the rules for minors and the login with an account and password. The first two tests ask
 * the manager directly. The last goes through a GameServer: the address is set and the account
 * added before the login, frames run so that the answer can arrive, and the fixture's said and log
 * show the outcome.
 */
#include "online/AntiAddictionManager.h"

#include <fmt/format.h>

#include "online/OnlineTest.h"
#include "runtime/constants/EventNames.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "runtime/time/TimeUtils.h"
#include "support/GameServer.h"

using namespace online;
using runtime::CustomGameEntry;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

namespace {

class AccountsTest : public OnlineTest {
protected:
    /// Of somebody who was born that many years ago, but for so many days.
    static std::string Number(int years, int days = 0) {
        // The day is shifted in Beijing time before the years are taken off. On 2025-03-07,
        // Number(20, 1) holds 20050308 as its birth date, so the 20th year is complete only
        // tomorrow.
        const auto now = runtime::TimeUtils::BeiJingDateTime();
        const auto day = runtime::DateTime::FromMilliseconds(now.ToMilliseconds() + days * 86'400'000LL);
        return fmt::format("110105{:04}{:02}{:02}123X", day.year - years, day.month, day.day);
    }
    GameServer server;
    AntiAddictionManager& rules = CustomGameEntry::Get<AntiAddictionManager>();
};

}  // namespace

TEST_F(AccountsTest, NumbersTellHowOldSomebodyIs) {
    EXPECT_EQ(rules.CalculateAge(Number(20)), 20);
    EXPECT_EQ(rules.CalculateAge(Number(20, 1)), 19) << "his birthday is tomorrow";
    // The right length is not enough: among these are the years 1899 and 9900, a 13th month, 31
    // April, a sign or space in place of a digit, and six Chinese characters that fill 18 bytes in
    // UTF-8.
    for (const char* wrong : {"", "1101051990030712", "110105189903071230", "110105199013071230", "110105199004311230",
                              "110105990003071230", "1101051990+3071230", "110105199 03071230", "姓名姓名姓名"}) {
        EXPECT_EQ(rules.CalculateAge(wrong), -1) << wrong;
    }
}

TEST_F(AccountsTest, MinorsPlayForAnHourOnFreeEvenings) {
    // Seconds are counted down to 21:00, so 20:30 leaves 30 * 60 = 1800 and 20:59 leaves 60. The
    // start counts as inside the hour, the end doesn't.
    const std::vector<std::pair<const char*, int>> left{{"2025-03-07 20:30", 1800},  // a Friday
                                                        {"2025-03-07 20:00", 3600}, {"2025-03-07 19:59", 0},
                                                        {"2025-03-07 21:00", 0},    {"2025-03-06 20:30", 0},
                                                        {"2025-10-01 20:59", 60},  // a holiday
                                                        {"2025-01-26 20:30", 0}};  // a Sunday of work
    for (const auto& [date, seconds] : left) {
        EXPECT_EQ(rules.LeftGameTimeAt(*runtime::DateTime::Parse(date)), seconds) << date;
    }
}

TEST_F(AccountsTest, AnAccountLogsInWithItsPassword) {
    UseServer(server.Address());
    server.AddAccount("ann", "curtain", 4);
    int heard = 0;
    // Registered before both tries, so a count of one means that the wrong password raised no
    // event.
    runtime::GameEntry::Messenger().RegisterEvent(runtime::EventName::EVENT_LOGIN_SUCC,
                                                  engine::On([&heard](const engine::Value&) {
                                                      ++heard;
                                                      return engine::Value();
                                                  }));
    login.AntiAddictionLogin("ann", "carpet", 4, Say("in"), Say("failed"));
    Frames(10);
    EXPECT_THAT(said, IsEmpty()) << "he was told to try again";
    login.AntiAddictionLogin("ann", "curtain", 4, Say("in"), Say("failed"));
    Frames(10);
    EXPECT_THAT(said, ElementsAre(StartsWith("in ")));
    EXPECT_TRUE(login.IsLogin());
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(runtime::LocalDataSaveUtil::GetData<std::string>("LastAccount"), "ann");
    EXPECT_THAT(log, Not(HasSubstr("curtain")));
}
