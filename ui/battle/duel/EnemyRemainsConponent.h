#pragma once

#include <vector>

#include "boot/forms/UIButtonSuper.h"
#include "config/rows/ItemRows.h"
#include "engine/core/Flow.h"
#include "ui/toolkit/lists/ItemGenerator.h"

namespace battle {

/// The relics of another player whom one fights. An arrow folds them up to the first one, and unfolds them.
class EnemyRemainsConponent : public engine::Component {
public:
    engine::Ref<toolkit::ItemGenerator> RemainsItemGenerator;
    engine::Ref<boot::UIButtonSuper> arrowBtn;

    /// Ends when they are seen. There are none outside of such duels.
    engine::Task<> InitRemains(bool showAll);
    void OnClickArrowBtn();

    void Created() override;

private:
    engine::Task<> SetUpRemainsFunc(engine::Ref<engine::Object> item, int index);

    std::vector<const config::Remains_Config*> hasRemainsConfigs;
    bool _showAll = true;
};

}  // namespace battle
