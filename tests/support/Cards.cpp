#include "support/Cards.h"

#include <algorithm>
#include <sstream>

#include "game/duel/cards/PokerPile.h"

namespace tests {

using namespace game;

Pokers MakeCards(const std::string& points) {
    Pokers cards;
    std::istringstream words(points);
    for (std::string word; words >> word;) {
        const bool isBack = word.front() == '(';
        const std::string face = word.substr(isBack ? 1 : 0);
        // The game's first set has one card for each number of points.
        const int id = 1000 + (face.front() == 'A' ? 11 : std::stoi(face));
        cards.push_back(PokerPile::CreateNewPokersNotAdd({id}, isBack, CampType::Player).front());
        cards.back()->ExportPalmingTag = face.back() == '*';
        const std::size_t more = face.find('+');
        if (more != std::string::npos) {
            cards.back()->ChangeCardAttribute({{config::Attributes::CardPoint, std::stoi(face.substr(more))}}, {});
        }
    }
    return cards;
}

std::string PointsOf(const Pokers& cards) {
    std::string points;
    for (const auto& card : cards) points += (points.empty() ? "" : " ") + std::to_string(card->ExportCardPoint());
    return points;
}

bool IsAsHisCardSays(const Soldier& soldier) {
    const Poker& card = *soldier.Data()->Poker;
    return soldier.ExportAttack() == card.ExportAttack() && std::max(0, soldier.ExportHp()) == card.ExportHp() &&
           soldier.ExportDamageReduce() == card.PokerDamageReduce() &&
           soldier.ExportHitCombo() == card.PokerHitCombo() &&
           soldier.ExportHolyShield() == card.ExportPokerIsHolyShield() &&
           soldier.ExportAttackFirst() == card.ExportPokerIsAttackFirst();
}

}  // namespace tests
