/*
 * Turns the running duel, an open card choice or a row of the skill table into the plain values
 * that Mind decides on. Look reads both sides and the player's piles afresh each time; only the
 * names of cards he was shown outlast a call. Remember stores those names with the size of the
 * draw pile, and the next Look uses that size to tell whether they still hold. The two Read
 * methods translate a choice and a skill, the first calling the second for the skill behind the
 * choice.
 */
#include "bots/Eyes.h"

#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "engine/data/Text.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/skills/SkillBase.h"

namespace tests {

using namespace game;
using config::Attributes;
using config::EffectType;
using Does = Ability::Does;

namespace {

Sight::Card Seen(const Poker& card) {
    // An ace that now counts 11 is told as 1 with isAce set, since Mind adds the 10 itself where
    // it fits. Strength is the mean of attack and health, rounded down: 5 and 4 give 4.
    const bool isEleven = card.HasTwin() && card.CardPoint() > 1;
    return {card.ExportCardPoint() - (isEleven ? 10 : 0), card.HasTwin(), (card.ExportAttack() + card.ExportHp()) / 2};
}

Sight::Cards Seen(const Pokers& cards) {
    Sight::Cards seen;
    for (const auto& card : cards) seen.push_back(Seen(*card));
    return seen;
}

Sight::Side LookAt(CampType side) {
    const auto& cards = Cards();
    const Pokers& hand = cards.GetHandPokersByCampType(side);
    Sight::Side seen;
    for (const auto& card : hand) {
        if (card->IsBack) {
            // A card that lies face down only adds to the number; its points and strength stay out
            // of the hand.
            ++seen.hidden;
        } else {
            seen.hand.push_back(Seen(*card));
        }
    }
    seen.points = cards.GetCardPointByPokers(side, hand, side == CampType::Player);
    seen.limit = cards.GetMaxPointByCamp(side);
    // Without a hero on that side both values keep their defaults.
    if (const Character* hero = Heroes().GetPlayerRole(side); hero && hero->Data()) {
        seen.hp = hero->Data()->CurHp();
        seen.maxHp = hero->Data()->ExportMaxHp();
    }
    return seen;
}

}  // namespace

Sight Eyes::Look() {
    const PokerPileInfo& piles = *Cards().GetPokerPileInfo(CampType::Player);
    Sight sees;
    sees.own = LookAt(CampType::Player);
    sees.enemy = LookAt(CampType::Enemy);
    const Pokers& stock = piles.DrawPile->GetPokers();
    // Once nothing is left to draw, what was discarded comes back.
    sees.stock = Seen(stock.empty() ? piles.DiscardPile->GetPokers() : stock);
    sees.sleeve = Seen(piles.PalmingPile->GetPokers());

    // More cards than before: they were shuffled, or some were put anywhere among them.
    if (std::exchange(m_Stock, piles.DrawPile->GetCount()) < piles.DrawPile->GetCount()) m_Next.clear();
    for (const std::string& name : m_Next) {
        // Cards drawn since then are no longer in the pile and drop out here, while the rest keep
        // their order. Mind takes the first of them for the very next card.
        if (const Poker* card = piles.DrawPile->FindPokerByUniqueId(name)) sees.next.push_back(Seen(*card));
    }
    return sees;
}

void Eyes::Remember(const std::vector<CardPtr>& shown) {
    m_Next.clear();
    for (const auto& card : shown) m_Next.push_back(card->Poker->UniqueId);
    // Without this the next Look would compare with an older size, and might drop names that have
    // just been stored.
    m_Stock = Cards().GetPokerPileInfo(CampType::Player)->DrawPile->GetCount();
}

Question Eyes::Read(const CardChoice& question) {
    Question read;
    for (const auto& card : question.Cards) {
        Question::Card seen;
        // A card face down keeps the default values but still takes its place in the list, because
        // Mind answers with places that must fit question.Cards.
        if (!card->IsBack) static_cast<Sight::Card&>(seen) = Seen(*card);
        seen.isOwn = card->CampType == CampType::Player;
        seen.isAllowed = question.IsAllowed(*card);
        read.cards.push_back(seen);
    }
    read.amount = question.Amount;
    read.isOptional = question.Place == EChoicePlace::BattleDeck;
    switch (question.Place) {
        case EChoicePlace::Peek:
            read.wants = Question::Wants::AnyCards;
            break;
        case EChoicePlace::LeftOver:
            read.wants = Question::Wants::BestCards;
            break;
        default:
            // Elsewhere he is taken to give cards away, so the worst go first. A new place where
            // he gains something needs its own case.
            read.wants = Question::Wants::WorstCards;
            break;
    }
    if (question.Skill && question.Skill->GameSkillConfig()) read.why = Read(*question.Skill->GameSkillConfig());
    const auto& cards = Cards();
    if (question.Place == EChoicePlace::Picker) {
        // With 24 points and a limit of 21 this is 3. Below the limit it is negative, which Mind
        // treats like 0.
        read.tooMany = cards.GetCurrentCardPointByCamp(CampType::Player) - cards.GetMaxPointByCamp(CampType::Player);
    }
    return read;
}

// Boils a skill down to the one thing a player would use it for. The effects are searched before
// the buffs, and the first match in the order of the table wins, so a skill that does several
// things is known by one of them only.
Ability Eyes::Read(const config::Skill_Config& skill) {
    const config::Tables& tables = Tables();
    // Amounts are text in the tables; what can't be read as a number counts as 0.
    const auto number = [](const std::string& text) { return engine::ReadNumber<int>(text).value_or(0); };
    for (const int id : skill.Effects) {
        const auto* effect = tables.TbEffects->GetOrDefault(id);
        if (!effect) continue;
        switch (effect->EffectType) {
            case EffectType::Drop: {
                const bool isForOthers = effect->TargetType2 == config::TargetType::Enemy;
                return {isForOthers ? Does::Robs : Does::Discards, effect->TargetAmount2};
            }
            case EffectType::Peek:
                return {Does::Looks, effect->TargetAmount2};
            case EffectType::Draw:
            case EffectType::Insert:
            case EffectType::Copy:
            case EffectType::Compare:
            case EffectType::OnlyCompare:
                return {Does::Draws, 1};
            case EffectType::AddPoint:
            case EffectType::CardChange:
                for (const int buff : effect->Buffs) {
                    const auto& row = tables.TbBuff->Get(buff);
                    if (row.Attribute1 == Attributes::CardPoint) return {Does::Counts, number(row.AttributeAmount1)};
                }
                // No buff here touches the points, so the search goes on with the next effect.
                break;
            default:
                break;
        }
    }
    std::vector<int> buffs = skill.Buffs;
    // The list grows while it is walked, so that passed-on buffs are examined after those already
    // waiting. It goes by index because an insertion may move the elements and leave iterators
    // dangling.
    for (std::size_t i = 0; i < buffs.size(); ++i) {
        const auto& row = tables.TbBuff->Get(buffs[i]);
        buffs.insert(buffs.end(), row.Buffs.begin(), row.Buffs.end());  // which it passes on later
        const bool isForOthers = row.TargetType1 == config::TargetType::Enemy;
        if (row.FixedAttributeChange == Attributes::PlayerRecover) return {Does::Heals, number(row.FixedChange)};
        // Damage to a hero counts as an attack only if it is aimed at the enemy; otherwise the
        // search goes on.
        if (row.FixedAttributeChange == Attributes::PlayerDamage && isForOthers) {
            return {Does::Hurts, number(row.FixedChange)};
        }
        if (row.FixedAttributeChange == Attributes::CreatureDamage && row.TargetType1 == config::TargetType::All) {
            return {Does::HurtsAll, number(row.FixedChange)};
        }
    }
    return {};
}

}  // namespace tests
