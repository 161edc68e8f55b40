#pragma once

#include "config/Enums.h"
#include "engine/data/Enum.h"

namespace game {

/// Words and states that the battle round, its soldiers and the screen share.
struct GameBattleLogicContant {
    using Text = const char*;

    static constexpr Text GAME_BATTLE_FSM_NAME = "GameBattleFsm";
    /// The figure of a card that lies face down.
    static constexpr Text ShadowSoldierResource = "Unit030";

    // Movements of a figure: each is a parameter of its animator and the name of a clip
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_RUN = "1_Run";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_IDLE = "0_idle";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_ATTACK_NORMAL = "2_Attack_Normal";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_ATTACK_BOW = "2_Attack_Bow";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_ATTACK_MAGIC = "2_Attack_Magic";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_STUN = "3_Debuff_Stun";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_DIE = "4_Death";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_SKILL_BOW = "5_Skill_Bow";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_SKILL_NORMAL = "5_Skill_Normal";
    static constexpr Text SOLDIER_ANIMATION_TRIGGER_SKILL_MAGIC = "5_Skill_Magic";

    // What comes over a figure: parameters of its effect animators
    static constexpr Text SOLDIER_HIT_ANIMATION_BOOL_HOLOGRAM = "hologram";
    static constexpr Text SOLDIER_HIT_ANIMATION_BOOL_UNHOLOGRAM = "un_hologram";
    static constexpr Text SOLDIER_HIT_ANIMATION_BOOM_DISAPPEAR = "dissapper";
    static constexpr Text SOLDIER_HIT_ANIMATION_BOOM_UNDISAPPEAR = "undissapper";
    static constexpr Text SOLDIER_HIT_ANIMATION_TRIGGER_HIT = "hit";
    static constexpr Text SOLDIER_HIT_ANIMATION_TRIGGER_IMPACT = "impact";
    static constexpr Text SOLDIER_HIT_ANIMATION_TRIGGER_DEATH = "death";
    static constexpr Text SOLDIER_HIT_ANIMATION_BOOL_DARK = "dark";
    static constexpr Text SOLDIER_HIT_ANIMATION_BOOL_SELECT = "select";

    /// Who holds the field after a step of the fight.
    enum class RoundWinState { Draw, PlayerWin, EnemyWin, None };

    /// Empty for `None`.
    static Text GetAnimNameBySoldierAnimation(config::SoldierAnimation animation) {
        static constexpr Text names[] = {
            SOLDIER_ANIMATION_TRIGGER_RUN,           SOLDIER_ANIMATION_TRIGGER_IDLE,
            SOLDIER_ANIMATION_TRIGGER_ATTACK_NORMAL, SOLDIER_ANIMATION_TRIGGER_ATTACK_BOW,
            SOLDIER_ANIMATION_TRIGGER_ATTACK_MAGIC,  SOLDIER_ANIMATION_TRIGGER_STUN,
            SOLDIER_ANIMATION_TRIGGER_DIE,           SOLDIER_ANIMATION_TRIGGER_SKILL_BOW,
            SOLDIER_ANIMATION_TRIGGER_SKILL_NORMAL,  SOLDIER_ANIMATION_TRIGGER_SKILL_MAGIC};
        const int place = static_cast<int>(animation) - 1;
        return place >= 0 && place < static_cast<int>(std::size(names)) ? names[place] : "";
    }
};

}  // namespace game
