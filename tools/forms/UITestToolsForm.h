#pragma once

#include <array>
#include <vector>

#include "engine/ui/InputField.h"
#include "game/battle/stage/CampType.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace tools {

/// For developers, before a duel: what lies in both draw piles, and how the heroes stand. The duel waits until it is
/// closed. `TestToolsComponent::EnterBattleOpenTestTools` opens it.
class UITestToolsForm : public runtime::UIFixBaseForm {
public:
    /// What there is for one side. The layout has each with the side in its name, "Btn_PlayerAddCard".
    struct Side {
        engine::Ref<engine::Button> DeleteAllCard, AddCard, DeleteCard, AddByCardSet, AddByCardId, AddHP, HitHp;
        engine::Ref<engine::InputField> CardSets, CardIds, CardsShow;
    };
    std::array<Side, 2> Sides;  ///< the player's, the enemy's
    engine::Ref<engine::Button> m_Btn_CheckTable, m_Btn_Close;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;

    /// Shows what lies in the piles now.
    void RefreshPokerList();

private:
    void AddCards(game::CampType camp, const std::vector<int>& cardIds);
    void AddCardByCardSetAndCamp(game::CampType camp, const std::string& text);
    void AddEventCardByIdAndCamp(game::CampType camp, const std::string& text);
};

}  // namespace tools
