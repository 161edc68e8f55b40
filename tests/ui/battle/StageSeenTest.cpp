// What is seen of those who stand on the stage: pictures with it and without.
#include <gmock/gmock.h>

#include "engine/draw/Screen.h"
#include "engine/ui/Remote.h"
#include "engine/window/Window.h"
#include "game/Game.h"
#include "game/battle/heroes/Character.h"
#include "game/battle/soldiers/Soldier.h"
#include "game/battle/soldiers/SoldierManager.h"
#include "game/buff/BuffManager.h"
#include "support/AppTest.h"
#include "support/DuelOnScreen.h"
#include "support/Pictures.h"

using namespace game;
using config::Attributes;
using engine::Remote;
using engine::Task;
using runtime::CustomGameEntry;

namespace {

constexpr int Fighter = 1006;

class StageSeenTest : public tests::AppTest {
protected:
    // The size is fixed because the tests count pixels: their thresholds mean something only at
    // 1280 by 720.
    StageSeenTest() {
        engine::Get<engine::Window>().Open({.picturesOnly = true});
        engine::Get<engine::Screen>().SetSize(1280, 720);
    }

    /// That many kettles stand before the player's hero.
    std::vector<Soldier*> Line(int count) {
        duel.Open();
        Until([] { return Remote::CanPress("UIBattlePokerSelectForm/Btn_Confirm"); });
        Remote::Press("UIBattlePokerSelectForm/Btn_Confirm");
        Until([] { return Duel().Controls.CanDraw(); });
        auto& soldiers = CustomGameEntry::Get<SoldierManager>();
        // The soldiers of the cards dealt at the beginning have to go first, so that only those
        // counted here stand in the line.
        duel.Await(soldiers.ClearAllSoldier());
        std::vector<Soldier*> line;
        for (const auto& card :
             duel.Deal(CampType::Player, std::vector<int>(static_cast<std::size_t>(count), Fighter))) {
            line.push_back(soldiers.GetSoldierByPoker(card.get()));
        }
        duel.Await(soldiers.ShowAllSoldier());
        Frames(60);
        return line;
    }
    engine::Image Picture() {
        engine::Image picture;
        // The picture arrives by callback in a later frame and is written into the local variable,
        // so the method must not return before it is there.
        engine::Get<engine::Screen>().Capture([&](engine::Image drawn) { picture = std::move(drawn); });
        Until([&] { return !picture.IsEmpty(); });
        return picture;
    }
    /// How many pixels change by it, while the game stands still.
    int Change(const std::function<void()>& act) {
        // With the clock at 0 frames are still drawn, but nothing moves by itself, so the
        // difference between the pictures comes from the act alone.
        app.Clock().SetSpeed(0);
        const engine::Image before = Picture();
        act();
        const engine::Image after = Picture();
        app.Clock().SetSpeed(1);
        // Turns the share of changed pixels into a number: 0.001 of 1280 x 720 is 921.
        return static_cast<int>(tests::Compare(before, after).share * before.width * before.height);
    }

    tests::DuelOnScreen duel;
};

TEST_F(StageSeenTest, EachSignOfEachSoldier) {
    constexpr int Poison = 4;
    // Makes an action that raises the given attribute by one, so that these signs and the buff,
    // which is given in another way, fit into one table.
    const auto change = [](Attributes attribute) {
        return [attribute](Soldier& who) { return who.ChangeAttribute({{attribute, 1}}, {}, {}); };
    };
    const std::pair<const char*, std::function<Task<>(Soldier&)>> signs[] = {
        {"shield", change(Attributes::HolyShield)},
        {"armour", change(Attributes::DamageReduce)},
        {"further blows", change(Attributes::HitCombo)},
        {"first strike", change(Attributes::AttackFirst)},
        {"buff",
         [](Soldier& who) { return CustomGameEntry::Get<BuffManager>().AddBuff(Poison, &who, nullptr, nullptr, 0); }}};
    const std::vector<Soldier*> line = Line(3);
    for (const auto& [name, give] : signs) {
        // Soldiers further back may be covered by those in front, so each is checked. The signs
        // are not taken away again, and each new one has to be visible beside the earlier ones.
        for (std::size_t i = 0; i < line.size(); ++i) {
            // The task is started and not awaited, as game time stands still here. The frames
            // below let it go on.
            EXPECT_GT(Change([&] { Detach(give(*line[i])); }), 200) << name << " of soldier " << i;
            Frames(60);
        }
    }
}

TEST_F(StageSeenTest, HitPointsOfAHeroBehindALongLineAndUnderABlow) {
    // Counts the digits that can be seen by switching the label off: what is covered by something
    // else doesn't change and isn't counted.
    const auto digits = [&] {
        engine::Object& label = duel.Hero().Panel().HPText->Owner();
        const int pixels = Change([&] { label.SetActive(false); });
        label.SetActive(true);
        return pixels;
    };
    Line(1);
    // The measure for the rest: the digits with a single soldier in front. The lower bound makes
    // sure that they were visible at all.
    const int alone = digits();
    ASSERT_GT(alone, 200);
    // Seven more make a line of eight, which may hide at most a tenth of the digits; the blow
    // after it, at most a fifth.
    duel.Deal(CampType::Player, {Fighter, Fighter, Fighter, Fighter, Fighter, Fighter, Fighter});
    duel.Await(CustomGameEntry::Get<SoldierManager>().ShowAllSoldier());
    Frames(60);
    EXPECT_GT(digits(), alone * 0.9);
    Detach(duel.Hero().OnHit(1, nullptr, false, 1, false, false));
    Frames(30);
    EXPECT_GT(digits(), alone * 0.8);
}

TEST_F(StageSeenTest, AWoundWhenWhatMakesItHasLanded) {
    Soldier& soldier = *Line(1).front();
    const auto shown = [&] {
        for (const auto* label : soldier.Owner().GetAllInChildren<engine::RichLabel>()) {
            if (label->Owner().Name() == "TxtM_HP") return label->Text();
        }
        return std::string();
    };
    const int whole = soldier.ExportHp();
    ASSERT_EQ(shown(), std::to_string(whole));
    // Announces that the blow lands in 0.4 seconds, which is 24 frames at 60 a second. After 20
    // frames the hit points have already fallen, but the label still shows the old number; after
    // 26 it must show the new one.
    soldier.Expect(0.4f);
    Detach(soldier.ChangeAttribute({{Attributes::CreatureDamage, 2}}, {}, {}));
    Frames(20);
    EXPECT_EQ(soldier.ExportHp(), whole - 2);
    EXPECT_EQ(shown(), std::to_string(whole));
    Frames(6);
    EXPECT_EQ(shown(), std::to_string(whole - 2));
}

}  // namespace
