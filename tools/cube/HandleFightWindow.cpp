/*
 * Runs one game on the board. A click goes through `CubeBoard::Cleared`; the cells found are
 * destroyed and scored, the columns close up and are refilled in the same call, and only the
 * movement takes time. `Step` counts the seconds down and `End` hands the score to `GameRoot`.
 * Delayed work runs in the scope `m_Game`, so `ClearFight` can drop it all at once. `Init` expects
 * an empty board, so `ClearFight` goes before it.
 */
#include "tools/cube/HandleFightWindow.h"

#include <algorithm>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Selectable.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/entry/GameEntry.h"
#include "tools/cube/GameRoot.h"

namespace cube {

using engine::Vector3;
using runtime::GameEntry;

static const engine::Part<HandleFightWindow> Known("HandleFightWindow", [](auto& part) {
    using Window = HandleFightWindow;
    part("cubeItem", &Window::cubeItem)("cubeRootTrans", &Window::cubeRootTrans);
    part("xSpace", &Window::xSpace)("ySpace", &Window::ySpace);
    part("moveTime", &Window::moveTime)("waveSpace", &Window::waveSpace);
    part("txtTimer", &Window::txtTimer)("txtWinScore", &Window::txtWinScore)("bottomBarImg", &Window::bottomBarImg);
    part("fightTime", &Window::fightTime)("cubeScore", &Window::cubeScore);
    part("numRootTrans", &Window::numRootTrans)("numAni", &Window::numAni);
    part("cleanEffect", &Window::cleanEffect)("bombEffect", &Window::bombEffect);
    part("lightingHEffect", &Window::lightingHEffect)("lightingVEffect", &Window::lightingVEffect);
    part("effectRootTrans", &Window::effectRootTrans)("btnMenu", &Window::btnMenu);
    part("skillPointOp", &Window::skillPointOp)("topBarImg", &Window::topBarImg)("topBarPoint", &Window::topBarPoint);
    part.Calls("OnBtnMenuClicked", &Window::OnBtnMenuClicked);
});

namespace {

constexpr int Size = CubeBoard::Size;
constexpr int WinTip = 95202, DealtTip = 95203;
constexpr int CleanSounds = 8;

std::int64_t Milliseconds(float seconds) {
    return static_cast<std::int64_t>(seconds * 1000);
}

// `work` is taken by value so that it lives in the coroutine until the delay is over.
engine::Task<> Wait(float seconds, std::function<void()> work) {
    co_await engine::Delay(Milliseconds(seconds));
    work();
}

}  // namespace

void HandleFightWindow::Later(float seconds, std::function<void()> work) {
    // The task is started inside the game's scope and so ends with it. This needs a game: call it
    // only between `Init` and `ClearFight`.
    const engine::Scope::Use inside(*m_Game);
    Detach(Wait(seconds, std::move(work)));
}

void HandleFightWindow::Init() {
    {
        const engine::Scope::Use inside(WhileAwake());
        m_Game.emplace();
    }
    // The seed has to be set before the board is drawn, as the deal, the refills and the special
    // cubes all draw from `rd`.
    rd.SetSeed(engine::RandomOf(engine::RandomStream::Names).Next());
    root = GameRoot::Instance;
    const CubeBoard board = CubeBoard::Draw(rd);
    for (int x = 0; x < Size; ++x) {
        for (int y = 0; y < Size; ++y) AddItem(x, y, board.kinds[x][y]);
    }
    mScore = mSkillPoint = 0;
    mCount = fightTime;
    deltaCount = 0;
    RefreshScore();
    RefreshTime();
    RefreshSkill();
    m_IsOn = true;
}

void HandleFightWindow::ClearFight() {
    // Goes first, so that no waiting work reaches for cubes that are destroyed below. Before the
    // first game there is nothing to drop, and the call does no harm.
    m_Game.reset();
    root = nullptr;
    IsProcess = m_IsOn = m_IsHeld = m_IsDealing = false;
    mScore = mSkillPoint = mCount = 0;
    deltaCount = 0;
    for (const auto* holder : {&cubeRootTrans, &effectRootTrans}) {
        while (!(*holder)->Children().empty()) (*holder)->Children().back()->Destroy();
    }
}

void HandleFightWindow::ShowWinScore(bool isInVideo, int winScore) {
    txtWinScore->SetText(fmt::format(fmt::runtime(GameEntry::Localization().GetString(WinTip)), winScore));
    txtWinScore->Owner().SetActive(isInVideo);
    btnMenu->SetActive(!isInVideo);
}

CubeItem& HandleFightWindow::AddItem(int x, int y, int kind) {
    engine::Object& object = cubeItem->Make(cubeRootTrans.Get());
    object.SetName(fmt::format("item_{}_{}", x, y));
    object.SetPosition(PlaceOf(x, y));
    CubeItem& item = *object.Get<CubeItem>();
    item.xIndex = x;
    item.yIndex = y;
    item.SetIconData(kind);
    // The handler takes the cube and not x and y, because a cube changes its cell when it falls.
    // `OnItemClicked` reads the cell at the time of the click.
    object.Get<engine::Button>()->Clicked.Add(&item, [this, &item] { OnItemClicked(item); });
    itemArr[x][y] = &item;
    return item;
}

// Needs a cube in each cell. After a click it may be called again only once `Fall` has filled the
// gaps.
CubeBoard HandleFightWindow::Board() const {
    CubeBoard board;
    for (int x = 0; x < Size; ++x) {
        for (int y = 0; y < Size; ++y) board.kinds[x][y] = itemArr[x][y]->iconIndex;
    }
    return board;
}

void HandleFightWindow::OnItemClicked(CubeItem& item) {
    if (IsProcess || !IsRun()) return;
    // Copied now, since `Clear` destroys the clicked cube.
    const int kind = item.iconIndex;
    const std::vector<Cell> cells = Board().Cleared({item.xIndex, item.yIndex});
    if (cells.empty()) {
        // A click that clears nothing costs two points of the bar, but not below zero: 4 becomes
        // 2, and 1 becomes 0.
        mSkillPoint = std::max(0, mSkillPoint - 2);
        RefreshSkill();
        return;
    }
    IsProcess = true;
    Clear(cells, kind);
    Later(moveTime, [this] { IsProcess = false; });
    // Comes after the refill, so that there is a cube in whichever cell is chosen, and before the
    // check, because a changed kind can break up the last group.
    EarnSpecial();
    if (!Board().IsPlayable()) {
        // Set before the task starts, so the clock stops at once and not only after its first
        // delay.
        m_IsDealing = true;
        const engine::Scope::Use inside(*m_Game);
        Detach(DealAnew());
    }
}

void HandleFightWindow::Clear(const std::vector<Cell>& cells, int kind) {
    ShowEffects(cells, kind);
    std::array<std::vector<int>, Size> cleared;
    for (const Cell cell : cells) {
        cleared[cell.x].push_back(cell.y);
        itemArr[cell.x][cell.y]->Owner().Destroy();
    }
    mScore += static_cast<int>(cells.size()) * cubeScore;
    numAni->Play();
    // The new number appears a third of the way into the animation. Four cubes at 10 points add
    // 40.
    Later(numAni->LengthOf() / 3, [this] { RefreshScore(); });
    Fall(cleared);
}

void HandleFightWindow::ShowEffects(const std::vector<Cell>& cells, int kind) {
    const auto show = [this](const std::shared_ptr<engine::Template>& effect, Vector3 place) {
        effect->Make(effectRootTrans.Get()).SetPosition(place);
    };
    if (kind == CubeBoard::Lightning) {
        // Over the middle of the board
        constexpr float middleX = 447, middleY = 456;
        // The clicked cube is the first in the list, so its row and column place the two beams.
        show(lightingHEffect, {middleX, PlaceOf(0, cells.front().y).y});
        show(lightingVEffect, {PlaceOf(cells.front().x, 0).x, middleY});
        root->PlayEffectAudio("lighting");
        return;
    }
    const bool isBomb = kind == CubeBoard::Bomb;
    for (const Cell cell : cells) show(isBomb ? bombEffect : cleanEffect, PlaceOf(cell.x, cell.y));
    // The upper bound of `Range` is left out, which gives "s_1" to "s_8".
    root->PlayEffectAudio(isBomb ? "bomb" : fmt::format("s_{}", rd.Range(1, CleanSounds + 1)));
}

/// What lies above an empty cell comes down, and new cubes come for those that went.
void HandleFightWindow::Fall(const std::array<std::vector<int>, Size>& cleared) {
    for (int x = 0; x < Size; ++x) {
        const int count = static_cast<int>(cleared[x].size());
        // From below upwards, so that a cube lands only in a cell that has been dealt with. With
        // rows 1 and 2 cleared, the cube in row 3 has two gaps below it and goes to row 1, and the
        // one in row 5 goes to row 3.
        for (int y = 0; y < Size; ++y) {
            const engine::Ref<CubeItem> item = itemArr[x][y];
            const auto below = static_cast<int>(std::ranges::count_if(cleared[x], [&](int gone) { return gone < y; }));
            if (!item || below == 0) continue;
            item->yIndex = y - below;
            itemArr[x][item->yIndex] = item;
            item->MovePosInTime(moveTime, PlaceOf(x, y), PlaceOf(x, item->yIndex));
        }
        // The top cells are now free or hold outdated references, which `AddItem` replaces. With
        // two gone, rows 4 and 5 are filled by cubes that start at 6 and 7, above the board.
        for (int y = Size - count; y < Size; ++y) {
            AddItem(x, y, rd.Range(0, CubeBoard::Colours))
                .MovePosInTime(moveTime, PlaceOf(x, y + count), PlaceOf(x, y));
        }
    }
}

void HandleFightWindow::EarnSpecial() {
    if (mSkillPoint < skillPointOp) ++mSkillPoint;
    // With `skillPointOp` at 5, the fifth hit empties the bar again and turns a random cube into a
    // bomb or a lightning, with equal chances.
    if (mSkillPoint == skillPointOp) {
        mSkillPoint = 0;
        const int x = rd.Range(0, Size), y = rd.Range(0, Size);
        itemArr[x][y]->SetIconData(rd.Range(0, 2) ? CubeBoard::Bomb : CubeBoard::Lightning);
    }
    RefreshSkill();
}

/// No group is left: a wave goes over the board and turns each cube into another one.
engine::Task<> HandleFightWindow::DealAnew() {
    // The drawn board has ordinary cubes only, so bombs and lightnings on the old one go too. Each
    // callback below keeps its own copy.
    const CubeBoard next = CubeBoard::Draw(rd);
    // Waits for the fall to end and a little longer: 0.35 seconds with the default times.
    co_await engine::Delay(Milliseconds(moveTime + 0.1f));
    root->PlayEffectAudio("wave");
    co_await engine::Delay(Milliseconds(waveSpace));
    for (int x = 0; x < Size; ++x) {
        for (const auto& item : itemArr[x]) item->Turn();
        // Halfway through the turn a cube shows only its edge, so the change of picture is not
        // seen.
        Later(itemArr[x][0]->TurnTime() / 2, [this, x, next] {
            for (int y = 0; y < Size; ++y) itemArr[x][y]->SetIconData(next.kinds[x][y]);
            // The columns start one after another with the same kind of delay, so the last one
            // finishes the deal and lets clock and clicks go on.
            if (x < Size - 1) return;
            root->OpenTipsWindow(GameEntry::Localization().GetString(DealtTip));
            m_IsDealing = false;
        });
        co_await engine::Delay(Milliseconds(waveSpace));
    }
}

void HandleFightWindow::Step() {
    if (!IsRun()) return;
    deltaCount += engine::Application::The().Clock().Delta();
    if (deltaCount < 1) return;
    // Takes off one second instead of setting zero, so the rest is not lost: 1.02 leaves 0.02.
    deltaCount -= 1;
    --mCount;
    RefreshTime();
    if (mCount <= 0) End();
}

void HandleFightWindow::End() {
    m_IsOn = false;
    // The score has to be stored before the page opens, because the page reads it from `GameRoot`.
    root->UpdateRecordData(mScore);
    root->OpenMenuWindow(root->IsInVideo ? OpType::Result : OpType::End);
}

void HandleFightWindow::OnBtnMenuClicked() {
    root->PlayUIClick();
    SetFightPuase();
    root->OpenMenuWindow(OpType::Pause);
}

/// A digit an image; those that are left over are hidden.
void HandleFightWindow::RefreshScore() {
    const std::string digits = std::to_string(mScore);
    const auto& places = numRootTrans->Children();
    for (std::size_t i = 0; i < places.size(); ++i) {
        // Digits fill the images from the first on: 120 uses three of them.
        places[i]->SetActive(i < digits.size());
        if (i >= digits.size()) continue;
        game::UtilExtensionsSetSprite::SetGameSprite(*places[i]->Get<engine::Picture>(),
                                                     std::string("GameFight/num_") + digits[i]);
    }
}

void HandleFightWindow::RefreshTime() {
    txtTimer->SetText(fmt::format("{}s", mCount));
    bottomBarImg->amount = static_cast<float>(mCount) / static_cast<float>(fightTime);
}

void HandleFightWindow::RefreshSkill() {
    constexpr float barLength = 570, barStart = 37, barHeight = -67;
    const float share = static_cast<float>(mSkillPoint) / static_cast<float>(skillPointOp);
    topBarImg->amount = share;
    // The point sits at the end of the filled part: 2 hits of 5 give 0.4 * 570 + 37 = 265.
    topBarPoint->SetPosition({share * barLength + barStart, barHeight});
}

}  // namespace cube
