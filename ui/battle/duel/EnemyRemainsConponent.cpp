#include "ui/battle/duel/EnemyRemainsConponent.h"

#include "config/Tables.h"
#include "config/tables/ItemTables.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/data/DataContainer.h"
#include "ui/battle/bar/RemainsItem.h"

namespace battle {

using engine::Object;
using engine::Ref;
using engine::Task;

static const engine::Part<EnemyRemainsConponent> Known("EnemyRemainsConponent", [](auto& part) {
    part("RemainsItemGenerator", &EnemyRemainsConponent::RemainsItemGenerator);
    part("arrowBtn", &EnemyRemainsConponent::arrowBtn);
});

void EnemyRemainsConponent::Created() {
    arrowBtn->Clicked.Add(engine::On<&EnemyRemainsConponent::OnClickArrowBtn>(this));
}

Task<> EnemyRemainsConponent::InitRemains(bool showAll) {
    constexpr float Seconds = 0.5f;
    _showAll = showAll;
    // Towards where they go, or come from
    engine::Tween::Rotate(arrowBtn->Owner(), {0, 0, showAll ? 180.0f : 0.0f}, Seconds);
    std::vector<int> ids = game::Run().PvpEnemyData->EnemyRemainsIds();
    Owner().SetActive(!ids.empty());
    hasRemainsConfigs.clear();
    for (const int id : ids) {
        const auto* row = game::Tables().TbRemains->GetOrDefault(id);
        if (row && row->IsVisible == 1 && (showAll || hasRemainsConfigs.empty())) hasRemainsConfigs.push_back(row);
    }
    toolkit::ItemGenerator::Setup setUp = [this](Ref<Object> item, int index) { return SetUpRemainsFunc(item, index); };
    const engine::Scope::Use alive(WhileAlive());
    return RemainsItemGenerator->Excute(std::move(setUp), static_cast<int>(hasRemainsConfigs.size()));
}

/// They appear one after the other.
Task<> EnemyRemainsConponent::SetUpRemainsFunc(Ref<Object> item, int index) {
    constexpr int Milliseconds = 8;
    item->Get<RemainsItem>()->SetRemainsItem(*hasRemainsConfigs[static_cast<std::size_t>(index)],
                                             game::CampType::Enemy);
    item->SetActive(false);
    co_await engine::Delay(index * Milliseconds);
    if (item) item->SetActive(true);
}

void EnemyRemainsConponent::OnClickArrowBtn() {
    Detach(InitRemains(!_showAll));
}

}  // namespace battle
