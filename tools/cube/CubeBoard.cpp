/*
 * Holds the rules of the board as plain data, without objects or time. `Draw` fills a board at
 * random until `IsPlayable` finds a group, and `Cleared` turns a click into a list of cells, using
 * `Group` for ordinary cubes. The caller removes those cells itself, since a click leaves `kinds`
 * unchanged.
 */
#include "tools/cube/CubeBoard.h"

#include <algorithm>

namespace cube {

namespace {

constexpr Cell Beside[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
constexpr Cell Around[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}, {-1, 1}, {1, 1}, {-1, -1}, {1, -1}};

}  // namespace

CubeBoard CubeBoard::Draw(engine::Random& random) {
    CubeBoard board;
    do {
        for (auto& column : board.kinds) {
            for (int& kind : column) kind = random.Range(0, Colours);
        }
    } while (!board.IsPlayable());
    return board;
}

// A connected group of three must hold a cube with two like neighbours, so looking at direct
// neighbours is enough. Kinds are not told apart: a single bomb does not make a board playable.
bool CubeBoard::IsPlayable() const {
    for (int x = 0; x < Size; ++x) {
        for (int y = 0; y < Size; ++y) {
            const auto alike = std::ranges::count_if(Beside, [&](Cell step) {
                return IsLegal(x + step.x, y + step.y) && kinds[x + step.x][y + step.y] == kinds[x][y];
            });
            if (alike >= 2) return true;
        }
    }
    return false;
}

std::vector<Cell> CubeBoard::Cleared(Cell clicked) const {
    std::vector<Cell> cells{clicked};
    if (At(clicked) == Bomb) {
        for (const Cell step : Around) {
            if (IsLegal(clicked.x + step.x, clicked.y + step.y))
                cells.push_back({clicked.x + step.x, clicked.y + step.y});
        }
    } else if (At(clicked) == Lightning) {
        for (int i = 0; i < Size; ++i) {
            // The clicked cell is already in the list, and a second entry would count twice in the
            // score and the fall. A lightning gives 1 + 5 + 5 = 11 cells.
            if (i != clicked.y) cells.push_back({clicked.x, i});
        }
        for (int i = 0; i < Size; ++i) {
            if (i != clicked.x) cells.push_back({i, clicked.y});
        }
    } else {
        cells = Group(clicked);
        if (cells.size() < 3) cells.clear();
    }
    return cells;
}

// A flood fill in which the growing list is also the queue. It goes by index and copies the cell,
// because `push_back` may move the elements.
std::vector<Cell> CubeBoard::Group(Cell clicked) const {
    std::vector<Cell> group{clicked};
    for (std::size_t i = 0; i < group.size(); ++i) {
        const Cell from = group[i];
        for (const Cell step : Beside) {
            const Cell next{from.x + step.x, from.y + step.y};
            if (!IsLegal(next.x, next.y) || At(next) != At(clicked)) continue;
            if (std::ranges::find(group, next) == group.end()) group.push_back(next);
        }
    }
    return group;
}

}  // namespace cube
