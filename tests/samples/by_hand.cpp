// Plays the game without a window, step by step, for whoever plays it from pictures: a line of the terminal is a step,
// see engine/ui/Remote.h, and the game stands still between them. It takes the options of the game:
//   sample_by_hand --language en --size 1920x1080 --save-folder DIR
// Each step is answered with the seconds since the start and those that it took; one that fails says why, and the game
// goes on. More steps:
//   tap 960 540       a thumb touches that pixel of a picture, or the middle of an element that is named instead
//   finger 1 960 540  finger 0, 1 or 2 touches there and stays; said again, it slides there
//   finger 1 up       and lets go
//   bot UIShopForm    a bot plays until that begins to appear: "wait 2s" before a picture
//   bot 20            or for so many seconds
//   taught            the tutorial is over
//   heroes            all of them can be chosen, once the menu is there
//   hp 1              of the hero who fights
//   pace              tells from now on what the player waits for in duels; said again, no more
//   focus             tells what keys and gamepads stand on
//   sounds            tells from now on what is heard, each with the second; said again, no more
//   film NAME 6       from now on a picture of each sixth frame, also while a bot plays; "film" alone ends it
#include <fmt/format.h>

#include <array>
#include <cstdio>
#include <iostream>
#include <optional>
#include <sstream>
#include <string>

#include "boot/launch/Launch.h"
#include "bots/Traveller.h"
#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/data/Text.h"
#include "engine/draw/Screen.h"
#include "engine/sound/SoundComponent.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIForm.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/util/ConfigBranches.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using engine::Task;

