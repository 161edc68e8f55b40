#include "ui/battle/cards/CardPictures.h"

#include <algorithm>

#include "boot/events/MessengerComponent.h"
#include "engine/core/Application.h"
#include "engine/ui/Layouts.h"
#include "engine/window/Input.h"
#include "game/base/Trigger.h"
#include "game/duel/skills/SkillBase.h"
#include "game/table/CardTable.h"
#include "game/util/UtilsExtension.h"
#include "game/util/tips/InteractableTipHandle.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "ui/battle/duel/UIBattleForm.h"

namespace battle {

using engine::Object;
using engine::Vector2;
using engine::Vector3;
using game::CampType;
using game::CardTable;
using game::ECardRow;
using game::EDeckName;

namespace {

constexpr float InPile = 0.3f;  // how large a card is there

float Seconds(int milliseconds) {
    return static_cast<float>(milliseconds) / 1000;
}

/// Where the middle of an element is seen among the cards of a row.
Vector2 PlaceIn(const Card& view, const Object& element) {
    const auto* area = element.Get<engine::RectTransform>();
    const Vector2 middle = area ? area->Local().Centre() : Vector2{};
    const Vector3 world = element.World().Point({middle.x, middle.y, 0});
    const Vector3 place = view.Owner().Parent()->World().Inverse().Point(world);
    return {place.x, place.y};
}

}  // namespace

CardPictures::CardPictures(UIBattleForm& form) : m_Form(&form) {
    m_EachFrame = engine::Application::The().During(engine::Phase::Components, [] {
        if (!engine::Get<engine::Input>().WentDown(engine::PointerButton::Right)) return;
        runtime::CustomGameEntry::Get<CardTable>().RightClicked();
    });
}

CardPictures::~CardPictures() {
    for (const View& view : m_All) {
        if (!view) continue;
        if (view->cardVisual) view->cardVisual->Owner().Destroy();
        view->Owner().Destroy();
    }
}

// The views ---------------------------------------------------------------------------------------------------------

Card* CardPictures::ViewOf(const game::Card& card) const {
    const auto found = m_Shown.find(&card);
    return found == m_Shown.end() ? nullptr : found->second.Get();
}

Card& CardPictures::NewView() {
    while (!m_Idle.empty()) {
        const View view = m_Idle.back();
        m_Idle.pop_back();
        if (view) return *view;
    }
    auto& layouts = engine::Get<engine::Layouts>();
    Card& view = *layouts.Make("Card", &m_Form->Owner()).Get<Card>();
    view.cardVisual = layouts.Make("CardVisual", &m_Form->Owner()).Get<CardVisual>();
    m_All.push_back(&view);
    return view;
}

HorizontalCardHolder& CardPictures::HolderOf(const game::Card& card) const {
    switch (card.Row()) {
        case ECardRow::PlayerHand:
            return *m_Form->playerCardDeck;
        case ECardRow::EnemyHand:
            return *m_Form->enemyCardDeck;
        case ECardRow::Palming:
            return *m_Form->palmingCardDeck;
        case ECardRow::Picker:
            return m_Form->gridShowCardDeck->RowOf(card.Poker->CampType);
        default:
            return *m_Form->showCardDeck;
    }
}

Object& CardPictures::PileOf(EDeckName pile) const {
    const UIPlayerArea& mine = *m_Form->m_PlayerArea;
    const UIEnemyArea& his = *m_Form->m_EnemyArea;
    switch (pile) {
        case EDeckName::OwnDraw:
            return *mine.DrawPile;
        case EDeckName::OwnHand:
            return m_Form->playerCardDeck->Owner();
        case EDeckName::OwnDrop:
            return mine.dropPileBtn->Owner();
        case EDeckName::OwnPalming:
            return mine.PalmingPileBtn->Owner();
        case EDeckName::OwnRemove:
            return *mine.RemovePile;
        case EDeckName::EnemyDraw:
            return *his.DrawPile;
        case EDeckName::EnemyHand:
        case EDeckName::EnemyPalming:
            return m_Form->enemyCardDeck->Owner();
        case EDeckName::EnemyDrop:
            return his.dropPileBtn->Owner();
        case EDeckName::EnemyRemove:
            return *his.EnemyRemovePoint;
        case EDeckName::None:
            break;
    }
    return m_Form->showCardDeck->Owner();
}

Card::Place CardPictures::PlaceOf(EDeckName pile, const Card& view) const {
    return {PlaceIn(view, PileOf(pile)), 0, InPile, 0.8f};
}

/// Other cards lie on the table now.
void CardPictures::Announce() const {
    runtime::GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_SPAWN_CARD_SUC);
}

// Cards come --------------------------------------------------------------------------------------------------------

void CardPictures::Appear(const game::Card& card) {
    Card& view = NewView();
    m_Shown[&card] = &view;
    view.Show(card, HolderOf(card));
    Announce();
}

