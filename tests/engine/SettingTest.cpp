/*
 * Checks that settings survive a restart, an interrupted save and a damaged file. Restart ends the
 * application and starts another, which reads the same settings file from the persistent folder.
 * The tests change that file or break into the steps of writing it, and then look at what the next
 * application finds. References to the settings are void after a restart and must be fetched
 * again.
 */
#include "engine/files/SettingComponent.h"

#include <gtest/gtest.h>

#include "engine/core/Application.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"

using namespace engine;

namespace {

class SettingTest : public testing::Test {
protected:
    SettingTest() { Files::Delete(path); }
    ~SettingTest() override {
        Files::Delete(path);
        Files::Delete(path + ".damaged");
    }
    /// The program starts anew.
    SettingComponent& Restart() {
        // Ends the old application before the new one is made. Assigning alone would build the new
        // one first, and it would read the file before the old one had written its pending
        // changes.
        app.reset();
        app = std::make_unique<Application>(Application::Options{});
        return Get<SettingComponent>();
    }
    std::unique_ptr<Application> app = std::make_unique<Application>(Application::Options{});
    const std::string path = Program::PersistentFolder() + "/Settings.json";
};

}  // namespace

TEST_F(SettingTest, OutliveTheProgramOnceSaved) {
    auto* settings = &Restart();
    settings->SetBool("Setting.MusicMuted", true);
    settings->SetInt("Setting.EffectQualityLevel", -3);
    settings->SetFloat("Setting.MusicVolume", 0.1f);
    settings->SetText("name", "a \"b\"\n字");
    settings->SetInt("gone", 1);
    settings->Remove("gone");
    EXPECT_TRUE(settings->Save());
    // Neither Save nor SaveSoon follows, so this value is lost with the application.
    settings->SetInt("never saved", 1);

    settings = &Restart();
    EXPECT_TRUE(settings->GetBool("Setting.MusicMuted"));
    EXPECT_EQ(settings->GetInt("Setting.EffectQualityLevel", 2), -3);
    EXPECT_EQ(settings->GetFloat("Setting.MusicVolume", 1), 0.1f);
    EXPECT_EQ(settings->GetText("name"), "a \"b\"\n字");
    EXPECT_EQ(settings->GetInt("gone", 2), 2);
    EXPECT_FALSE(settings->Has("never saved"));
    EXPECT_EQ(settings->GetInt("name", 5), 5) << "another kind of value";
    // 5,000,000,000 is beyond the largest int, 2,147,483,647, so the default is given instead.
    Files::Write(path, R"({"far": 5000000000})");
    EXPECT_EQ(Restart().GetInt("far", 5), 5) << "not cut to what fits";
}

TEST_F(SettingTest, AnInterruptedSaveLeavesTheOldOnesOrTheNew) {
    using Step = Files::WriteStep;
    for (const Step dies : {Step::Create, Step::Write, Step::Flush, Step::Rename, Step::FlushFolder}) {
        SettingComponent& settings = Restart();
        settings.SetInt("a", 1);
        EXPECT_TRUE(settings.Save());
        settings.SetInt("a", 2);
        // Runs before the step named, so a death at Rename still leaves the old file. At
        // FlushFolder the rename is done and the new value 2 is found.
        Files::BeforeEachStep([dies](Step step) {
            if (step == dies) throw std::runtime_error("the program dies here");
        });
        EXPECT_THROW(settings.Save(), std::runtime_error);
        // Must be taken away before the next round, whose first save has to succeed.
        Files::BeforeEachStep({});
        EXPECT_EQ(Restart().GetInt("a"), dies == Step::FlushFolder ? 2 : 1) << "at step " << static_cast<int>(dies);
    }
}

TEST_F(SettingTest, ADamagedFileIsSetAside) {
    // The first text is unfinished JSON; the second is valid but not an object.
    for (const char* damaged : {"{\"a\": 1", "[1]"}) {
        app.reset();
        Files::Delete(path + ".damaged");
        Files::Write(path, damaged);
        SettingComponent& settings = Restart();
        EXPECT_EQ(settings.GetInt("a", 7), 7);
        settings.SetInt("a", 2);
        EXPECT_TRUE(settings.Save());
        EXPECT_EQ(Files::Read(path + ".damaged"), damaged);
        EXPECT_EQ(Restart().GetInt("a"), 2);
    }
}

TEST_F(SettingTest, ChangesThatFollowEachOtherAreWrittenOnce) {
    int writes = 0;
    // Counts the Create step, which comes once in a save.
    Files::BeforeEachStep([&writes](Files::WriteStep step) { writes += step == Files::WriteStep::Create; });
    SettingComponent& settings = Restart();
    const auto drag = [&] {
        for (int i = 0; i < 60; ++i) {
            settings.SetInt("volume", settings.GetInt("volume") + 1);
            settings.SaveSoon();
            app->Frame();
        }
    };
    drag();
    // Each SaveSoon puts the write off again, so nothing is written while changes keep coming.
    EXPECT_EQ(writes, 0);
    for (int i = 0; i < 60; ++i) app->Frame();
    EXPECT_EQ(writes, 1);
    drag();
    // Ending the application writes what was still waiting: the second save, with 60 + 60 = 120.
    EXPECT_EQ(Restart().GetInt("volume"), 120) << "the program ended before they came to rest";
    EXPECT_EQ(writes, 2);
    // The hook refers to the local counter and must not outlive it.
    Files::BeforeEachStep({});
}
