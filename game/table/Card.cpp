#include "game/table/Card.h"

#include "game/Game.h"
#include "game/table/CardTable.h"

namespace game {

using engine::Task;

namespace {

// As long as a card is seen to glow, and then to rest: twice the clip in content/ui/battle/CardFace.xml.
constexpr int GlowTime = 400;
constexpr int PointTime = 200;

TablePictures& Pictures() {
    return Table().Pictures();
}

}  // namespace

Card::Card(std::shared_ptr<game::Poker> poker, bool isCopy) : Poker(std::move(poker)), IsCopy(isCopy) {
    if (!IsCopy) Poker->Card = this;
}

void Card::Leave() {
    m_Deck = nullptr;
    if (Poker->Card == this) Poker->Card = nullptr;
}

ECardRow Card::Row() const {
    return m_Deck ? m_Deck->Row() : ECardRow::None;
}

engine::Object* Card::Transform() const {
    return Pictures().Find(*this);
}

Task<> Card::ChangeCardPoint(int newCardPoint, bool withAnim) {
    Pictures().Point(*this, newCardPoint, withAnim);
    if (withAnim) co_await engine::Delay(PointTime);
}

Task<> Card::TriggerSkillAnim() {
    Pictures().Glow(*this);
    co_await engine::Delay(GlowTime);
}

}  // namespace game
