#include "ui/battle/cards/GridShowCardDeck.h"

#include <algorithm>

#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "ui/toolkit/focus/HandleKeysConfigList.h"
#include "ui/toolkit/tips/HoverTipItem.h"

namespace battle {

using engine::Tween;
using game::CampType;

using Picker = GridShowCardDeck;
static const engine::Part<Picker> Known("GridShowCardDeck", [](auto& part) {
    part("uiRoot", &Picker::uiRoot)("btnConfirm", &Picker::btnConfirm)("btnBack", &Picker::btnBack);
    part("Ribbon", &Picker::Ribbon)("Hint", &Picker::Hint)("descrip", &Picker::descrip);
    part("playerLayout", &Picker::playerLayout)("enemyLayout", &Picker::enemyLayout);
    part("Mine", &Picker::Mine)("Theirs", &Picker::Theirs);
});

namespace {

constexpr int TablePage = 0, PickerPage = 1;  // of the form's keys

game::CardChooser& Chooser() {
    return runtime::CustomGameEntry::Get<game::CardTable>().Chooser;
}

void PutAt(engine::Component& row, float y) {
    row.Owner().SetPosition({row.Owner().Position().x, y, 0});
}

}  // namespace

void Picker::Created() {
    btnConfirm->Clicked.Add(engine::On(this, [] { Chooser().Confirm(); }));
    btnBack->Clicked.Add(engine::On(this, [] { Chooser().TakeBack(); }));
}

void Picker::Step() {
    const game::CardChoice* question = Chooser().Question();
    btnConfirm->interactable = question && question->IsComplete();
    btnBack->Owner().SetActive(Chooser().CanTakeBack());
    if (!question || Hint->Owner().IsActive()) return;
    const int amount = std::min(question->Amount, static_cast<int>(question->Cards.size()));
    const auto& texts = runtime::GameEntry::Localization();
    Hint->SetText(amount == 1 ? texts.GetString("93103") : texts.GetFormatStr("90613", {std::to_string(amount)}));
    Hint->Owner().SetActive(true);
}

HorizontalCardHolder& Picker::RowOf(CampType side) const {
    return side == CampType::Enemy ? *enemyLayout : *playerLayout;
}

void Picker::Open(std::size_t players, std::size_t enemys, const std::string& text) {
    constexpr float FromMiddle = 172;
    const bool hasBoth = players > 0 && enemys > 0;
    playerLayout->Expect(players);
    enemyLayout->Expect(enemys);
    PutAt(*playerLayout, hasBoth ? -FromMiddle : 0);
    PutAt(*enemyLayout, hasBoth ? FromMiddle : 0);
    Mine->SetActive(hasBoth);
    Theirs->SetActive(hasBoth);
    descrip->SetText(toolkit::TextOnPaper(text));
    Hint->Owner().SetActive(false);  // until he can
    Ribbon->SetActive(!text.empty());
    uiRoot->Owner().SetActive(true);
    uiRoot->catchesPointer = true;
    Fade(1);
    TakeKeys(true);
}

void Picker::Close() {
    uiRoot->catchesPointer = false;
    Fade(0);
    TakeKeys(false);
}

void Picker::Fade(float to) {
    constexpr float Time = 0.2f;
    Tween::KillAll(uiRoot);
    Tween::Value(uiRoot, uiRoot->opacity, to, Time, [root = uiRoot](float opacity) {
        root->opacity = opacity;
    }).OnEnd([root = uiRoot, to] { root->Owner().SetActive(to > 0); });
}

void Picker::ShowConfirm(bool isShown) {
    btnConfirm->Owner().SetActive(isShown);
}

void Picker::TakeKeys(bool isOpen) {
    if (auto* keys = Owner().GetInParents<toolkit::HandleKeysConfigList>()) keys->Init(isOpen ? PickerPage : TablePage);
}

}  // namespace battle
