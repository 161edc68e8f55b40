#pragma once

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "boot/launch/Launch.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "engine/fsm/ProcedureComponent.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIComponent.h"
#include "engine/ui/UIForm.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "runtime/saves/LocalDataSaveUtil.h"
#include "support/Reader.h"

namespace tests {

/// Rows of the game: where Marlow begins, and one stop of each kind
namespace stops {
constexpr int FirstStage = 11, Fight = 1103, Surprise = 1121, Shop = 1141, Workshop = 1142;
}

/// The game as a player starts it, without a window. Each test begins without saves, and reads all that it sees.
class PlayedGame : public testing::Test {
protected:
    ~PlayedGame() override {
        End();
        runtime::LocalDataSaveUtil::DeleteAllData();
        runtime::LocalDataSaveUtil::TakeDamaged();
    }

    void Start() {
        End();
        app = std::make_unique<engine::Application>(engine::Application::Options{});
        reader.emplace();
        boot::Launch::Begin();
    }
    void End() {
        if (reader) {
            EXPECT_THAT(reader->Misprints(), testing::IsEmpty());
        }
        reader.reset();
        app.reset();
    }
    static std::string Procedure() {
        const auto* current = runtime::GameEntry::Procedure().CurrentProcedure();
        return current ? engine::SimpleNameOf(typeid(*current)) : "";
    }
    /// Plays until that procedure runs and tells which others did on the way. Whoever stands at the login is let in.
    std::vector<std::string> PlayTo(const std::string& procedure) {
        std::vector<std::string> seen;
        const bool arrived = app->FrameUntil(
            [&] {
                const std::string now = Procedure();
                if (seen.empty() || seen.back() != now) seen.push_back(now);
                if (now == procedure) return true;
                engine::Remote::TryPress("UILoginForm/Btn_Login");
                return false;
            },
            2000);
        EXPECT_TRUE(arrived) << "never came to " << procedure;
        return seen;
    }
    void StartToMenu() {
        Start();
        PlayTo("ProcedureMainScene");
        Frames(60);
    }
    /// A new run of Marlow's, who stands before his first road. The tutorial is over.
    void StartRun() {
        StartToMenu();
        runtime::GameConfig::SettingData::SetIsTutorIsFinished(true);
        game::Run().ResetGameData(false);
        game::Way().SetAdvanced(0);
        game::Hero().InitMainLineRole(1);
    }
    void Frames(int count) {
        while (count--) app->Frame();
    }
    static std::set<std::string> Forms() {
        std::set<std::string> names;
        for (const auto* form : runtime::GameEntry::UI().GetAllLoadedUIForms()) names.insert(form->Owner().Name());
        return names;
    }
    /// What a press could cost him.
    static std::string Belongings() {
        const auto& run = game::Run();
        const game::BattleRoleData& hero = game::Hero();
        return fmt::format("stop {}, {}/{} hp, {} gold, {} cards, {} relics, {} potions",
                           game::Way().CurrentMainLineIdIndex, hero.CurrentHp, hero.MaxHp, hero.Gold,
                           run.PokerDeckData->PokerIds().size(), run.RemainsData->RemainsCount(),
                           run.PotionData->PotionCount());
    }

    std::unique_ptr<engine::Application> app;
    std::vector<std::string> errors;
    std::shared_ptr<void> listening = engine::Log::Listen([this](engine::LogChannel channel, const std::string& text) {
        if (channel == engine::LogChannel::Error) errors.push_back(text);
    });
    std::optional<Reader> reader;  ///< while the game runs
};

}  // namespace tests
