#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/core/Random.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Picture.h"
#include "tools/cube/CubeBoard.h"
#include "tools/cube/CubeItem.h"

namespace cube {

class GameRoot;

/// The board while it is played: cubes, clock, score, and the bar that earns a special cube.
///
/// All that takes time belongs to one game and ends with it. The clock stands still, and clicks do nothing, while a
/// page lies before the board, and while new cubes are dealt because no group was left.
class HandleFightWindow : public engine::Component {
public:
    // From the layout
    std::shared_ptr<engine::Template> cubeItem, cleanEffect, bombEffect, lightingHEffect, lightingVEffect;
    /// Cube x, y sits at xSpace * x, ySpace * y below the first; effects lie over them in the same way.
    engine::Ref<engine::Object> cubeRootTrans, effectRootTrans;
    float xSpace = 180, ySpace = 180;
    float moveTime = 0.25f;  ///< seconds of a fall
    float waveSpace = 0.1f;  ///< seconds between two columns that are dealt anew
    int fightTime = 60;      ///< seconds of a game
    int cubeScore = 10;      ///< points for a cube
    int skillPointOp = 5;    ///< hits for a special cube
    engine::Ref<engine::Label> txtTimer, txtWinScore;
    engine::Ref<engine::Picture> bottomBarImg, topBarImg;
    engine::Ref<engine::Object> numRootTrans, btnMenu, topBarPoint;
    engine::Ref<engine::ClipPlayer> numAni;

    /// Begins a game on an empty board.
    void Init();
    /// Ends the game and empties the board.
    void ClearFight();
    void ShowWinScore(bool isInVideo, int winScore);

    /// A page before the board holds the game, and lets it go again.
    void SetFightRun() { m_IsHeld = false; }
    void SetFightPuase() { m_IsHeld = true; }
    /// The clock runs, and clicks are answered.
    bool IsRun() const { return m_IsOn && !m_IsHeld && !m_IsDealing; }
    /// Cubes are falling after a click; the next one has to wait.
    bool IsProcess = false;

    void OnItemClicked(CubeItem& item);
    void OnBtnMenuClicked();

    static bool IsLegal(int x, int y) { return CubeBoard::IsLegal(x, y); }
    /// Null for a moment between a click and the cubes that come for it.
    CubeItem* Item(int x, int y) const { return itemArr[x][y].Get(); }
    CubeBoard Board() const;
    int SecondsLeft() const { return mCount; }
    int Score() const { return mScore; }
    int SkillPoints() const { return mSkillPoint; }

    void Step() override;

private:
    engine::Vector3 PlaceOf(int x, int y) const { return {xSpace * float(x), ySpace * float(y)}; }
    CubeItem& AddItem(int x, int y, int kind);
    void Clear(const std::vector<Cell>& cells, int kind);
    void ShowEffects(const std::vector<Cell>& cells, int kind);
    void Fall(const std::array<std::vector<int>, CubeBoard::Size>& cleared);
    void EarnSpecial();
    engine::Task<> DealAnew();
    void End();

    void RefreshScore();
    void RefreshTime();
    void RefreshSkill();
    /// Unless the game has ended by then.
    void Later(float seconds, std::function<void()> work);

    std::array<std::array<engine::Ref<CubeItem>, CubeBoard::Size>, CubeBoard::Size> itemArr;
    engine::Random rd;
    engine::Ref<GameRoot> root;
    std::optional<engine::Scope> m_Game;
    bool m_IsOn = false, m_IsHeld = false, m_IsDealing = false;
    float deltaCount = 0;
    int mCount = 0, mScore = 0, mSkillPoint = 0;
};

}  // namespace cube
