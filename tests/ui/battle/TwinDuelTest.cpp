// The same duel twice: on the screen, and without any picture.
#include <gmock/gmock.h>

#include <regex>

#include "bots/Bot.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "game/Game.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/GameEntry.h"
#include "support/DuelOnScreen.h"
#include "support/Viewer.h"

using namespace game;
using runtime::GameEntry;

namespace {

/// The heroes stand there.
constexpr auto Ready = runtime::AZorvEventName::EVENT_ON_CHARACTER_AND_POKER_LOADED;

/// A duel that the bot plays, and what it logs from the moment when the heroes stand there.
class Twin {
public:
    using Log = std::vector<std::string>;

    Twin(int hero, int enemy) : m_Duel(hero, enemy) {
        Way().WorldLevel = 1;
        m_Duel.Enrich();
        // Before the start m_Begun is 0 and nothing is kept. Afterwards each line carries the
        // frames since the start, padded to five places, and loses its numbers in brackets:
        // "Card(17) moves" logged 42 frames in becomes "   42 Card moves".
        engine::Log::SetSink([this](engine::LogLevel, const std::string& line) {
            // Forms are the screen's own business, and entities are numbered through.
            if (!m_Begun || line.starts_with("UIComponent")) return;
            static const std::regex number("\\(\\d+\\)");
            m_Log.push_back(fmt::format("{:5} {}", Now() - m_Begun, std::regex_replace(line, number, "")));
        });
        GameEntry::Messenger().RegisterEventNotReturn(Ready, engine::On([this] { m_Begun = Now(); }));
    }
    // The sink captures this object, so it has to go before the members do.
    ~Twin() { engine::Log::SetSink({}); }

    Log OnScreen() {
        engine::Get<engine::Screen>().SetRenderer(std::make_unique<tests::Viewer>());
        m_Duel.Open();
        return Play();
    }
    /// Beginning in that frame.
    Log Unseen(std::int64_t frame) {
        // Nothing loads here, so the clock is first run up to the frame in which the seen duel
        // began, and then the event is sent by hand, which sets m_Begun through the same handler.
        m_Duel.Begin();
        while (Now() < frame) m_App.Frame();
        GameEntry::Messenger().SendEventNotReturn(Ready);
        // The task is held until the duel has been played.
        const engine::Task<> duel = Fight();
        return Play();
    }
    std::int64_t Begun() const { return m_Begun; }

private:
    std::int64_t Now() { return m_App.Clock().Frame(); }
    engine::Task<> Fight() {
        co_await m_Duel.Phases().OpeningPhase();
        Duel().StartFsm();
    }
    Log Play() {
        // Waiting for m_Begun as well keeps a duel that hasn't started from passing for one that
        // is over. The limit is 36000 frames.
        m_App.FrameUntil([this] { return m_Begun && !Duel().CheckValid(); }, 60 * 60 * 10);
        EXPECT_FALSE(Duel().CheckValid());
        // The log is moved out, so a Twin plays only one duel.
        return std::move(m_Log);
    }

    // Declared first, so that the application is built before the duel and the bot and outlives
    // them.
    engine::Application m_App{{}};
    tests::DuelOnScreen m_Duel;
    const tests::Bot m_Bot;
    std::int64_t m_Begun = 0;
    Log m_Log;
};

TEST(TwinDuelTest, NobodyCanTellFromTheLogWhetherItWasSeen) {
    constexpr std::pair<int, int> pairs[] = {{1, 11}, {2, 25}, {3, 51}, {1, 16}};
    for (const auto& [hero, enemy] : pairs) {
        std::int64_t begun = 0;
        Twin::Log seen;
        {
            // The block ends this twin before the next one is made, as both set the same log sink.
            Twin twin(hero, enemy);
            seen = twin.OnScreen();
            begun = twin.Begun();
        }
        const Twin::Log unseen = Twin(hero, enemy).Unseen(begun);
        // Two empty logs would be equal too.
        EXPECT_GT(seen.size(), 100);
        // Stops at the first difference or at the end of the shorter log, so both ends have to be
        // reached: a log that merely breaks off early fails.
        const auto [one, other] = std::ranges::mismatch(seen, unseen);
        EXPECT_TRUE(one == seen.end() && other == unseen.end())
            << "hero " << hero << ", enemy " << enemy << ": " << (one == seen.end() ? "nothing" : *one)
            << "\ninstead of\n"
            << (other == unseen.end() ? "nothing" : *other);
    }
}

}  // namespace
