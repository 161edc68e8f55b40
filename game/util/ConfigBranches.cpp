#include "game/util/ConfigBranches.h"

#include "config/Tables.h"
#include "game/Game.h"

namespace game {

const config::IHeroConfigExt& Hero_ConfigBranch::Instance() {
    const config::Tables& tables = Tables();
    if (MacroDefine::IsVertifyVersion()) return *tables.TbHeroDataReview;
    return *tables.TbHero;
}

const config::ICardUnlockExt& CardUnlock_ConfigBranch::Instance() {
    const config::Tables& tables = Tables();
    if (MacroDefine::IsVertifyVersion()) return *tables.TbCardUnlockReview;
    return *tables.TbCardUnlock;
}

const config::CardUnlock_review_Config* CardUnlock_ConfigBranch::Get(const std::string& key) {
    if (!MacroDefine::IsVertifyVersion()) return nullptr;
    return &Tables().TbCardUnlockReview->Get(key);
}

}  // namespace game
