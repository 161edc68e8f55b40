#pragma once

#include "engine/data/Enum.h"

/// Names for general use: sounds, movements, kinds of figures, steps of quality.
namespace runtime {

ENUM(SoundId, None = 0, MenuBGM = 10001, GameBGM = 10101);
ENUM(SoundTypeEnum, None = 0, BtnDefaultClick = 1002);

ENUM(MoveMode, Null, Forward, ForwardRun, Back, BackRun, Jump, JumpRun);
ENUM(MoveType, Null, MoveToPos, MoveToTarget, MoveToDir, TransToPos);
ENUM(MoveDirection, Right, Left, Up, Down, Back, Forward);
ENUM(SceneCharacterFace, Free, LeftAndRight, Left, Right);
ENUM(EntityEnum, CharacterPlayer, CharacterMonster, CharacterNpc, CharacterPet);
enum class CharacterStateEnum : int {};
struct CharacterEnum {};

ENUM(LogEnum, DisableAllLogs, EnableAllLogs, EnableDebugAndAboveLogs, EnableInfoAndAboveLogs, EnableWarningAndAboveLogs,
     EnableErrorAndAboveLogs, EnableFatalAndAboveLogs);

ENUM(GraphQualityType, GQT_Lowest = 1, GQT_Low, GQT_Middle, GQT_High, GQT_Highest);
ENUM(ShadowType, GQT_Low = 1, GQT_Middle, GQT_High);
ENUM(DisplayNubCountType, DNCT_Lowest = 3, DNCT_Low = 5, DNCT_Middle = 8, DNCT_High = 10, DNCT_Highest = 12);
ENUM(TextureTypeEnum, JPG, PNG);

}  // namespace runtime
