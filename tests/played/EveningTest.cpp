// A newcomer's first evening: from an empty save folder over tutorial, intro and the first stops to the second fight.
#include <map>
#include <set>

#include "engine/ui/UIForm.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/GuideManager.h"
#include "played/PlayedGame.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/saves/GameConfig.h"
#include "support/Hand.h"
#include "ui/toolkit/focus/CustomControlManager.h"

using engine::Remote;
using runtime::CustomGameEntry;
using tests::Hand;
using namespace game;
using Settings = runtime::GameConfig::SettingData;

namespace {

/// How he leaves, if he does.
enum class Leaves { Never, ByClosing, ByMenu };
// One way to spend the evening; each is run as a test of its own.
struct Player {
    Hand::Device device;
    Leaves leaves;
};

// Play loops over Place, then Act or Leave, and notes what it meets in the sets and lists below.
// The test compares these afterwards, so a new form needs an entry in Act, or he stands before it
// until the acts run out.
class EveningTest : public tests::PlayedGame, public testing::WithParamInterface<Player> {
protected:
    EveningTest() : hand(GetParam().device) {}

    /// Acts place by place until he stands in the second fight of the road.
    void Play() {
        // Each act takes at least 20 frames. The limit only ends an evening that is stuck; the
        // check after the loop then reports it.
        for (int acts = 0; acts < 20000 && fights.size() < 2; ++acts) {
            const std::string place = Place();
            Frames(20);
            // The place changed while he waited, so a press now would hit a form that is coming or
            // going. He looks again.
            if (place != Place()) continue;
            // True only at the first sight of a place. Steps of the tutorial are places too, under
            // their number.
            const bool isNew = seen.insert(place).second;
            if (place == "UILevelAnimForm") places.insert(Remote::Read(place + "/TxtM_Level"));
            // atoi gives 0 for the name of a form and the number for a step: "7" becomes 7,
            // "UIShopForm" becomes 0. A step he meets again after leaving is not noted twice.
            if (isNew && std::atoi(place.c_str()) > 0) steps.push_back(std::atoi(place.c_str()));
            // The same form also comes up during the tutorial, and that fight is not one of the
            // road. The stop's id goes into a set, so coming back to a fight doesn't count it
            // again.
            if (place == "UIBattlePokerSelectForm" && Settings::IsTutorIsFinished()) {
                fights.insert(game::Way().CurrentMainLineId());
            }
            // Leaves once from each new place. When he is back the place is known, and he acts
            // there.
            isNew&& CanLeave(place) ? Leave() : Act(place);
        }
        EXPECT_EQ(fights.size(), 2u) << testing::PrintToString(seen);
    }

    /// The form he sees, or the step of the tutorial.
    static std::string Place() {
        // Asked before the forms, because during a step the guide decides what can be pressed.
        // With no step at hand the place is empty, and Act then does nothing.
        if (Remote::Find("UIGuideForm")) {
            const auto step = CustomGameEntry::Get<GuideManager>().GetGuideItemData();
            return step ? std::to_string(step->TutorConfig->Id) : "";
        }
        const engine::UIForm* form = toolkit::CustomControlManager::TopForm();
        return form ? form->Owner().Name() : "";
    }

    // There has to be a hero with a run to come back to, and from the menu there is nothing to
    // leave.
    static bool CanLeave(const std::string& place) {
        return GetParam().leaves != Leaves::Never && game::Hero().HasRole && !place.empty() && place != "UIDomainForm";
    }
    void Leave() {
        // Starting anew stands for closing the program and opening it again.
        if (GetParam().leaves == Leaves::ByClosing) return StartToMenu();
        // Goes by key and by name even if he plays with a pad; only Act uses his hand.
        Remote::PressKey(engine::Key::Escape);
        Frames(60);
        Remote::Press("UISettingForm/Btn_BackToMain");
        Frames(2);
        PlayTo("ProcedureMainScene");
        Frames(60);
    }

