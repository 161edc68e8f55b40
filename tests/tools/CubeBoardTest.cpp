/*
 * Tests which cells a chosen cube clears, for plain and special cubes, and that dealt boards have
 * a move. Boards are written as six rows of digits.
 */
#include "tools/cube/CubeBoard.h"

#include <gmock/gmock.h>

#include <string_view>

using cube::Cell;
using cube::CubeBoard;
using testing::UnorderedElementsAre;

namespace {

/// As it is seen: the upper row first.
CubeBoard Board(std::string_view rows) {
    CubeBoard board;
    int i = 0;
    for (const char kind : rows) {
        if (kind == ' ') continue;
        // Columns come first and rows count from the bottom: the first digit goes to [0][5], the
        // seventh to [0][4] and the last to [5][0].
        board.kinds[i % 6][5 - i / 6] = kind - '0';
        ++i;
    }
    return board;
}

constexpr std::string_view NoGroup = "012340 234012 401234 123401 340123 012340";

}  // namespace

TEST(CubeBoardTest, ThreeThatHangTogetherAreAGroup) {
    const CubeBoard board = Board("002340 231012 404234 144401 310123 012340");
    // The 4 at {0, 3} touches {1, 2} just by a corner, so it isn't part of the group.
    EXPECT_THAT(board.Cleared({2, 2}), UnorderedElementsAre(Cell{2, 2}, Cell{1, 2}, Cell{3, 2}, Cell{2, 3}));
    EXPECT_EQ(board.Cleared({1, 2}).front(), (Cell{1, 2}));
    EXPECT_TRUE(board.Cleared({0, 5}).empty()) << "two are none";
    EXPECT_TRUE(board.IsPlayable());
    EXPECT_FALSE(Board(NoGroup).IsPlayable());
}

TEST(CubeBoardTest, SpecialCubesClearWhatIsAroundThem) {
    CubeBoard board = Board(NoGroup);
    const auto cleared = [&](Cell at, int kind) {
        board.kinds[at.x][at.y] = kind;
        return board.Cleared(at).size();
    };
    // A bomb takes the 3 by 3 cells around it, less what lies outside: 4 in a corner, 6 at an
    // edge.
    EXPECT_EQ(cleared({0, 0}, CubeBoard::Bomb), 4u);
    EXPECT_EQ(cleared({3, 2}, CubeBoard::Bomb), 9u);
    EXPECT_EQ(cleared({5, 3}, CubeBoard::Bomb), 6u);
    // Lightning takes its row and its column, 6 + 6 - 1 = 11. The bomb left at {5, 3} lies in its
    // way and adds nothing.
    EXPECT_EQ(cleared({5, 5}, CubeBoard::Lightning), 11u);
    EXPECT_EQ(cleared({2, 3}, CubeBoard::Lightning), 11u);
}

TEST(CubeBoardTest, DealtBoardsCanBePlayed) {
    engine::Random random(3);
    for (int i = 0; i < 200; ++i) EXPECT_TRUE(CubeBoard::Draw(random).IsPlayable());
}
