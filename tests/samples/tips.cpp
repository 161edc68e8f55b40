// What tips tell, in both languages, and how they look.
//   sample_tips             prints the tips of all cards, relics, potions, skills and buffs
//   sample_tips FOLDER      draws one of each kind, at all edges of the screen and on three screens
#include <cstdio>
#include <string>
#include <vector>

#include "boot/forms/UIExtension.h"
#include "config/Tables.h"
#include "config/tables/CardTables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/RuleTables.h"
#include "config/tables/SkillTables.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Screen.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/text/RichText.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "engine/window/Window.h"
#include "game/Game.h"
#include "game/util/HoverTips.h"
#include "runtime/entry/CustomGameEntry.h"
#include "support/LoadedGame.h"
#include "ui/toolkit/tips/HoverTipViewManage.h"

namespace {

using engine::Language;
using game::Util::HoverType;
using tests::Speak;

template <class Table>
void Print(const char* kind, const Table& table, HoverType type) {
    for (const auto* row : table.DataList()) {
        std::printf("\n%s %d\n", kind, row->Id);
        for (const Language language : {Language::English, Language::ChineseSimplified}) {
            Speak(language);
            for (const auto& entry : game::Util::HoverEntries(row->Id, type)) {
                const bool isPrimary = entry.Level == toolkit::EHoverLevel::Primary;
                std::printf("  %s%s | %s%s", isPrimary ? "" : "    ? ", engine::PlainText(entry.Title).c_str(),
                            engine::PlainText(entry.Content).c_str(), entry.CardId ? "card" : "");
                std::printf(entry.CardId ? " %d\n" : "\n", entry.CardId);
            }
        }
    }
}

struct Shown {
    const char* name;
    HoverType type;
    int id;
    engine::Vector2 place;  // of a thing of 240 x 336, from the middle of the screen
};
const std::vector<Shown> Things = {
    {"card", HoverType::Card, 1007, {-500, -300}},
    {"card-that-brings-one", HoverType::Card, 1111, {700, -200}},
    {"card-with-words", HoverType::Card, 1009, {-20, 0}},
    {"relic", HoverType::Remains, 13, {-800, 500}},
    {"potion", HoverType::Potion, 12, {800, 500}},
    {"skill", HoverType::SKill, 2005, {-900, -500}},
    {"buff", HoverType::Buff, 4, {900, -500}},
    {"pile", HoverType::DarwPile, 1, {-900, 0}},
    {"up-the-sleeve", HoverType::PalmingCard, 1101, {300, -300}},
};

void Draw(const std::string& folder) {
    auto& tips = runtime::CustomGameEntry::Get<toolkit::HoverTipViewManage>();
    auto& application = engine::Application::The();
    auto& table = engine::Get<engine::Layouts>().Read("<felt/>", "table")->Make(&boot::UIExtension::GetInstanceRoot());
    auto& thing = engine::Object::Create("Thing", &table);
    thing.Add<engine::Picture>().Show("cardback.1");
    engine::RectTransform::On(thing).SetSize(engine::Vector2{240, 336});
    application.FrameUntil([&] { return tips.HoverTipView(); });
    for (const auto& [width, height] : {std::pair{1280, 720}, {1600, 720}, {1024, 768}}) {
        engine::Get<engine::Screen>().SetSize(width, height);
        for (const Language language : {Language::English, Language::ChineseSimplified}) {
            Speak(language);
            for (const Shown& one : Things) {
                thing.SetPosition({one.place.x, one.place.y, 0});
                application.Frame();
                tips.CreateHoverTip(game::Util::HoverEntries(one.id, one.type), thing);
                application.Frame();
                engine::Get<engine::Screen>().Save(folder + "/" + one.name +
                                                   (language == Language::English ? "-en-" : "-zh-") +
                                                   std::to_string(width) + ".png");
                application.Frame();
            }
        }
    }
}

}  // namespace

int main(int count, char** words) {
    engine::Log::SetLevel(engine::LogLevel::Warning);
    engine::Application application({});
    if (count > 1) {
        engine::Window::Options options;
        options.picturesOnly = true;
        engine::Get<engine::Window>().Open(options);
    }
    tests::LoadGame();
    if (count > 1) {
        Draw(words[1]);
        return 0;
    }
    const config::Tables& tables = game::Tables();
    Print("card", *tables.TbCard, HoverType::Card);
    Print("relic", *tables.TbRemains, HoverType::Remains);
    Print("potion", *tables.TBPotion, HoverType::Potion);
    Print("skill", *tables.TbSkill, HoverType::SKill);
    Print("buff", *tables.TbBuff, HoverType::Buff);
}
