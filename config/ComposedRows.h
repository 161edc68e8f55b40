#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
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

/// Each player's merges have a band of that many numbers, counted down from here. There are some four million bands:
/// accounts beyond begin anew with the first.
inline int FirstComposeId(int playerUuid, int playerMaxComposePokerCount) {
    const int bands = std::numeric_limits<int>::max() / playerMaxComposePokerCount;
    const int band = playerUuid > bands ? (playerUuid - 1) % bands + 1 : playerUuid;
    return static_cast<int>(std::int64_t{1 - band} * playerMaxComposePokerCount);
}

/// Whether an id is one of those that the merges of that player get.
inline bool IsOwnCompose(int id, int playerUuid, int playerMaxComposePokerCount) {
    const std::int64_t first = FirstComposeId(playerUuid, playerMaxComposePokerCount);
    return id >= first - playerMaxComposePokerCount && id <= first;
}

/// The ids of merged rows that may yet be taken back.
struct PendingIds {
    std::vector<int> ids;

    void Add(int id) { ids.push_back(id); }
    void Clear() { ids.clear(); }
    bool Contains(int id) const { return std::find(ids.begin(), ids.end(), id) != ids.end(); }
};

}  // namespace config
