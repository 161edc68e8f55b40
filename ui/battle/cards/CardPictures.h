#pragma once

#include <unordered_map>
#include <vector>

#include "ui/battle/cards/Card.h"
#include "ui/battle/duel/DuelPictures.h"

namespace battle {

class UIBattleForm;

/// The cards on the screen of a duel, as the table's rules ask for them. It has the views of all cards and uses them
/// again: one that has left the table waits for the next card. They go when this goes.
class CardPictures : public DuelPictures {
public:
    explicit CardPictures(UIBattleForm& form);
    ~CardPictures() override;

    void Appear(const game::Card& card) override;
    void FlyIn(const game::Card& card, game::EDeckName from, int milliseconds, bool turnsOver) override;
    void Flip(const game::Card& card) override;
    void Land(const game::Card& card) override;
    void ChangeRow(const game::Card& card, int milliseconds) override;
    void Raise(const game::Card& card, bool isRaised) override;
    void Win(const game::Card& card) override;

    void FlyOut(const game::Card& card, game::EDeckName pile, int milliseconds, bool withTrail) override;
    void Fade(const game::Card& card) override;
    void Leave(const game::Card& card) override;

    void Point(const game::Card& card, int number, bool isAnimated) override;
    void Glow(const game::Card& card) override;

    void OpenPicker(const game::Pokers& cards, const game::SkillBase* skill) override;
    void ClosePicker() override;
    void ShowConfirm(bool isShown) override;

    engine::Vector3 SoldierPlace(const game::Card& card) const override;
    engine::Object* Find(const game::Card& card) const override;

private:
    using View = engine::Ref<Card>;

    /// Null when it isn't on the screen.
    Card* ViewOf(const game::Card& card) const;
    Card& NewView();
    void Away(const game::Card& card, float seconds, bool withTrail,
              const std::function<Card::Place(const Card&)>& whereTo);
    void Recycle(const View& view);
    HorizontalCardHolder& HolderOf(const game::Card& card) const;
    engine::Object& PileOf(game::EDeckName pile) const;
    /// As large as a card in a pile, in the row where the card lies.
    Card::Place PlaceOf(game::EDeckName pile, const Card& view) const;
    void Announce() const;

    engine::Ref<UIBattleForm> m_Form;
    std::unordered_map<const game::Card*, View> m_Shown;
    std::vector<View> m_All, m_Idle;
    std::shared_ptr<void> m_EachFrame;
};

}  // namespace battle
