#pragma once

#include <array>
#include <vector>

#include "engine/core/Random.h"

namespace cube {

/// A place on the board: columns from the left, rows from below, from 0 on.
struct Cell {
    int x = 0, y = 0;
    bool operator==(const Cell&) const = default;
};

/// Which cube lies where, and what a click takes away: the rules of the game without its screen.
struct CubeBoard {
    static constexpr int Size = 6;
    /// Kinds below this one are ordinary; groups of them are cleared.
    static constexpr int Colours = 5;
    static constexpr int Bomb = 5, Lightning = 6;

    std::array<std::array<int, Size>, Size> kinds{};  ///< by column, then row

    /// Ordinary cubes, drawn until the board can be played.
    static CubeBoard Draw(engine::Random& random);

    static bool IsLegal(int x, int y) { return x >= 0 && x < Size && y >= 0 && y < Size; }
    int At(Cell cell) const { return kinds[cell.x][cell.y]; }
    /// Three cubes of one kind hang together somewhere.
    bool IsPlayable() const;
    /// What a click there clears, the clicked cube first: its group, if that has three cubes at least, all around a
    /// bomb, or the row and the column of a lightning. Nothing else is cleared: then it is empty.
    std::vector<Cell> Cleared(Cell clicked) const;

private:
    std::vector<Cell> Group(Cell clicked) const;
};

}  // namespace cube
