// Cards in all their states, in both languages: sample_cards FOLDER
#include <cstdio>

#include "config/ConfigComponent.h"
#include "config/tables/CardTables.h"
#include "engine/draw/Screen.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/UIComponent.h"
#include "engine/window/Window.h"
#include "runtime/constants/ConstantUI.h"
#include "runtime/entry/GameEntry.h"
#include "support/DuelScene.h"
#include "ui/battle/cards/CardItem.h"

using engine::Language;
using runtime::GameEntry;

namespace {

constexpr const char* Sheet =
    R"(<widget name="Sheet"><felt/><grid name="Cards" at="40,60,1840,980" cell="240,336" gap="66,110" columns="6"/></widget>)";


}  // namespace

int main(int count, char** words) try {
    if (count < 2) return std::puts("sample_cards FOLDER"), 1;
    engine::Application application({});
    engine::Window::Options options;
    options.picturesOnly = true;
    options.width = 1920;
    options.height = 1080;
    engine::Get<engine::Window>().Open(options);
    tests::DuelScene duel;
    duel.Begin();
    const auto& tables = *GameEntry::Config().Tables;
    engine::Object& group = GameEntry::UI().GetUIGroup("Panel")->Helper()->Owner();
    const auto layout = engine::Get<engine::Layouts>().Read(Sheet, "sheet");
    for (const Language language : {Language::English, Language::ChineseSimplified}) {
        GameEntry::Localization().Language = language;
        GameEntry::Config().LocalizationParseData();
        for (int page = 0, next = 0; next < static_cast<int>(tables.TbCard->DataList().size()); ++page) {
            engine::Object& sheet = layout->Make(&group);
            for (int i = 0; i < 12 && next < static_cast<int>(tables.TbCard->DataList().size()); ++i, ++next) {
                engine::Object& made = engine::Get<engine::Layouts>().Make("CardItem", sheet.Find("Cards"));
                made.Get<battle::CardItem>()->Init(*tables.TbCard->DataList()[next]);
            }
            for (int i = 0; i < 10; ++i) application.Frame();
            engine::Get<engine::Screen>().Save(std::string(words[1]) + "/cards-" + engine::NameOf(language) + "-" +
                                               std::to_string(page) + ".png");
            sheet.Destroy();
            if (page == 2) break;
        }
    }
    return 0;
} catch (const std::exception& why) {
    std::fprintf(stderr, "%s\n", why.what());
    return 1;
}
