// A duel, without the run around it: to be played, or to look at.
//   sample_duel_screen                          plays it in a window
//   sample_duel_screen FOLDER STEPS.txt         does the steps of that file, see engine/ui/Remote.h, and ends; pictures
//   go there. "until free Btn_Confirm", "press Btn_Confirm" begins, hitBtn draws a card, standBtn stands,
//   and "hover RemainsItem" shows the tip of a relic
// More words, in any order: tutorial: a first duel; hero=2 enemy=11 zh 2400x1080 seed=7; hp=5: wounded; relic=59
// potion=38: with those; rich: with many things; open=UIDuelForm: with that form over the duel
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/core/Log.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "runtime/forms/UIExtension.h"
#include "support/DuelOnScreen.h"
#include "support/LoadedGame.h"

int main(int count, char** words) try {
    int hero = 1, enemy = 11, width = 1920, height = 1080, seed = 1, hp = 0, relic = 0, potion = 0;
    auto language = engine::Language::English;
    bool isFirst = false;
    std::vector<std::string> rest;
    std::string form;
    bool isRich = false;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const bool isOption =
            std::sscanf(words[i], "hero=%d", &hero) == 1 || std::sscanf(words[i], "enemy=%d", &enemy) == 1 ||
            std::sscanf(words[i], "seed=%d", &seed) == 1 || std::sscanf(words[i], "hp=%d", &hp) == 1 ||
            std::sscanf(words[i], "relic=%d", &relic) == 1 || std::sscanf(words[i], "potion=%d", &potion) == 1 ||
            std::sscanf(words[i], "%dx%d", &width, &height) == 2;
        if (word == "rich") {
            isRich = true;
        } else if (word.starts_with("open=")) {
            form = word.substr(5);
        } else if (word == "zh") {
            language = engine::Language::ChineseSimplified;
        } else if (word == "tutorial") {
            isFirst = true;
        } else if (!isOption) {
            rest.push_back(word);
        }
    }
    const bool isPlayed = rest.size() < 2;
    engine::Log::SetLevel(engine::LogLevel::Warning);
    engine::Application application({.headless = !isPlayed, .seed = static_cast<std::uint64_t>(seed)});
    engine::Get<engine::Window>().Open({.width = width, .height = height, .picturesOnly = !isPlayed});
    tests::DuelOnScreen duel(hero, enemy);
    tests::Speak(language);
    if (isFirst) duel.Teach();
    if (isRich) duel.Enrich();
    if (relic > 0) game::Run().RemainsData->AddRemains(game::Tables().TbRemains->Get(relic).Id);
    if (potion > 0) game::Run().PotionData->AddPotion(game::Tables().TBPotion->Get(potion).Id);
    if (hp > 0) game::Hero().UpdateHp(hp, game::Hero().MaxHp);
    duel.Open();
    if (!form.empty()) runtime::UIExtension::OpenUI(engine::ParseEnum<runtime::EUIFormId>(form));
    if (!isPlayed) {
        const std::string steps = std::filesystem::absolute(rest[1]);
        std::filesystem::create_directories(rest[0]);
        std::filesystem::current_path(rest[0]);
        Detach(engine::PlayScriptAndQuit(steps));
    }
    while (application.Frame()) {
    }
    return application.ExitCode();
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
