/*
 * Plays the player's side of a duel by dice, in the Input phase of the frame. All choices come
 * from one generator with a given seed. Play first rolls for a surprise, then for whether to press
 * anything; an open question is answered before other presses are thought of. Otherwise one roll
 * picks between ending the turn, drawing, palming, clicking cards, shuffling and using something,
 * and most of these ask the duel's controls first.
 */
#include "bots/WildBot.h"

#include "config/Tables.h"
#include "config/tables/HeroTables.h"
#include "config/tables/MainlineTables.h"
#include "engine/core/Application.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/skills/SkillManager.h"
#include "game/road/BattleResultFormData.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"

namespace tests {

using namespace game;
using runtime::CustomGameEntry;

WildBot::WildBot(std::uint32_t seed)
    : m_Chance(seed), m_Playing(engine::Application::The().During(engine::Phase::Input, [this] { Play(); })) {}

void WildBot::Play() {
    constexpr int FramesBetweenPresses = 12, FramesBetweenSurprises = 1200;
    if (Any(FramesBetweenSurprises) == 0) Surprise();
    // Any(12) is 0 in one frame out of twelve on average, so the presses come at uneven distances,
    // sometimes in two frames running.
    if (Any(FramesBetweenPresses) > 0) return;
    if (const CardChoice* question = Table().Chooser.Question()) return Answer(*question);
    auto& duel = Duel();
    if (!duel.CheckValid()) return;
    const PlayerControls& controls = duel.Controls;
    // Of eight equal chances drawing has two and the others one each; 7 is left for UseAny.
    switch (Any(8)) {
        case 0:
            if (controls.IsInteractive()) duel.OnClickEndTurn();
            break;
        case 1:
        case 2:
            // Twice, before anybody has looked
            if (controls.CanDraw()) duel.OnClickDrawCard(), duel.OnClickDrawCard();
            break;
        case 3:
            if (controls.CanPalm()) duel.OnClickPalmingCard();
            break;
        case 4: {
            // First a row, then a card in it, so a card in a short row is picked more often than
            // one in a long row. Whether it may be clicked isn't asked.
            const auto rows = Table().Rows();
            const auto& cards = rows[static_cast<std::size_t>(Any(rows.size()))]->GetCards();
            if (!cards.empty()) Table().Clicked(*CardPtr(cards[static_cast<std::size_t>(Any(cards.size()))]));
            break;
        }
        case 5:
            Table().RightClicked();
            break;
        case 6:
            Detach(duel.Controls.Shuffle());
            break;
        default:
            UseAny(duel);
    }
}

/// Any loot of the roads, and any enemy's tricks
void WildBot::Surprise() {
    if (!Duel().CheckValid()) return;
    const auto anyOf = [this](const auto& list) { return list[static_cast<std::size_t>(Any(list.size()))]; };
    const ObserverRef enemy(Heroes().CharacterEnemyEntityLogic());
    if (enemy && Any(3) == 0) {
        auto& skills = CustomGameEntry::Get<SkillManager>();
        std::vector<int> tricks = anyOf(Tables().TbEnemy->DataList())->GetSkillIds();
        // Tricks that the enemy has already are taken out, so that none is given to him twice.
        std::erase_if(tricks, [&](int id) { return skills.SkillObserverHasSkill(enemy, id) != nullptr; });
        skills.InitSkill(SkillConfigType::GameSkill, tricks, enemy, false);
    }
    const auto* stop = anyOf(Tables().TBMainline->DataList());
    // Built for a stop picked by chance, just to get at its offers; the run itself doesn't go
    // there.
    const BattleResultFormData won(stop->Id, false);
    if (won.Offers.empty()) return;
    game::Run().AddItemByItemConfigs({anyOf(won.Offers.front())}, config::TargetRangeType::Draw);
    game::Hero().Diamond = 3;
}

void WildBot::Answer(const CardChoice& question) {
    // A copy, so the list stays whole whatever the press does to the question.
    const Pokers cards = question.Cards;
    // With cards to choose from, 3 of 4 answers press one, 1 of 16 is a right click and 3 of 16
    // confirm. Without cards it is 1 of 4 and 3 of 4.
    if (!cards.empty() && Any(4) > 0) {
        Table().Chooser.Press(*cards[static_cast<std::size_t>(Any(cards.size()))]);
    } else if (Any(4) == 0) {
        Table().RightClicked();
    } else {
        Table().Chooser.Confirm();
    }
}

void WildBot::UseAny(GameLogic& duel) {
    const DataContainer& run = game::Run();
    if (Any(2) == 0) return Detach(duel.Controls.Drink(Any(run.PotionData->PotionConfigs().size())));
    std::vector<int> ids = run.RoleSkillData->SkillIds();
    std::ranges::copy(run.BossSkillData->SkillIds(), std::back_inserter(ids));
    if (ids.empty()) return;
    const int id = ids[static_cast<std::size_t>(Any(ids.size()))];
    const ObserverRef hero(Heroes().CharacterEntityLogic());
    // An ability in the run's lists may not be there on the hero; then nothing happens.
    const auto skill = CustomGameEntry::Get<SkillManager>().SkillObserverHasSkill(hero, id);
    if (skill && duel.Controls.CanUse(*skill)) Detach(duel.Controls.UseSkill(id));
}

}  // namespace tests
