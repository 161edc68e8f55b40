#include "ui/battle/duel/UIEnemyArea.h"

#include "config/Tables.h"
#include "config/tables/SkillTables.h"
#include "engine/ui/Parts.h"
#include "game/Game.h"
#include "game/buff/BuffBase.h"
#include "game/data/DataContainer.h"
#include "game/duel/cards/PokerManager.h"
#include "game/util/HoverTips.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/EventNames.h"
#include "ui/battle/popups/UIPokerPileForm.h"

namespace battle {

using boot::Listening;
using engine::On;
using game::CampType;
using game::Cards;
using runtime::AZorvEventName;

static const engine::Part<UIEnemyArea> Known("UIEnemyArea", [](auto& part) {
    using Area = UIEnemyArea;
    part("drawText", &Area::drawText)("discardText", &Area::discardText)("darwPileBtnImage", &Area::darwPileBtnImage);
    part("DrawPile", &Area::DrawPile)("EnemyRemovePoint", &Area::EnemyRemovePoint)("dropPileBtn", &Area::dropPileBtn)(
        "skillItems", &Area::skillItems);
    part("enemyRemainsConponent", &Area::enemyRemainsConponent)("SkillAndRemainsAnim", &Area::SkillAndRemainsAnim);
});

void UIEnemyArea::Created() {
    dropPileBtn->Clicked.Add(
        On(this, [] { UIPokerPileForm::Open(*Cards().GetPokerPileInfo(CampType::Enemy)->DiscardPile); }));
}

void UIEnemyArea::Listen(Listening to) {
    to(AZorvEventName::EVENT_CARD_ZERO, On<&UIEnemyArea::RefreshUI>(this));
    to(AZorvEventName::EVENT_CARD_EFFECTS_REFRESH_UI, On<&UIEnemyArea::RefreshUI>(this));
    to.Event<game::BuffExcuteDoneEventArgs>(On<&UIEnemyArea::RefreshUI>(this));
}

void UIEnemyArea::Init() {
    Cards().InitEnemyPokerPile();
    RefreshUI();
    InitSkills();
    constexpr int His = 2;
    game::Util::CreateHoverByHoverType(His, game::Util::HoverType::DarwPile, DrawPile.Get());
    game::Util::CreateHoverByHoverType(His, game::Util::HoverType::DiscardPile, &dropPileBtn->Owner());
    Detach(enemyRemainsConponent->InitRemains(true));
}

void UIEnemyArea::RefreshUI() {
    const game::PokerPileInfo* piles = Cards().GetPokerPileInfo(CampType::Enemy);
    if (!piles) return;
    drawText->SetText(std::to_string(piles->DrawPile->GetCount()));
    discardText->SetText(std::to_string(piles->DiscardPile->GetCount()));
    const std::string back = Cards().GetPokerBackByCamp(CampType::Enemy);
    for (const auto& card : darwPileBtnImage) {
        game::UtilExtensionsSetSprite::SetSpriteByPrefix(*card, back);
        card->Owner().SetActive(piles->DrawPile->GetCount() > 0);
    }
}

void UIEnemyArea::InitSkills() {
    const std::vector<int> ids = game::Way().EnemySkillIds();
    for (std::size_t i = 0; i < skillItems.size(); ++i) {
        const auto* row = i < ids.size() ? game::Tables().TbSkill->GetOrDefault(ids[i]) : nullptr;
        skillItems[i]->Owner().SetActive(row);
        if (row) skillItems[i]->SetSkillItem(CampType::Enemy, *row);
    }
}

}  // namespace battle
