#pragma once

#include <optional>
#include <string>
#include <vector>

#include "config/rows/CardRows.h"
#include "config/rows/MonsterRows.h"
#include "engine/data/Record.h"

/// What a save holds of merged cards. They are in no table's file: their rows come from here.
namespace game {

/// A part of a merged creature's figure.
struct SpritePathData {
    RECORD(SpritePathData);
    FIELD(std::string, _texturePath);
    FIELD(engine::Color, _color);
    FIELD(std::string, _spriteName);
};

struct ComposeMonsterSerData {
    RECORD(ComposeMonsterSerData);
    FIELD(std::string, ComposeMonsterId);
    FIELD(std::optional<config::MonsterDataProperty>, MonsterData);
    FIELD(std::vector<SpritePathData>, SpritePathDataList);
};

struct ComposePokerSerData {
    RECORD(ComposePokerSerData);
    FIELD(std::string, ComposePokerId);
    FIELD(std::optional<config::CardDataProperty>, CardData);
    FIELD(std::string, CardPicName);
    FIELD(std::optional<ComposeMonsterSerData>, MonsterSerData);
    FIELD(std::string, LocalizationId);  ///< of its card in the deck
    FIELD(bool, isEnemy);                ///< the opponent's, in duels with other players
};

/// `ComposePokerData`
struct ComposePokerPersistenceData {
    RECORD(ComposePokerPersistenceData);
    FIELD(std::vector<ComposePokerSerData>, ComposePokerSerDataList);
    FIELD(int, PvpSerId);  ///< the last number given to a merged card; they count down
};

}  // namespace game
