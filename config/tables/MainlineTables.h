#pragma once

#include <compare>
#include <map>

#include "config/Table.h"
#include "config/rows/MainlineRows.h"

namespace config {

/// What the nodes of the route can be.
class TBMainline : public Table<Mainline_Config, &Mainline_Config::Id> {
public:
    using Nodes = std::vector<const Mainline_Config*>;

    explicit TBMainline(ByteBuf& buf);

    /// Of the first and the last row in file order; 0 for an empty table.
    int FirstMainLineId() const { return DataList().empty() ? 0 : DataList().front()->Id; }
    int LastMainLineId() const { return DataList().empty() ? 0 : DataList().back()->Id; }

    /// The tutorial's node, or null.
    const Mainline_Config* GetTutor() const;
    /// Null when there are none; so for the next but one.
    const Nodes* GetMainlineConfig(int worldLevel, int worldStep) const;
    int GetMaxWorldSetpByWorldLevel(int worldLevel) const;
    const Nodes* GetByPoolIdAndMainLineType(int poolId, MainlineType mainlineType) const;
    /// Empty, with an error line, when there are none.
    const Nodes& GetByPoolIdAndMainLineTypeName(int poolId, MainlineTypeName mainlineTypeName) const;

private:
    std::map<int, std::map<int, Nodes>> MainLineDataDic;
    std::map<int, std::map<MainlineType, Nodes>> PoolIdAndMainlineTypeDic;
    std::map<int, std::map<MainlineTypeName, Nodes>> _PoolIdAndMainlineTypeNameDic;
};

/// The stages of a run.
class TBPool : public Table<PoolData_Config, &PoolData_Config::Id> {
public:
    explicit TBPool(ByteBuf& buf);

    /// Where a run of that difficulty begins; 1 when it has no first stage.
    int GetFirstPoolId(int advanced) const;
    /// The next step of the world, else the first step of the next world, else 0.
    int GetNextPoolId(int poolId) const;

private:
    const PoolData_Config* Find(int advanced, int world, int step) const;

    std::map<int, std::map<int, std::map<int, const PoolData_Config*>>> AdvanceToWorldLevelToWorldStepDic;
};

struct MapTemplateKey {
    int WorldLevel = 0;
    int WorldStep = 0;
    int Advance = 0;
    auto operator<=>(const MapTemplateKey&) const = default;
};

class TbMapTemplate : public Table<MapTemplate_Config, &MapTemplate_Config::Id> {
public:
    explicit TbMapTemplate(ByteBuf& buf);

    /// The roads that fit a stage, the general ones first.
    std::vector<const MapTemplate_Config*> GetAllMapTemplates(const PoolData_Config& poolDataConfig) const;

private:
    std::map<MapTemplateKey, std::vector<const MapTemplate_Config*>> _MapTemplateDic;
};

class TbMapNode : public Table<PathMapNode, &PathMapNode::TypeName> {
public:
    using Table::Table;
};

class TbPathMap : public Table<PathMap_Config, &PathMap_Config::Name> {
public:
    using Table::Table;
};

}  // namespace config
