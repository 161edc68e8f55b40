#include "bots/Traveller.h"

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Random.h"
#include "engine/data/Text.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace tests {

using engine::Remote;

namespace {

constexpr int FramesBetweenPresses = 20;

}  // namespace

Traveller::Traveller() {
    const auto presses = [this](const char* form, std::initializer_list<const char*> buttons) {
        std::vector<std::string> paths;
        for (const char* button : buttons) paths.push_back(fmt::format("{}/{}", form, button));
        m_Forms[form] = [paths] { std::ranges::any_of(paths, Press); };
    };
    presses("UILoginForm", {"Btn_Login"});
    presses("UIDomainForm", {"Btn_NewChallenge", "Btn_Challenge", "Btn_Continue", "Btn_StartGame"});
    presses("UIPvpSkinSelectForm", {"Btn_Start"});
    m_Forms["UIPvpPokerSelectForm"] = m_Forms["UIStatisticsPanelForm"] = [] {
        if (!PressAny("UIPvpPokerSelectForm/PvpOffer")) Press("UIStatisticsPanelForm/Btn_Close");
    };
    m_Forms["UIPvpBattleResultForm"] = [this] {
        Arrive();
        Press("UIPvpBattleResultForm/GoOn");
    };
    presses("UITransitionSceneSkipForm", {"Btn_Skip"});
    presses("UIBattleResultForm", {"Btn_Bg"});
    presses("UIGameBattleResultForm", {"Btn_Mask"});
    presses("UIEventGetAwardForm", {"Btn_Close"});
    presses("UIComposeHelpForm", {"Btn_Close"});
    presses("UIDuelForm", {"Btn_PokerPile"});
    presses("UIDialogForm", {"Btn_Sure"});
    // What he has opened by mistake
    presses("UISettingForm", {"Btn_Back"});
    presses("UIHandbookForm", {"Btn_Back"});
    presses("UIHandbookDetailForm", {"Btn_Back"});
    presses("UIHelpForm", {"Btn_Close"});
    presses("UIServiceForm", {"Btn_Close"});
    presses("UIAdviceDetailForm", {"Btn_Close"});
    presses("UICostTipForm", {"Btn_Cancel"});
    presses("UIPokerPileForm", {"Btn_mask"});
    presses("UIRouteDisplayForm", {"Btn_Cover"});
    presses("UIDialogueForm", {"EventSelectionItem#1", "Btn_Mask"});
    m_Forms["UIHeroSelectForm"] = [this] {
        if (m_Presses == 1) PressAny("UIHeroSelectForm/HeroItem");
        if (m_Presses > 2) Press("UIHeroSelectForm/Btn_Start");
    };
    m_Forms["UIRouteChoiceForm"] = [this] {
        Arrive();
        const bool isTop = engine::RandomOf(engine::RandomStream::General).Range(0, 2) == 0;
        if (Press("UIRouteChoiceForm/Btn_Cover")) return;
        Press(isTop ? "UIRouteChoiceForm/TopOuterItem" : "UIRouteChoiceForm/BottomOuterItem");
    };
    m_Forms["UIGameEventForm"] = [] { PressAny("UIGameEventForm/EventSelectionItem"); };
    m_Forms["UIAwardChooseForm"] = m_Forms["UIBossAwardForm"] = [this] { TakeBest(); };
    m_Forms["UICardRemoveOrComposeForm"] = [this] {
        const bool isBusy = !HasEnough() && (Press(m_Form + "/Btn_Compose") || Press(m_Form + "/Btn_Remove"));
        if (!isBusy && !Press(m_Form + "/Btn_Close")) Press(m_Form + "/Btn_Next");
    };
    m_Forms["UIComposeForm"] = [this] {
        const bool isBusy = !HasEnough() && (Press(m_Form + "/Btn_Fusion") || Press(m_Form + "/Btn_ComposeItem2") ||
                                             Press(m_Form + "/Btn_ComposeItem1"));
        if (!isBusy) Press(m_Form + "/Btn_Back");
    };
    m_Forms["UIShopForm"] = [this] { Buy(); };
    m_Forms["UICommonPokerSelectForm"] = [this] { Pick(m_Form, "CommonPokerSelectItem"); };
    m_Forms["UIDeleteAwardChooseForm"] = [this] { Pick(m_Form, "DeleteAwardChooseItem"); };
    m_Playing = engine::Application::The().During(engine::Phase::Input, [this] { Step(); });
}

void Traveller::Step() {
    if (engine::Application::The().Clock().Frame() % FramesBetweenPresses != 0) return;
    const engine::UIForm* top = toolkit::CustomControlManager::TopForm();
    std::string form = top ? top->Owner().Name() : "UITransitionSceneSkipForm";
    if (form != m_Form) m_Form = std::move(form), m_Presses = 0;
    const auto known = m_Forms.find(m_Form);
    if (known == m_Forms.end()) return;
    ++m_Presses;
    ++m_AtStop;
    known->second();
}

bool Traveller::Press(Path path) {
    if (!Remote::Find(path) || !Remote::CanPress(path)) return false;
    try {
        Remote::Press(path);
        return true;
    } catch (const engine::Error&) {
        return false;  // something lies over it
    }
}

int Traveller::Count(Path entry) {
    int count = 0;
    while (Remote::Find(fmt::format("{}#{}", entry, count + 1))) ++count;
    return count;
}

std::string Traveller::Any(Path entry) {
    const int count = Count(entry);
    return fmt::format("{}#{}", entry, 1 + engine::RandomOf(engine::RandomStream::General).Range(0, count));
}

bool Traveller::PressAny(Path entry) {
    return Press(Any(entry));
}

/// Cards by their strength. Anything else helps always.
void Traveller::TakeBest() {
    constexpr int WorthOfOthers = 30;
    const std::string entry = m_Form + "/UIAwardChooseItem";
    const auto number = [](Path path) {
        return Remote::Find(path) ? engine::ReadNumber<int>(Remote::Read(path)).value_or(0) : 0;
    };
    int best = 0, most = -1;
    for (int i = 1; i <= Count(entry); ++i) {
        const std::string item = fmt::format("{}#{}", entry, i);
        const bool isCard = Remote::Find(item + "/attackText");
        const int worth = isCard ? number(item + "/attackText") + number(item + "/hpText") : WorthOfOthers;
        if (worth > most) best = i, most = worth;
    }
    // Full pockets take nothing.
    if (best == 0 || m_Presses > 10 || !Press(fmt::format("{}#{}", entry, best))) Press(m_Form + "/Btn_Next");
}

void Traveller::Buy() {
    const bool isFirst = !std::exchange(m_HasChosen, true);
    const bool wantsToMerge = isFirst && engine::RandomOf(engine::RandomStream::General).Range(0, 2) == 0;
    if (wantsToMerge && Press(m_Form + "/Btn_WorkShop")) return;
    for (const char* ware : {"ShopRemainsAndPotionItem", "ShopCardItem"}) {
        const std::string item = Any(m_Form + "/" + ware);
        const bool canPay = !Remote::Find(item + "/TooDear") && !Remote::Find(item + "/SellOut");
        if (!HasEnough() && canPay && Press(item)) return;
    }
    if (HasEnough()) Press(m_Form + "/Btn_Back");
}

void Traveller::Pick(Path form, Path entry) {
    if (m_Presses % 2 == 0 && Press(form + "/Btn_Confirm")) return;
    // In a list that he only looks at, presses change nothing.
    const bool isEnough = m_Presses > 20 && Press(form + "/Btn_Back");
    if (!isEnough && !PressAny(form + "/" + entry)) Press(form + "/Btn_Back");
}

}  // namespace tests
