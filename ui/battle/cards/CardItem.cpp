#include "ui/battle/cards/CardItem.h"

#include "engine/files/Files.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "game/util/UtilExtensionsSetSprite.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/entry/GameEntry.h"

namespace battle {

static const engine::Part<CardItem> Known("CardItem", [](auto& part) {
    part("frontImage", &CardItem::frontImage)("icon", &CardItem::icon)("raceIconImg", &CardItem::raceIconImg);
    part("pokerLevel", &CardItem::pokerLevel)("numberText", &CardItem::numberText);
    part("attackText", &CardItem::attackText)("hpText", &CardItem::hpText)("creatureText", &CardItem::creatureText);
});

void CardItem::Init(std::shared_ptr<game::Poker> poker) {
    m_Poker = std::move(poker);
    if (!m_Poker) return;
    using game::UtilExtensionsSetSprite;
    const std::string picture = runtime::BusinessConstants::GetComposePicPath(m_Poker->MonsterIconName());
    if (engine::Files::Exists(picture)) {
        const auto texture = engine::Texture::Decode(engine::Files::Read(picture));
        icon->Show(std::make_shared<engine::Sprite>(picture, texture));
    } else {
        UtilExtensionsSetSprite::SetSpriteByPrefix(*icon, m_Poker->MonsterIconName());
    }
    if (const auto* race = m_Poker->RaceDataConfig()) {
        UtilExtensionsSetSprite::SetSpriteByPrefix(*frontImage, race->BackImg);
        UtilExtensionsSetSprite::SetSpriteByPrefix(*raceIconImg, race->RaceLogo);
    }
    pokerLevel->Show("pins." + std::to_string(m_Poker->CardDataConfig()->CardRank));
    numberText->SetText("<nobr>" + std::to_string(m_Poker->ExportCardPoint()) + "</nobr>");
    attackText->SetText("<nobr>" + std::to_string(m_Poker->ExportAttack()) + "</nobr>");
    hpText->SetText("<nobr>" + std::to_string(m_Poker->ExportHp()) + "</nobr>");
    creatureText->SetText(m_Poker->MonsterName());
}

engine::Task<> CardItem::ShinyMarine() {
    co_return;
}

}  // namespace battle