namespace {

bool tellsPace = false, tellsSounds = false;

struct {
    std::string name;
    int step = 0, frame = 0;
} film;

double Now() {
    return engine::Application::The().Clock().Time(engine::TimeKind::Unscaled);
}

/// The form on top, and in a duel what both sides do and whether the player may.
std::string Stand() {
    const engine::UIForm* form = toolkit::CustomControlManager::TopForm();
    std::string stand = form ? form->Owner().Name() : "";
    const auto& duel = game::Duel();
    if (!duel.CheckValid()) return stand;
    const auto& words = duel.GameInningData;
    return fmt::format("{}  {}  {}  {}", stand, engine::NameOf(words.CurPlayerState()),
                       engine::NameOf(words.CurEnemyState()), duel.Controls.IsInteractive() ? "his turn" : "waits");
}

/// What keys and gamepads stand on, with all that it lies in.
std::string Focus() {
    const auto& keys = runtime::CustomGameEntry::Get<toolkit::CustomControlManager>();
    std::string path = keys.IsSelectedOne() ? "" : "nothing";
    const engine::Object* at = keys.IsSelectedOne() ? keys.m_HandleBorder->Owner().Parent() : nullptr;
    for (; at; at = at->Parent()) path.insert(0, "/" + at->Name());
    return path;
}

Task<> TellPace() {
    std::string last;
    for (double since = 0;; co_await engine::NextFrame()) {
        if (!tellsPace) continue;
        std::string now = Stand();
        if (now == last) continue;
        fmt::print("  {:5.2f} s  {}\n", Now() - since, last);
        since = Now();
        last = std::move(now);
    }
}

Task<> TellSounds() {
    for (double until = 0;; co_await engine::NextFrame()) {
        const double last = until;
        for (const auto& sound : engine::Get<engine::SoundComponent>().Heard()) {
            if (sound.time <= last) continue;
            until = sound.time;
            if (tellsSounds) fmt::print("  {:.2f}  {}  {}\n", sound.time, sound.group, sound.path);
        }
    }
}

Task<> TakeFilm() {
    for (;; co_await engine::NextFrame()) {
        if (film.name.empty() || film.frame++ % film.step != 0) continue;
        Detach(engine::PlayScript(fmt::format("picture {}{:04}.png", film.name, film.frame - 1), ""));
    }
}

Task<> LetPlayUntil(std::string place) {
    constexpr double Patience = 3600;
    const tests::Traveller traveller;
    const auto seconds = engine::ReadNumber<double>(place);
    const double end = Now() + seconds.value_or(Patience);
    while (Now() < end && (seconds || !engine::Remote::Find(place))) co_await engine::NextFrame();
    if (Now() >= end && !seconds) throw engine::Error("the bot never came there");
}

/// "960 540", from the upper left corner as in pictures, or the path of an element.
engine::Vector2 PlaceOf(const std::string& words) {
    float x = 0, y = 0;
    if (std::sscanf(words.c_str(), "%f %f", &x, &y) == 2) {
        return {x, static_cast<float>(engine::Get<engine::Screen>().Height()) - y};
    }
    engine::Object& element = engine::Remote::Need(words);
    return engine::Get<engine::Ui>().ToScreen(element, engine::RectTransform::On(element).Local().Centre());
}

std::array<std::optional<engine::Vector2>, 3> fingers;  // where they touch

Task<> MoveFinger(int number, std::string words) {
    constexpr int Frames = 10;
    auto& input = engine::Get<engine::Input>();
    auto& finger = fingers.at(number);
    if (words == "up") {
        if (finger) input.ReleasePointer(*finger, engine::PointerButton::Left, number);
        finger.reset();
    } else {
        const engine::Vector2 to = PlaceOf(words);
        if (!finger) input.PressPointer(to, engine::PointerButton::Left, number);
        for (int left = Frames; finger && left > 0; --left) {
            finger = *finger + (to - *finger) / static_cast<float>(left);
            input.MovePointer(*finger, number);
            co_await engine::NextFrame();
        }
        finger = to;
    }
    co_await engine::NextFrame();
    co_await engine::NextFrame();
}

Task<> Tap(std::string words) {
    constexpr int Frames = 4;
    co_await MoveFinger(0, std::move(words));
    for (int i = 0; i < Frames; ++i) co_await engine::NextFrame();
    co_await MoveFinger(0, "up");
}

Task<> Do(std::string step) {
    if (step.starts_with("bot ")) {
        co_await LetPlayUntil(step.substr(4));
    } else if (step.starts_with("tap ")) {
        co_await Tap(step.substr(4));
    } else if (step.starts_with("finger ") && step.size() > 9) {
        co_await MoveFinger(step[7] - '0', step.substr(9));
    } else if (step == "taught") {
        runtime::GameConfig::SettingData::SetIsTutorIsFinished(true);
    } else if (step == "heroes") {
        for (const auto* hero : game::Hero_ConfigBranch::Instance().GetHeroList(false))
            game::Run().HeroData->TryAddHero(hero->Id, true);
    } else if (step.starts_with("hp ")) {
        game::Character* hero = game::Heroes().CharacterEntityLogic();
        if (!hero) throw engine::Error("nobody fights");
        hero->Data()->SetCurHp(engine::ReadNumber<int>(step.substr(3)).value_or(1));
    } else if (step == "pace") {
        tellsPace = !tellsPace;
    } else if (step == "focus") {
        fmt::print("  {}\n", Focus());
    } else if (step == "sounds") {
        tellsSounds = !tellsSounds;
    } else if (step.starts_with("film")) {
        film = {};
        std::istringstream words(step.substr(4));
        if (!(words >> film.name >> film.step) || film.step < 1) film = {};
    } else {
        co_await engine::PlayScript(std::move(step), "");
    }
}

Task<> Play() {
    for (std::string step; std::getline(std::cin, step);) {
        const double begin = Now();
        std::string why;
        try {
            co_await Do(step);
        } catch (const std::exception& error) {
            why = std::string(": ") + error.what();
        }
        fmt::print("[{:.2f} +{:.2f}] {}{}\n", Now(), Now() - begin, step, why);
        std::fflush(stdout);
    }
    engine::Application::The().Quit(0);
}

const boot::Launch::AtStart Known([] {
    Detach(Play());
    Detach(TellPace());
    Detach(TellSounds());
    Detach(TakeFilm());
});

}  // namespace

int main(int count, char** words) {
    std::vector<const char*> all(words, words + count);
    all.push_back("--headless");
    engine::Options options;
    if (const auto exitCode = options.Read(static_cast<int>(all.size()), all.data())) return *exitCode;
    return boot::Launch(options, words).Run();
}
