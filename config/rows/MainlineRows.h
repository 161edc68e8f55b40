#pragma once

#include "config/Row.h"

namespace config {

/// What a node of the route can be.
struct Mainline_Config {
    ROW(Mainline_Config);
    COLUMN(int, Id);
    COLUMN(int, WorldLevel);
    COLUMN(int, WorldStep);
    COLUMN(int, PoolId);
    COLUMN(config::MainlineType, MainlineType);
    COLUMN(config::MainlineTypeName, TypeName);
    FIELD_NOTE("by MainlineType", int, TypeId);  ///< the enemy, event or shop
    COLUMN(int, Weight);
    FIELD_NOTE("LootPool", std::vector<int>, LootId);
    COLUMN(int, SelectCount);
    COLUMN(int, LootCount);
    COLUMN(int, GoldDrop);
    COLUMN(int, DiamondDrop);
    COLUMN(int, Exp);

    bool IsBattleMainline() const;
};

/// A stage of a run: worlds and steps count from 1 without gaps. Ranges are [least, most].
struct PoolData_Config {
    ROW(PoolData_Config);
    COLUMN(int, Id);
    COLUMN(int, WorldLevel);
    COLUMN(int, WorldStep);
    COLUMN(int, Advanced);
    COLUMN(int, PoolId);  ///< which nodes it offers
    COLUMN(float, Heal);  ///< part of the hit points that its first battle brings back
    COLUMN(std::vector<int>, MonsterRange);
    COLUMN(std::vector<int>, ShopRange);
    COLUMN(std::vector<int>, JYMonsterRange);
    COLUMN(std::vector<int>, EventRange);
    COLUMN(int, Boss);  ///< 1: ends with a boss
    COLUMN(int, Count);
};

/// A road: its kinds of nodes in order. World, step or difficulty 0 fits all.
struct MapTemplate_Config {
    ROW(MapTemplate_Config);
    COLUMN(int, Id);
    COLUMN(int, WorldLevel);
    COLUMN(int, WorldStep);
    COLUMN(int, Advance);
    COLUMN(std::vector<MainlineTypeName>, TemplateList);
    COLUMN(int, Weight);
    COLUMN(std::string, Label);
};

/// How a kind of node looks.
struct PathMapNode {
    ROW(PathMapNode);
    COLUMN(int, Id);
    COLUMN(MainlineTypeName, TypeName);
    PICTURE(Icon);
    TEXT_ID(NodeNameId);
    TEXT_ID(NodeDescId);
};

/// Where a named picture lies.
struct PathMap_Config {
    ROW(PathMap_Config);
    COLUMN(int, Id);
    COLUMN(std::string, Name);
    COLUMN(std::string, PathName);
};

}  // namespace config