    /// Does one thing there.
    void Act(const std::string& place) {
        // The buttons stand in order of preference, and the first that can be pressed is taken. So
        // "Btn_Continue" comes before "Btn_StartGame": after leaving he takes up his run instead
        // of beginning another.
        static const std::map<std::string, std::vector<std::string>> buttons{
            {"UIDomainForm", {"Btn_Continue", "Btn_StartGame"}},
            {"UIHeroSelectForm", {"Btn_Start"}},
            {"UIBattlePokerSelectForm", {"Btn_Confirm"}},
            {"UIBattleAddPokerToDrawForm", {"Btn_Confirm", "BattleAddPokerToDrawItem#1"}},
            {"UIDialogueForm", {"Btn_Mask"}},
            {"UIRouteChoiceForm", {"Btn_Cover", "TopOuterItem", "BottomOuterItem"}},
            {"UIBattleResultForm", {"Btn_Bg"}},
            {"UIAwardChooseForm", {"UIAwardChooseItem#1", "Btn_Next"}},
            {"UIGameEventForm", {"EventSelectionItem#1", "EventSelectionItem#2", "EventSelectionItem#3"}},
            {"UIEventGetAwardForm", {"Btn_Close"}},
            {"UIGameBattleResultForm", {"GoOn"}},
            {"UIShopForm", {"Btn_Back"}},
            {"UIComposeHelpForm", {"Btn_Close"}},
            {"UICardRemoveOrComposeForm", {"Btn_Next"}},
        };
        // Zero means that the place is no step, so forms fall through to the cases below.
        if (const int step = std::atoi(place.c_str())) return hand.Learn(step);
        if (place == "UIBattleForm") return Duel();
        if (place == "UICommonPokerSelectForm") {
            // Odd counts pick the card, even ones confirm it: 1 picks, 2 confirms, 3 picks the
            // next. The count runs on from one form to another, so every form has to take both
            // presses.
            hand.Press(place + (++choices % 2 ? "/CommonPokerSelectItem#1" : "/Btn_Confirm"));
            return;
        }
        const auto known = buttons.find(place);
        // For a place without an entry he waits; the loop looks again after its next 20 frames.
        if (known == buttons.end()) return;
        for (const std::string& button : known->second) {
            const std::string path = place + "/" + button;
            // If none of them can be pressed yet, nothing happens and a later act tries again.
            if (!Remote::CanPress(path)) continue;
            hand.Press(path);
            return;
        }
    }
    void Duel() {
        // Needs the namespace, since inside the class the bare name means this method.
        auto& duel = game::Duel();
        if (!duel.CheckValid() || !duel.Controls.IsInteractive()) return;
        // He doesn't play well, but nobody falls on his first evening.
        Heroes().CharacterEntityLogic()->Data()->SetCurHp(80);
        const int points = Cards().GetCurrentCardPointByCamp(CampType::Player);
        hand.Press(points > 15 || !duel.Controls.CanDraw() ? "standBtn" : "hitBtn");
    }

    Hand hand;
    std::set<std::string> seen;    // forms
    std::set<std::string> places;  // by the boards with their names
    std::vector<int> steps;        // of the tutorial
    std::set<int> fights;          // stops of the road
    int choices = 0;               // of cards; each is confirmed
};
INSTANTIATE_TEST_SUITE_P(By, EveningTest,
                         testing::Values(Player{Hand::Device::Mouse, Leaves::Never},
                                         Player{Hand::Device::Pad, Leaves::Never},
                                         Player{Hand::Device::Mouse, Leaves::ByClosing},
                                         Player{Hand::Device::Pad, Leaves::ByMenu}),
                         [](const auto& info) {
                             const std::string device = info.param.device == Hand::Device::Mouse ? "Mouse" : "Pad";
                             // The name tells only that he comes back, not how. A second way of
                             // leaving with the same device would need a name of its own, as names
                             // must differ within the suite.
                             return device + (info.param.leaves == Leaves::Never ? "" : "AndComesBack");
                         });

}  // namespace

TEST_P(EveningTest, ReachesTheSecondFight) {
    StartToMenu();
    // One of the four evenings is played in English; the others expect the Chinese name on the
    // board.
    const bool isEnglish = GetParam().device == Hand::Device::Mouse && GetParam().leaves == Leaves::Never;
    if (isEnglish) CustomGameEntry::GameConfig().TranslationLanguage(static_cast<int>(engine::Language::English));
    errors.clear();
    Play();
    // Exactly one board may have been shown by then, however often he left and came back.
    EXPECT_THAT(places, testing::ElementsAre(testing::HasSubstr(isEnglish ? "Lantern Hills" : "灯笼坡")));
    // Compares the order as well: no step may be skipped, and none may first appear out of turn.
    EXPECT_THAT(steps, testing::ElementsAre(1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16));
    EXPECT_THAT(seen, testing::IsSupersetOf({"UIDialogueForm", "UIRouteChoiceForm", "UIAwardChooseForm"}));
    std::erase_if(errors, [](const std::string& text) { return text.find("_uiformQueue") != text.npos; });  // meant so
    EXPECT_THAT(errors, testing::IsEmpty());
}
