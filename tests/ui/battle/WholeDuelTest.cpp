// Whole duels, each played with one device alone, by somebody who only looks at the screen.
#include <gmock/gmock.h>

#include "engine/ui/Remote.h"
#include "engine/ui/Selectable.h"
#include "engine/window/Input.h"
#include "game/battle/round/GameBattleLogic.h"
#include "game/duel/events/GameTaskManager.h"
#include "runtime/saves/GameConfig.h"
#include "support/DuelOnScreen.h"

using namespace game;
using engine::Input;
using engine::Key;
using engine::PadButton;
using engine::Remote;

namespace {

class WholeDuelTest : public testing::Test {
protected:
    WholeDuelTest() {
        duel.Enrich();
        duel.Open();
    }

    void Frames(int count) {
        while (count-- > 0) app.Frame();
    }
    bool IsOver() {
        return !duel.Duel().CheckValid() ||
               runtime::CustomGameEntry::Get<GameBattleLogic>().GameBattleLogicData.GameWinState != GameWinState::None;
    }
    static bool CanPress(const std::string& path) { return Remote::Find(path) && Remote::CanPress(path); }
    bool IsEnough() { return std::stoi(Remote::Read("PlayerPointText")) > 15; }

    engine::Application app{{}};
    tests::DuelOnScreen duel{1, 11};
};

TEST_F(WholeDuelTest, ByMouse) {
    std::vector<std::string> once{"DuelPotionList/btn#1", "skillItem1/Button", "Btn_BattleSpeed",
                                  "PalmingPileBtn",       "palmingBtn",        "PlayerArea/dropPileBtn"};
    for (int steps = 0; !IsOver() && steps < 3000; ++steps) {
        Frames(10);
        for (const std::string path : {"UIBattlePokerSelectForm/Btn_Confirm", "ItemList_PokerPileList", "playerLayout/Card"}) {
            if (!CanPress(path)) continue;
            Remote::Press(path);
            Frames(40);
        }
        const auto next = std::ranges::find_if(once, &CanPress);
        if (!CanPress("standBtn")) continue;
        if (next != once.end()) {
            Remote::Press(*next);
            once.erase(next);
        } else {
            Remote::Press(IsEnough() || !CanPress("hitBtn") ? "standBtn" : "hitBtn");
        }
    }
    const auto& w = duel.Duel().GameInningData;
    EXPECT_TRUE(IsOver()) << engine::NameOf(w.CurPlayerState()) << " " << engine::NameOf(w.CurEnemyState()) << " using "
      << duel.Duel().Controls.IsUsing() << " q " << (duel.Table().Chooser.Question() != nullptr) << " tasks "
      << runtime::CustomGameEntry::Get<GameTaskManager>().IsTaskRunning() << " cycle " << w.CurCycle << " int " << duel.Duel().Controls.IsInteractive() << " stand " << CanPress("standBtn") << " camp " << engine::NameOf(w.curCampType());
    EXPECT_THAT(once, testing::IsEmpty());
}

}  // namespace
