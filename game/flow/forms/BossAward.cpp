#include "game/flow/forms/BossAward.h"

#include "runtime/forms/UIExtension.h"

namespace game {

engine::Task<engine::Ref<BossAward>> BossAward::Open(Util::Items items) {
    const auto offer = std::make_shared<engine::Boxed<Util::Items>>(std::move(items));
    return runtime::UIExtension::OpenUIAsync<BossAward>(runtime::EUIFormId::UIBossAwardForm, runtime::FormData(offer));
}

}  // namespace game
