#pragma once

#include <vector>

#include "bots/Runs.h"

namespace tests {

/// What many runs together say about the tables.
class Chronicle {
public:
    void Add(Runs::Outcome run) { m_Runs.push_back(std::move(run)); }
    /// How many were won, who ended the others, who spills glasses before one can choose, how often winners have each
    /// thing that they could have had, and which two cards together win most.
    void Print() const;

private:
    void PrintEnds() const;
    void PrintSpills() const;
    void PrintThings() const;
    void PrintPairs() const;

    std::vector<Runs::Outcome> m_Runs;
};

}  // namespace tests
