#include "game/duel/cards/PokerUtil.h"

#include "boot/log/Logger.h"
#include "runtime/saves/GameConfig.h"

namespace game {

using config::TargetType;

bool PokerUtil::IsTutorial() {
    if (runtime::GameConfig::SettingData::IsTutorIsFinished()) return false;
    boot::Logger::Debug("新手关不应该洗牌");
    return true;
}

EDeckName PokerUtil::ConvertConfigToEDeckName(TargetType targetType, config::TargetRangeType targetRangeType,
                                              CampType campType) {
    if (targetType != TargetType::Own && targetType != TargetType::Enemy) return EDeckName::None;
    const bool isOwn = (targetType == TargetType::Own) != (campType == CampType::Enemy);
    const std::string name = (isOwn ? "Own" : "Enemy") + engine::NameOf(targetRangeType);
    return engine::FindEnum<EDeckName>(name).value_or(EDeckName::None);
}

CampType PokerUtil::GetCampTypeByTargetType(TargetType targetType, CampType campType) {
    if (targetType != TargetType::Enemy) return campType;
    return campType == CampType::Player ? CampType::Enemy : CampType::Player;
}

}  // namespace game
