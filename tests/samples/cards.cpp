// Cards in all their states, all creatures, and full hands on the table: sample_cards FOLDER [zh] [2400x1080]
#include <algorithm>
#include <cstdio>
#include <span>
#include <string>
#include <vector>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/UIComponent.h"
#include "engine/window/Window.h"
#include "game/Game.h"
#include "runtime/entry/GameEntry.h"
#include "support/DuelOnScreen.h"
#include "support/LoadedGame.h"
#include "ui/battle/cards/CardItem.h"

using config::Attributes;
using game::CampType;
using runtime::GameEntry;

namespace {

constexpr const char* Sheet = R"(<widget name="Sheet" anchor="fill"><felt/>
  <grid name="Cards" at="40,60,1840,980" cell="240,336" gap="66,110" columns="6"/></widget>)";

struct State {
    int card;
    game::AttributeAmounts more{};
    bool isFaceUp = true;
};
const State States[] = {
    {1003},
    {1006, {{Attributes::CardPoint, -3}}},
    {1006, {{Attributes::CardPoint, 2}}},
    {1008, {{Attributes::DamageReduce, 2}, {Attributes::CreatureAttack, 3}}},
    {1007, {{Attributes::HitCombo, 1}, {Attributes::HolyShield, 1}}},
    {1005, {{Attributes::CreatureHP, -2}}},
    {1010},
    {1010, {}, false},
};

void Frames(int count) {
    while (count-- > 0) engine::Application::The().Frame();
}

}  // namespace

int main(int count, char** words) try {
    if (count < 2) return std::puts("sample_cards FOLDER [zh] [2400x1080]"), 1;
    const std::string folder = words[1];
    int width = 1920, height = 1080;
    bool isChinese = false;
    for (int i = 2; i < count; ++i) {
        if (std::sscanf(words[i], "%dx%d", &width, &height) != 2) isChinese = true;
    }
    engine::Log::SetLevel(engine::LogLevel::Warning);
    engine::Application application({.headless = true});
    engine::Get<engine::Window>().Open({.width = width, .height = height, .picturesOnly = true});
    const auto save = [&](const std::string& name) {
        engine::Get<engine::Screen>().Save(folder + "/" + name + ".png");
        Frames(1);  // it is the next one
    };

    tests::DuelOnScreen duel;
    tests::Speak(isChinese ? engine::Language::ChineseSimplified : engine::Language::English);
    duel.Open();
    Frames(200);
    const auto& cards = *game::Tables().TbCard;
    engine::Object& group = GameEntry::UI().GetUIGroup("UIEffect")->Helper()->Owner();
    const auto draw = [&](const std::string& name, std::span<const State> states) {
        engine::Object& sheet = engine::Get<engine::Layouts>().Read(Sheet, "sheet")->Make(&group);
        for (const State& state : states) {
            engine::Object& made = engine::Get<engine::Layouts>().Make("CardItem", sheet.Find("Cards"));
            const auto card = std::make_shared<game::Poker>(cards.Get(state.card), CampType::Player, "");
            card->ChangeCardAttribute(state.more, state.more);
            made.Get<battle::CardItem>()->Init(card);
            made.Get<battle::CardItem>()->TurnUp(state.isFaceUp);
        }
        Frames(5);
        save(name);
        sheet.Destroy();
    };
    draw("states", States);
    std::vector<State> cast;
    for (const auto* row : cards.DataList()) {
        if (row->Id < 2000 && row->CardCount) cast.push_back({row->Id});
    }
    for (std::size_t first = 0; first < cast.size(); first += 12) {
        draw(fmt::format("cast-{}", first / 12 + 1),
             std::span(cast).subspan(first).first(std::min<std::size_t>(12, cast.size() - first)));
    }

    duel.Table().Chooser.Confirm();
    application.FrameUntil([&] { return game::Duel().Controls.IsInteractive(); }, 3000);
    duel.Deal(CampType::Player, {1002, 1003});
    duel.Deal(CampType::Enemy, {1009});
    Frames(60);
    save("four");

    auto& table = duel.Table();
    const auto make = [](int id) { return game::PokerPile::CreateNewPokersNotAdd({id}, false, CampType::Player); };
    const auto sleeve = table.Palming.Spawn({{make(1107).front()}});
    const auto winner =
        table.ShowArea.Spawn({{make(1010).front(), game::EDeckName::OwnDraw, nullptr, game::EAfterShow::WinsToHand}});
    for (int i = 0; i < 7; ++i) {
        Frames(i ? 8 : 66);
        save("win-" + std::to_string(i));
    }
    Frames(200);
    const auto pick = table.Chooser.Choose({game::EChoicePlace::Hand, table.PlayerHand.GetPokers(), 1});
    Frames(10);
    table.Chooser.Press(*table.PlayerHand.GetPokers()[1]);
    Frames(40);
    save("confirm");
    table.Chooser.Confirm();
    Frames(60);

    duel.Deal(CampType::Player, {1002, 1004, 1006, 1003, 1005, 1010, 1009});
    duel.Deal(CampType::Enemy, {1004, 1008});
    Frames(60);
    save("twelve");
    game::Pokers all = duel.Table().PlayerHand.GetPokers();
    for (const auto& card : duel.Table().EnemyHand.GetPokers()) all.push_back(card);
    const auto choice = duel.Table().Chooser.Choose({game::EChoicePlace::Picker, all, 2});
    application.FrameUntil([&] { return duel.Table().Chooser.Question(); }, 3000);
    duel.Table().Chooser.Press(*all[3]);
    Frames(30);
    save("picker");
    GameEntry::UI().CloseAllLoadedUIForms();
    return 0;
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
