#include "game/util/tips/BuffDescUtil.h"

#include <fmt/format.h>

#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/buff/BuffBase.h"
#include "game/util/tips/InteractableTipHandle.h"

namespace game {

int BuffDescUtil::GetLanguageCodeByAttributeCode(config::Attributes attribute) {
    if (attribute == config::Attributes::None) return 0;
    const auto* row = Tables().TbAttribute->GetOrDefault(engine::NameOf(attribute));
    return row ? row->DescribeId : 0;
}

std::string BuffDescUtil::GetBuffAttrDesc(const std::vector<std::shared_ptr<BuffBase>>& buffs) {
    if (buffs.empty()) return {};
    AttributeAmounts changed;
    for (const auto& buff : buffs) {
        changed.Add(buff->AccumulatedFloatAttributes);
        changed.Add(buff->AccumulatedFixedAttributes);
    }
    std::string text = InteractableTipHandle::BuffDesc(buffs.front()->BuffId(), changed).BuffDes;
    for (const auto& [attribute, amount] : changed) {
        if (GetLanguageCodeByAttributeCode(attribute) != 0) continue;
        text += fmt::format("{}{}:{:+}", text.empty() ? "" : "\n", engine::NameOf(attribute), amount);
    }
    return text;
}

}  // namespace game
