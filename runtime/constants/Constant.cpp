#include "runtime/constants/Constant.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace runtime::Constant {

int Leyers::NameToLayer(const std::string& name) {
    // Also called while the constants above are made, so it needs nothing that is made then.
    static constexpr std::array<std::string_view, 18> names{
        "Default",         "UI",      "IgnoreAirWall", "Player",         "Monster",         "Monster2",
        "NoShadowMonster", "Npc",     "NodeLockAll",   "NodeLockPlayer", "NodeLockPlayer2", "NodeLockMonster",
        "SceneUnit",       "Trigger", "Bullet",        "Wall",           "Ground",          "CameraEffect"};
    const auto found = std::ranges::find(names, name);
    return found == names.end() ? -1 : static_cast<int>(found - names.begin());
}

int Leyers::GetLayerBits(std::initializer_list<int> layers) {
    unsigned bits = 0;
    for (const int layer : layers) bits |= 1u << (layer & 31);
    return static_cast<int>(bits);
}

namespace {

std::map<std::string, const ProcedureInfo> ReadInfos() {
    std::map<std::string, const ProcedureInfo> infos;
    for (const ProcedureInfo& info :
         {ProcedureInfo{Procedure::ProcedureBattleScene, false, true, "BusinessAssets", "BattleScene"},
          ProcedureInfo{Procedure::ProcedureMainScene, false, true, "BusinessAssets", "MainScene"}}) {
        infos.emplace(info.ProcedureName, info);
    }
    return infos;
}

const ProcedureInfo& Find(const std::string& procedureName) {
    static const ProcedureInfo none{};
    const auto found = Procedure::ProcedureInfos.find(procedureName);
    return found == Procedure::ProcedureInfos.end() ? none : found->second;
}

}  // namespace

const std::map<std::string, const ProcedureInfo> Procedure::ProcedureInfos = ReadInfos();

bool Procedure::IsJumpScene(const std::string& procedureName) {
    return Find(procedureName).IsJumpScene;
}

bool Procedure::IsCheckAsset(const std::string& procedureName) {
    return Find(procedureName).IsCheckAsset;
}

std::string Procedure::FindAssetGroup(const std::string& procedureName) {
    return Find(procedureName).GroupName;
}

std::string Procedure::FindSceneName(const std::string& procedureName) {
    return Find(procedureName).SceneName;
}

}  // namespace runtime::Constant
