#pragma once

#include <memory>

#include "engine/core/Flow.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/duel/cards/Poker.h"

namespace battle {

/// The face of a card. This plain one stands in for the view that the card table has.
class CardItem : public engine::Component {
public:
    engine::Ref<engine::Picture> frontImage, icon, raceIconImg, pokerLevel;
    engine::Ref<engine::Label> numberText, attackText, hpText, creatureText;

    void Init(std::shared_ptr<game::Poker> poker);
    engine::Task<> ShinyMarine();

private:
    std::shared_ptr<game::Poker> m_Poker;
};

}  // namespace battle
