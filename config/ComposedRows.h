#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "config/ByteBuf.h"

/// What the tables share that get rows while the game runs: merged cards and creatures, other players' heroes.
namespace config {

/// Makes a row of saved columns by way of the file encoding, so that it is what a file would have given.
template <class Row, class Property>
Row ComposeRow(const Property& property) {
    ByteBuf buf;
    buf.Write(engine::TypeOf<Property>(), &property);
    return ReadRow<Row>(buf);
}

/// Merged cards and creatures count down from here; rows of files begin above.
constexpr int HighestComposeId = 500;

/// Whether an id is one of those that the merges of that player get: each player has a band of that many numbers.
inline bool IsOwnCompose(int id, int playerUuid, int playerMaxComposePokerCount) {
    const std::int64_t player = playerUuid, most = playerMaxComposePokerCount;
    return id >= -(player * most) && id <= (1 - player) * most;
}

/// The ids of merged rows that may yet be taken back.
struct PendingIds {
    std::vector<int> ids;

    void Add(int id) { ids.push_back(id); }
    void Clear() { ids.clear(); }
    bool Contains(int id) const { return std::find(ids.begin(), ids.end(), id) != ids.end(); }
};

}  // namespace config
