#pragma once

#include <initializer_list>
#include <map>
#include <string>

/// Names and numbers that services of the game share: with what priority assets load, how settings, layers, sounds and
/// entities are grouped, which scene belongs to which procedure.
namespace runtime::Constant {

/// What is loaded in one frame comes in this order, the highest first.
struct AssetPriority {
    static constexpr int SceneAsset = 0, ConfigAsset = 100, UIFormAsset = 50, RolePlayerAsset = 90, TextureAsset = 50,
                         SoundAsset = 30, UISoundAsset = 30, MusicAsset = 20, HUDAsset = 35, SceneUnit = 80,
                         Weapon = 85, Material = 95, EffectAsset = 50;
};

struct EntityGroup {
    static constexpr const char *Effect = "Effect", *Elf = "Elf", *Npc = "Npc", *Landmark = "Landmark",
                                *Character = "Character", *Ball = "Ball";
};

/// Layers by name, as objects carry them, and by number.
struct Leyers {
    /// -1 for a name that is no layer.
    static int NameToLayer(const std::string& name);
    /// A bit for each number.
    static int GetLayerBits(std::initializer_list<int> layers);

#define LAYER(Name, Id, text)                 \
    static constexpr const char* Name = text; \
    static inline const int Id = NameToLayer(text)
    LAYER(DefaultLayerName, DefaultLayerId, "Default");
    LAYER(UILayerName, UILayerId, "UI");
    LAYER(IgnoreAirWallLayerName, IgnoreAirWallLayerId, "IgnoreAirWall");
    LAYER(PlayerLayerName, PlayerLayerId, "Player");
    LAYER(MonsterLayerName, MonsterLayerId, "Monster");
    LAYER(Monster2LayerName, Monster2LayerId, "Monster2");
    LAYER(NoShadowMonsterName, NoShadowMonsterLayerId, "NoShadowMonster");
    LAYER(NpcLayerName, NpcLayerId, "Npc");
    LAYER(NodeLockAllLayerName, NodeLockAllLayerId, "NodeLockAll");
    LAYER(NodeLockPlayerLayerName, NodeLockPlayerLayerId, "NodeLockPlayer");
    LAYER(NodeLockPlayerLayerName2, NodeLockPlayerLayerId2, "NodeLockPlayer2");
    LAYER(NodeLockMonsterLayerName, NodeLockMonsterLayerId, "NodeLockMonster");
    LAYER(SceneUnit, SceneUnitId, "SceneUnit");
    LAYER(Trigger, TriggerId, "Trigger");
    LAYER(Bullet, BulletId, "Bullet");
    LAYER(Wall, WallId, "Wall");
    LAYER(Ground, GroundId, "Ground");
    LAYER(CameraEffect, CameraEffectId, "CameraEffect");
#undef LAYER
};

/// The scene of a procedure, and how to go there.
struct ProcedureInfo {
    std::string ProcedureName;
    bool IsCheckAsset, IsJumpScene;
    std::string GroupName, SceneName;
};

struct Procedure {
    static constexpr const char* ProcedureBattleScene = "HotfixBusiness.Procedure.ProcedureBattleScene";
    static constexpr const char* ProcedureMainScene = "HotfixBusiness.Procedure.ProcedureMainScene";
    static const std::map<std::string, const ProcedureInfo> ProcedureInfos;

    // False and empty for a procedure without a scene
    static bool IsJumpScene(const std::string& procedureName);
    static bool IsCheckAsset(const std::string& procedureName);
    static std::string FindAssetGroup(const std::string& procedureName);
    static std::string FindSceneName(const std::string& procedureName);
};

/// Keys of the settings. "{0}" is the name of a sound group.
struct Setting {
    static constexpr const char *Language = "Setting.Language", *QualityLevel = "Setting.QualityLevel",
                                *SoundGroupMuted = "Setting.{0}Muted", *SoundGroupVolume = "Setting.{0}Volume",
                                *MusicMuted = "Setting.MusicMuted", *MusicVolume = "Setting.MusicVolume",
                                *SoundMuted = "Setting.SoundMuted", *SoundVolume = "Setting.SoundVolume",
                                *UISoundMuted = "Setting.UISoundMuted", *UISoundVolume = "Setting.UISoundVolume",
                                *FreeJoystic = "Setting.FreeJoystic", *SceneEffect = "Setting.SceneEffect",
                                *Shadow = "Setting.Shadow", *CameraEffect = "Setting.CameraEffect",
                                *EffectQualityLevel = "Setting.EffectQualityLevel", *OutLine = "Setting.OutLine",
                                *Plant = "Setting.Plant", *RoleCount = "Setting.RoleCount";
};

struct SoundGroup {
    static constexpr const char *Music = "Music", *Sound = "Sound", *UISound = "UISound", *uiSFX = "uiSFX";
};

}  // namespace runtime::Constant
