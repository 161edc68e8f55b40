#include "support/Forms.h"

#include <algorithm>
#include <functional>
#include <map>

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "config/tables/PvpTables.h"
#include "config/tables/RuleTables.h"
#include "engine/core/Error.h"
#include "engine/data/Text.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/UIForm.h"
#include "engine/ui/Ui.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/flow/SceneManager.h"
#include "game/flow/forms/CommonPokerSelectFormData.h"
#include "game/flow/forms/DeleteAwardChooseFormData.h"
#include "game/flow/forms/EventGetAwardFormData.h"
#include "game/flow/forms/UIComposeFormData.h"
#include "game/road/AwardChooseFormParams.h"
#include "game/road/BattleResultFormData.h"
#include "game/road/RunResults.h"
#include "game/util/LootRolls.h"
#include "runtime/forms/UIExtension.h"
#include "tools/forms/ToolForms.h"
#include "ui/forms/trade/UICostTipForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"
#include "ui/toolkit/tips/HoverTipTrigger.h"

namespace tests {

namespace {

/// What a form is opened with, made of the number that was given.
const std::map<std::string, std::function<engine::Value(int)>, std::less<>> Records = {
    {"UICostTipForm",
     [](int item) {
         const auto nothing = [] {};
         return std::make_shared<forms::CostTipData>(forms::ECostTipType::ShopRemainsAndPotion,
                                                     game::Tables().TBItem->Get(item), nothing, nothing);
     }},
    {"UICommonPokerSelectForm",
     [](int count) {
         constexpr int CutOutWhich = 30006;
         const auto& deck = game::Run().PokerDeckData->PlayerPokerLocalizationDatas();
         return count > 0 ? std::make_shared<game::CommonPokerSelectFormData>(deck, count, CutOutWhich)
                          : game::CommonPokerSelectFormData::ToLookAt(deck);
     }},
    {"UIComposeForm",
     [](int shop) { return std::make_shared<game::UIComposeFormData>(game::Tables().TBShop->GetOrDefault(shop)); }},
    {"UIDeleteAwardChooseForm",
     [](int count) {
         for (int potion = 1; potion <= count + 1; ++potion) game::Run().PotionData->AddPotion(potion);
         return std::make_shared<game::DeleteAwardChooseFormData>(config::ItemType::Potion, count);
     }},
    {"UIAwardChooseForm",
     [](int pool) { return std::make_shared<game::AwardChooseFormParams>(game::Util::GetItemsByPoolId(pool, 3), 1); }},
    {"UIEventGetAwardForm",
     [](int pool) {
         if (pool > 0) return std::make_shared<game::EventGetAwardFormData>(game::Util::GetItemsByPoolId(pool, 2));
         std::vector<game::PotionOrRemainsData> lost;
         for (int relic = 2; relic < 2 - pool; ++relic) lost.emplace_back(relic, config::ItemType::Remains);
         auto loss = std::make_shared<game::EventGetAwardFormData>(std::nullopt, std::move(lost));
         loss->IsAwardLightEffect = false;
         return loss;
     }},
    {"UIGetAwardForm",
     [](int pool) {
         return std::make_shared<engine::Boxed<game::Util::Items>>(game::Util::GetItemsByPoolId(pool, 2));
     }},
    {"UIBossAwardForm",
     [](int pool) {
         return std::make_shared<engine::Boxed<game::Util::Items>>(game::Util::GetItemsByPoolId(pool, 3));
     }},
    {"UIBattleResultForm", [](int stop) { return std::make_shared<game::BattleResultFormData>(stop, false); }},
    {"UIDialogForm",
     [](int) {
         auto question = std::make_shared<boot::DialogParams>();
         question->Message = "Really?";
         return question;
     }},
    {"UIGameBattleResultForm",
     [](int opened) {
         auto end = std::make_shared<game::GameBattleResult>(opened > 0);
         end->Difficulty = opened;
         end->WasHardest = opened > game::Tables().TBAdvanced->GetMaxAdvance();
         return end;
     }},
    {"UISettingForm", [](int isInRun) { return engine::Value(isInRun > 0); }},
    {"UIPvpBattleResultForm",
     [](int match) {
         return std::make_shared<game::PvpBattleResultParams>(match > 0,
                                                              game::Tables().TBPvpMainLine->GetOrDefault(match));
     }},
};

}  // namespace

void OpenForm(const std::string& form) {
    const std::size_t mark = form.find_first_of("=:");
    const std::string name = form.substr(0, mark);
    if (name == "UIRouteChoiceForm") return game::Scenes().GotoMainline(false);  // who draws the roads, too
    engine::Value data;
    if (mark != std::string::npos) data = form.substr(mark + 1);
    if (mark != std::string::npos && form[mark] == '=') {
        const auto number = engine::ReadNumber<int>(form.substr(mark + 1));
        if (!number) throw engine::Error(form + ": a number goes behind =, a text behind :");
        const auto record = Records.find(name);
        data = record == Records.end() ? engine::Value(*number) : record->second(*number);
    }
    if (const auto id = engine::FindEnum<runtime::EUIFormId>(name)) {
        runtime::UIExtension::OpenUI(*id, runtime::FormData(data));
    } else {
        tools::OpenToolForm(name, runtime::FormData(data));
    }
}

std::vector<std::string> Leaks() {
    constexpr int Across = 96, Down = 54;
    constexpr const char* beside[] = {"UIStatisticsPanelForm", "UITransitionSceneSkipForm"};
    const engine::UIForm* top = toolkit::CustomControlManager::TopForm();
    // The tutorial leaves a hole, the other one is a strip along the stage.
    const std::string name = top ? top->Owner().Name() : "";
    if (!top || name == "UIGuideForm" || name == "UIPvpMatchEnemyForm") return {};
    const auto& screen = engine::Get<engine::Screen>();
    std::map<std::string, engine::Vector2> leaks;
    const auto check = [&](const char* what, const engine::Object* taker, engine::Vector2 place) {
        const auto* form = taker ? taker->GetInParents<engine::UIForm>() : nullptr;
        if (!form || form == top || std::ranges::count(beside, form->Owner().Name()) > 0) return;
        leaks[fmt::format("{} {}/{}", what, form->Owner().Name(), taker->Name())] = place;
    };
    for (int i = 0; i < Across * Down; ++i) {
        const int row = i / Across;
        const engine::Vector2 part{(static_cast<float>(i % Across) + 0.5f) / Across,
                                   (static_cast<float>(row) + 0.5f) / Down};
        const engine::Vector2 place = part * engine::Vector2(screen.Width(), screen.Height());
        const engine::Ui::Hit hit = engine::Get<engine::Ui>().TopAt(place);
        if (!hit.graphic) continue;
        engine::Object& element = hit.graphic->Owner();
        check("press", engine::Pointers::HandlerOf<engine::PointerDownHandler>(&element), place);
        check("press", engine::Pointers::HandlerOf<engine::PointerClickHandler>(&element), place);
        const auto* tip = element.GetInParents<toolkit::HoverTipTrigger>();
        check("tip", tip ? &tip->Owner() : nullptr, place);
    }
    std::vector<std::string> lines;
    for (const auto& [what, place] : leaks) {
        lines.push_back(fmt::format("{} covers {} at {:.0f},{:.0f}", top->Owner().Name(), what, place.x, place.y));
    }
    return lines;
}

}  // namespace tests
