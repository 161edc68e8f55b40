// The program dies at each kind of stop; started again, the run goes on there.
#include <cstdlib>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/MainlineTables.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "played/PlayedGame.h"

using config::MainlineType;
using engine::Files;

namespace {

// A kind of stop and the form that has to be open when the run is taken up there.
struct Stop {
    MainlineType type;  ///< `None`: he still has to choose a road
    const char* form;
};

// SaveRunAt prepares a save folder within the test; Play then runs the built program on it as a
// process of its own, so that it can really be killed. SaveRunAt has to come first, as it sets the
// folder.
class KilledTest : public tests::PlayedGame, public testing::WithParamInterface<Stop> {
protected:
    /// Saves a run that stands at the second stop of its road.
    void SaveRunAt(MainlineType type) {
        StartRun();
        auto& run = game::Run();
        const auto& stops = game::Tables().TBMainline->DataList();
        // Takes the first stop of that type in the table. There has to be one, as the result of
        // the search is used unchecked.
        const auto first = [&](MainlineType wanted) {
            return (*std::ranges::find(stops, wanted, &config::Mainline_Config::MainlineType))->Id;
        };
        // The road begins with a monster and has the wanted stop second; choosing the next one
        // moves the run there. Without a road the form for choosing one comes up.
        if (type != MainlineType::None) {
            run.MainLineData->SelectMainLineIds({first(MainlineType::Monster), first(type)}, 0);
            run.MainLineData->AutoChooseNextMainLine();
        }
        run.WriteCacheDataToLocalStorage();
        Frames(2);
        // Kept for Play, which needs the folder after the game in this process has ended.
        m_Saves = engine::Program::PersistentFolder();
        End();
    }
    /// Plays the program itself from its start to that form; with `kill` it dies there.
    int Play(const std::string& form, bool kill) const {
        // TEST_TMPDIR has to be set: getenv gives null otherwise, and no string can be made from
        // that.
        const std::string folder = std::getenv("TEST_TMPDIR"), script = folder + "/steps.txt",
                          log = folder + "/log.txt";
        std::string steps = R"(
until UILoginForm/Btn_Login
wait 1s
press UILoginForm/Btn_Login
until UIDomainForm/Btn_Continue
wait 1.5s
press UIDomainForm/Btn_Continue
until UIRouteChoiceForm
wait 2s
)";
        // At the other stops the form of the road comes first and has to be clicked away.
        if (form != "UIRouteChoiceForm") steps += "press UIRouteChoiceForm/Btn_Cover\n";
        // The gold shows that it is the saved run and not a new one.
        steps += fmt::format("until {}\nwait 1s\nexpect {}/TxtM_Gold = 30\n", form, form);
        // Far longer than the shell waits, so the program is still running when it is killed.
        if (kill) steps += "wait 100000s\n";
        Files::Write(script, steps);
        // Emptied, or the shell would find the form's name in the log of an earlier run and kill
        // too soon.
        Files::Write(log, "");
        std::string program = fmt::format(
            BRIMTAL_PROGRAM " --headless --save-folder {} --script {} --log {} > /dev/null 2>&1", m_Saves, script, log);
        if (kill) {
            // Looks into the log up to 600 times, 0.05 seconds apart, so for about 30 seconds,
            // until it names the form, and then kills the program in either case. The last "wait"
            // hands on how the program ended.
            program += fmt::format(
                " & game=$!; for i in $(seq 600); do grep -q {} {} && break; sleep 0.05; done; "
                "kill -KILL $game; wait $game",
                form, log);
        }
        return WEXITSTATUS(std::system(program.c_str()));
    }

private:
    std::string m_Saves;
};

// The tests are named by the number of the type, so each type can stand here only once.
INSTANTIATE_TEST_SUITE_P(
    At, KilledTest,
    testing::Values(Stop{MainlineType::None, "UIRouteChoiceForm"}, Stop{MainlineType::Monster, "UIBattleForm"},
                    Stop{MainlineType::JYMonster, "UIBattleForm"}, Stop{MainlineType::Boss, "UIBattleForm"},
                    Stop{MainlineType::Event, "UIGameEventForm"}, Stop{MainlineType::Shop, "UIShopForm"},
                    Stop{MainlineType::WorkShop, "UICardRemoveOrComposeForm"}),
    [](const auto& info) { return "Stop" + std::to_string(static_cast<int>(info.param.type)); });

}  // namespace

TEST_P(KilledTest, TheRunGoesOn) {
    SaveRunAt(GetParam().type);
    // A shell reports a process ended by a signal as 128 plus its number; SIGKILL is 9, which
    // makes 137. A program that ended by itself before would give its own code instead.
    constexpr int Killed = 128 + 9;
    EXPECT_EQ(Play(GetParam().form, true), Killed);
    // Uses the same folder, so it also shows that the death just before did no harm to the save.
    EXPECT_EQ(Play(GetParam().form, false), 0);
}