void CardPictures::FlyIn(const game::Card& card, EDeckName from, int milliseconds, bool turnsOver) {
    Card* view = ViewOf(card);
    if (!view) return;
    Card::Place start = PlaceOf(from, *view);
    const Card* original = card.IsCopy && card.Poker->Card ? ViewOf(*card.Poker->Card) : nullptr;
    if (original) start = {PlaceIn(*view, original->Owner()), 0, original->Owner().Scale().x, 1};
    if (FliesFromOpening(card, Seconds(milliseconds))) start = {PlaceIn(*view, HolderOf(card).Owner()), 0, 1, 0};
    view->cardVisual->m_CardItemBase->TurnUp(!turnsOver && !card.Poker->IsBack);
    view->FlyFrom(start, Seconds(milliseconds));
}

void CardPictures::Flip(const game::Card& card) {
    if (Card* view = ViewOf(card)) view->cardVisual->CardFlip();
}

void CardPictures::Land(const game::Card& card) {
    if (Card* view = ViewOf(card)) view->Land();
}

void CardPictures::ChangeRow(const game::Card& card, int milliseconds) {
    Card* view = ViewOf(card);
    if (!view) return;
    view->Join(HolderOf(card));
    view->FlyOn(Seconds(milliseconds));
    Announce();
}

void CardPictures::Raise(const game::Card& card, bool isRaised) {
    Card* view = ViewOf(card);
    if (!view) return;
    // What he has chosen stays marked while the picker closes.
    const bool isChosen =
        card.Row() == ECardRow::Picker && !isRaised && !runtime::CustomGameEntry::Get<CardTable>().Chooser.Question();
    if (!isChosen) view->SetSelected(isRaised);
    if (card.Row() != ECardRow::Palming) return;
    // With a card taken out of the sleeve, Palm stands in Draw's place.
    const auto& sleeve = m_Form->palmingCardDeck->Cards();
    m_Form->m_PlayerArea->SetHitAndPalmingBtnState(
        std::ranges::none_of(sleeve, [](const View& one) { return one->IsSelected(); }));
}

void CardPictures::Win(const game::Card& card) {
    if (Card* view = ViewOf(card)) view->cardVisual->Win();
}

// Cards leave -------------------------------------------------------------------------------------------------------

/// The rules have let go of it. The view flies on by itself, and then waits for another card.
void CardPictures::Away(const game::Card& card, float seconds, bool withTrail,
                        const std::function<Card::Place(const Card&)>& whereTo) {
    const View view = ViewOf(card);
    m_Shown.erase(&card);
    if (!view) return;
    view->LetGo();
    view->FlyAway(whereTo(*view), seconds, withTrail, [this, view] { Recycle(view); });
}

void CardPictures::Recycle(const View& view) {
    view->Owner().SetActive(false);
    view->cardVisual->Owner().SetActive(false);
    m_Idle.push_back(view);
}

void CardPictures::FlyOut(const game::Card& card, EDeckName pile, int milliseconds, bool withTrail) {
    Away(card, Seconds(milliseconds), withTrail, [&](const Card& view) { return PlaceOf(pile, view); });
}

void CardPictures::Fade(const game::Card& card) {
    constexpr float Time = 0.5f;
    Away(card, Time, false, [](const Card& view) {
        Card::Place place = view.PlaceNow();
        place.opacity = 0;
        return place;
    });
}

void CardPictures::Leave(const game::Card& card) {
    const View view = ViewOf(card);
    m_Shown.erase(&card);
    if (!view) return;
    view->LetGo();
    Recycle(view);
}

// What they show ----------------------------------------------------------------------------------------------------

void CardPictures::Point(const game::Card& card, int number, bool isAnimated) {
    Card* view = ViewOf(card);
    if (!view) return;
    if (isAnimated) view->cardVisual->ComeToFront();
    Detach(view->cardVisual->m_CardItemBase->ChangeCardPoint(number, isAnimated));
}

void CardPictures::Glow(const game::Card& card) {
    Card* view = ViewOf(card);
    if (!view) return;
    view->cardVisual->ComeToFront();
    Detach(view->cardVisual->m_CardItemBase->Glow());
}

void CardPictures::OpenPicker(const game::Pokers& cards, const game::SkillBase* skill) {
    const auto countOf = [&](CampType side) {
        return static_cast<std::size_t>(
            std::ranges::count(cards, side, [](const auto& card) { return card->CampType; }));
    };
    std::string text;
    if (skill) {
        text = game::InteractableTipHandle::SkillDesc(skill->DescriptionId(), skill->GetTrigger()->Id(),
                                                      skill->BuffIds(), skill->EffectIds())
                   .PrimaryDes;
    }
    m_Form->gridShowCardDeck->Open(countOf(CampType::Player), countOf(CampType::Enemy), text);
}

void CardPictures::ClosePicker() {
    m_Form->gridShowCardDeck->Close();
}

void CardPictures::ShowConfirm(bool isShown) {
    m_Form->gridShowCardDeck->ShowConfirm(isShown);
}

Vector3 CardPictures::SoldierPlace(const game::Card& card) const {
    const Card* view = ViewOf(card);
    return view ? game::UtilsExtension::UIConvertMainCameraWorldPos(view->Owner()) : Vector3{};
}

Object* CardPictures::Find(const game::Card& card) const {
    const Card* view = ViewOf(card);
    return view ? &view->cardVisual->Owner() : nullptr;
}

}  // namespace battle
