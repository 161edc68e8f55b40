#pragma once

#include <string>
#include <vector>

#include "game/table/TablePictures.h"

namespace tests {

/// A screen that only writes down what it is asked for, and when; and the moments that abilities can answer.
class TableTrace : public game::TablePictures {
public:
    /// Begins to write from this frame on.
    static std::shared_ptr<TableTrace> Begin();

    /// "49 soldier 1003": frames since the beginning, what, and which card if it is about one.
    const std::vector<std::string>& Lines() const { return m_Lines; }
    /// The frame in which that happened first; -1 if it never did.
    int FrameOf(const std::string& what) const;
    int Now() const;

    void Appear(const game::Card& card) override { Note("appear", card.Poker.get()); }
    void FlyIn(const game::Card& card, game::EDeckName, int, bool) override { Note("fly in", card.Poker.get()); }
    void Flip(const game::Card& card) override { Note("flip", card.Poker.get()); }
    void ChangeRow(const game::Card& card, int) override { Note("to " + engine::NameOf(card.Row()), card.Poker.get()); }
    void Win(const game::Card& card) override { Note("win", card.Poker.get()); }
    void FlyOut(const game::Card& card, game::EDeckName pile, int, bool) override;
    void Fade(const game::Card& card) override { Note("fade", card.Poker.get()); }
    void Leave(const game::Card& card) override { Note("leave", card.Poker.get()); }
    void Backs() override { Note("backs"); }
    engine::Vector3 SoldierPlace(const game::Card& card) const override;

private:
    void Note(const std::string& what, const game::Poker* card = nullptr) const;

    mutable std::vector<std::string> m_Lines;
    std::int64_t m_Begin = 0;
};

}  // namespace tests
