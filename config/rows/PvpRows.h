#pragma once

#include "config/Row.h"

namespace config {

/// How another player's hero draws, by the wins and losses so far.
struct PvpEnemy_Config {
    ROW(PvpEnemy_Config);
    COLUMN(int, Id);
    COLUMN(int, WinRound);
    COLUMN(int, LoseRound);
    COLUMN(int, StopPoint);
    COLUMN(float, DummyRatio);
};

/// A node of the duel mode, by the wins and losses so far.
struct PvpMainLine_Config {
    ROW(PvpMainLine_Config);
    COLUMN(int, Id);
    COLUMN(int, WinRound);
    COLUMN(int, LoseRound);
    COLUMN(config::MainlineType, MainlineType);
    FIELD_NOTE("by MainlineType", int, TypeId);
    COLUMN(float, SkillProb);
    PICTURE(Icon);
    FIELD_NOTE("LootPool", std::vector<int>, LootId);
    COLUMN(int, SelectCount);
    COLUMN(int, LootCount);
    COLUMN(int, GoldDrop);
    COLUMN(int, DiamondDrop);
};

/// A rank of the duel mode; the ladder is the rows in file order.
struct PvpUpgrade_Config {
    ROW(PvpUpgrade_Config);
    COLUMN(int, Id);
    TEXT_ID(NameId);
    COLUMN(int, Protect);  ///< 1: nobody falls below it
    COLUMN(int, Level);
    COLUMN(int, TargetLevel);
    COLUMN(int, CupCost);
    COLUMN(float, DiscountRatio);
    PICTURE(Icon);
};

}  // namespace config
