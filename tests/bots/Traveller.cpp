#include "bots/Traveller.h"

#include <algorithm>

#include <fmt/format.h>

#include "bots/Taste.h"
#include "engine/core/Application.h"
#include "engine/core/Random.h"
#include "engine/data/Text.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Remote.h"
#include "engine/ui/UIForm.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "game/road/EventOptions.h"
#include "runtime/entry/GameEntry.h"
#include "ui/battle/lists/UIAwardChooseItem.h"
#include "ui/forms/story/EventSelectionItem.h"
#include "ui/forms/trade/ShopItems.h"
#include "ui/forms/trade/UICommonPokerSelectForm.h"
#include "ui/toolkit/focus/CustomControlManager.h"

namespace tests {

using engine::Remote;

namespace {

constexpr int FramesBetweenPresses = 20;

/// What an entry of a list shows; null while it shows nothing.
toolkit::CommonItemDataPtr Shown(const std::string& entry) {
    return Remote::Need(entry).Get<toolkit::CommonItem>()->GetData();
}

bool CanPay(const std::string& price) {
    return engine::ReadNumber<int>(Remote::Read(price)).value_or(0) <= game::Hero().Gold;
}

}  // namespace

Traveller::Traveller(const Habits& habits) : m_Habits(habits) {
    const auto presses = [this](const char* form, std::initializer_list<const char*> buttons) {
        std::vector<std::string> paths;
        for (const char* button : buttons) paths.push_back(fmt::format("{}/{}", form, button));
        m_Forms[form] = [paths] { std::ranges::any_of(paths, Press); };
    };
    presses("UILoginForm", {"Btn_Login"});
    presses("UIDomainForm", {"Btn_NewChallenge", "Btn_Challenge", "Btn_Continue", "Btn_StartGame"});
    m_Forms["UIPvpSkinSelectForm"] = [] {
        if (!Press("UIPvpSkinSelectForm/Btn_Start")) PressAny("UIPvpSkinSelectForm/PvpSkinItem");
    };
    m_Forms["UIPvpPokerSelectForm"] = m_Forms["UIStatisticsPanelForm"] = [] {
        if (!PressAny("UIPvpPokerSelectForm/PvpOffer")) Press("UIStatisticsPanelForm/Btn_Close");
    };
    m_Forms["UIPvpBattleResultForm"] = [this] {
        Arrive();
        Press("UIPvpBattleResultForm/GoOn");
    };
    presses("UITransitionSceneSkipForm", {"Btn_Skip"});
    presses("UIBattleResultForm", {"Btn_Bg"});
    presses("UIGameBattleResultForm", {"GoOn"});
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
        if (m_Presses == 3 && m_Habits.isHard) Press("UIHeroSelectForm/Btn_Advance");
        if (m_Presses > 4) Press("UIHeroSelectForm/Btn_Start");
    };
    m_Forms["UIRouteChoiceForm"] = [this] { PickRoad(); };
    m_Forms["UIGameEventForm"] = [this] {
        const std::string option = "UIGameEventForm/EventSelectionItem";
        const bool isTaken = !HasEnough() && PressBest(option, [](Path entry) {
            const auto shown = std::static_pointer_cast<forms::EventSelectionItemData>(Shown(entry));
            const config::EventSelectionData& choice = shown->EventSelectionData;
            return game::EventOptions::CanPay(choice) ? Taste::Of(choice) : -1;
        });
        if (!isTaken) PressAny(option);
    };
    m_Forms["UIAwardChooseForm"] = m_Forms["UIBossAwardForm"] = [this] { TakeBest(); };
    m_Forms["UICardRemoveOrComposeForm"] = [this] { Mend(); };
    m_Forms["UIComposeForm"] = [this] {
        const bool isBusy = !HasEnough() && (Press(m_Form + "/Btn_Fusion") || Press(m_Form + "/Btn_ComposeItem2") ||
                                             Press(m_Form + "/Btn_ComposeItem1"));
        if (!isBusy) Press(m_Form + "/Btn_Back");
    };
    m_Forms["UIShopForm"] = [this] { Buy(); };
    m_Forms["UICommonPokerSelectForm"] = [this] { PickCard(); };
    m_Forms["UIDeleteAwardChooseForm"] = [this] { PickThing(); };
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
    return Remote::TryPress(path);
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

bool Traveller::PressBest(Path entry, const Worth& worth) {
    std::vector<std::pair<float, std::string>> entries;
    for (int i = 1; i <= Count(entry); ++i) {
        std::string path = fmt::format("{}#{}", entry, i);
        const float its = Shown(path) ? worth(path) : -1;
        if (its >= 0) entries.emplace_back(its, std::move(path));
    }
    std::ranges::sort(entries, std::greater());
    return std::ranges::any_of(entries, [](const auto& one) { return Press(one.second); });
}

/// Nobody is always right.
float Traveller::Judge(const config::Item_Config& item) {
    if (game::Way().WorldLevel == 1) m_Offered.insert(item.Id);
    if (item.ItemType == config::ItemType::Card && !m_Habits.takesCards) return -1;
    return Taste::Of(item) * engine::RandomOf(engine::RandomStream::General).Range(0.75f, 1.25f);
}

float Traveller::Judge(const config::Mainline_Config& stop) const {
    constexpr float MoreThanAll = 10'000;
    const bool isElite = stop.MainlineType == config::MainlineType::JYMonster;
    const float fights = isElite ? 1.5f : stop.MainlineType == config::MainlineType::Monster ? 1.0f : 0.0f;
    return Taste::Of(stop) + fights * static_cast<float>(m_Habits.fights) * MoreThanAll;
}

void Traveller::PickRoad() {
    Arrive();
    if (Press("UIRouteChoiceForm/Btn_Cover")) return;
    std::vector<float> worth;
    for (const auto& road : game::Way().GetSelectRoutes()) {
        float& sum = worth.emplace_back(0.0f);
        for (const auto* stop : road) sum += Judge(*stop);
    }
    const bool isTop = worth.size() < 2 || worth[0] >= worth[1];
    Press(isTop ? "UIRouteChoiceForm/TopOuterItem" : "UIRouteChoiceForm/BottomOuterItem");
}

void Traveller::TakeBest() {
    const bool isTaken = m_Presses <= 10 && PressBest(m_Form + "/UIAwardChooseItem", [this](Path entry) {
                             const auto offer = Shown(entry)->GetData<battle::UIAwardChooseItemData>();
                             return offer->IsSelect ? -1 : Judge(*offer->ItemConfig);
                         });
    if (isTaken) return;
    if (Remote::Find(m_Form + "/Btn_Next")) {
        Press(m_Form + "/Btn_Next");
    } else {
        PressAny(m_Form + "/UIAwardChooseItem");  // one of them he must have
    }
}

void Traveller::Buy() {
    const bool isFirst = !std::exchange(m_HasChosen, true);
    const bool wantsToMerge = isFirst && engine::RandomOf(engine::RandomStream::General).Range(0, 2) == 0;
    if (wantsToMerge && Press(m_Form + "/Btn_WorkShop")) return;
    const auto worth = [this](Path entry) {
        const float its = Judge(*Shown(entry)->GetData<forms::ShopItemData>()->ItemConfig);
        return Remote::Find(entry + "/TooDear") || Remote::Find(entry + "/SellOut") ? -1 : its;
    };
    const bool isBusy = !HasEnough() && (PressBest(m_Form + "/ShopRemainsAndPotionItem", worth) ||
                                         PressBest(m_Form + "/ShopCardItem", worth));
    if (!isBusy) Press(m_Form + "/Btn_Back");
}

/// In the workshop: of two weak cards he makes a good one, and cuts others.
void Traveller::Mend() {
    const bool isBusy = !HasEnough() && ((CanPay(m_Form + "/TxtM_BuffCost") && Press(m_Form + "/Btn_Compose")) ||
                                         (CanPay(m_Form + "/TxtM_RemoveCost") && Press(m_Form + "/Btn_Remove")));
    if (!isBusy && !Press(m_Form + "/Btn_Close")) Press(m_Form + "/Btn_Next");
}

/// The weakest go, whether they are cut or pinned together; the best get whatever else there is.
void Traveller::PickCard() {
    constexpr int CutOutWhich = 30006, PinWhich = 20109;
    if (m_Presses % 2 == 0 && Press(m_Form + "/Btn_Confirm")) return;
    const std::string title = Remote::Read(m_Form + "/TxtM_Title");
    const auto asks = [&](int id) { return title == runtime::GameEntry::Localization().GetString(id); };
    const bool wantsWeak = asks(CutOutWhich) || asks(PinWhich);
    // In a list that he only looks at, presses change nothing.
    if (m_Presses > 20 && Press(m_Form + "/Btn_Back")) return;
    const bool isPicked = PressBest(m_Form + "/CommonPokerSelectItem", [&](Path entry) {
        const float worth = Taste::Of(*Shown(entry)->GetData<forms::CommonPokerSelectItemData>()->Poker);
        return 1000 + (wantsWeak ? -worth : worth);
    });
    if (!isPicked) Press(m_Form + "/Btn_Back");
}

void Traveller::PickThing() {
    if (m_Presses % 2 == 0 && Press(m_Form + "/Btn_Confirm")) return;
    if (!PressAny(m_Form + "/DeleteAwardChooseItem")) Press(m_Form + "/Btn_Back");
}

}  // namespace tests
