#pragma once

#include <array>
#include <vector>

#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "game/base/CampType.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace tools {

/// For developers, before a duel: what lies in both draw piles, and how the heroes stand. The duel waits until it is
/// closed. `TestToolsComponent::EnterBattleOpenTestTools` opens it.
///
/// Whoever has more cards than fight in one duel gets a draw of them after this, and a new pile.
class UITestToolsForm : public runtime::UIFixBaseForm {
public:
    /// What there is for one side. The layout has each with the side in its name, "Btn_PlayerAddCard".
    struct Side {
        engine::Ref<engine::Button> DeleteAllCard, AddCard, DeleteCard, AddByCardSet, AddByCardId, AddHP, HitHp;
        engine::Ref<engine::InputField> CardSets, CardIds, CardsShow;
        engine::Ref<engine::Label> Hp;
    };
    std::array<Side, 2> Sides;  ///< the player's, the enemy's
    engine::Ref<engine::Button> m_Btn_CheckTable, m_Btn_Close;

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnUpdate(float elapseSeconds, float realElapseSeconds) override;

    /// Shows what lies in the piles now.
    void RefreshPokerList();

private:
    const Side& SideOf(game::CampType camp) const { return Sides[camp == game::CampType::Player ? 0 : 1]; }
    void AddCards(game::CampType camp, const std::vector<int>& cardIds);
    void AddCardByCardSetAndCamp(game::CampType camp, const std::string& text);
    void AddEventCardByIdAndCamp(game::CampType camp, const std::string& text);
};

}  // namespace tools
