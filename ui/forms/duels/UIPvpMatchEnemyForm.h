#pragma once

#include "engine/core/Flow.h"
#include "engine/ui/Picture.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/records/ComposeRecords.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace forms {

/// An opponent was found. While this is seen, his merged creatures are painted, which no drawing shows. It is opened
/// with a list of `ComposePokerSerData` and closes by itself.
class UIPvpMatchEnemyForm : public runtime::UIFixBaseForm, public game::IUnitPictures {
public:
    engine::Ref<engine::Picture> Own, Foe;

    void OnOpen(const engine::Value& userData) override;
    bool GenerateCompelete() const override { return m_IsComplete; }

private:
    engine::Task<> Paint(std::vector<game::ComposePokerSerData> units);

    bool m_IsComplete = false;
};

}  // namespace forms
