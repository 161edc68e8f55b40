#include "ui/battle/duel/UIBattleForm.h"

#include "engine/entity/EntityComponent.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"
#include "game/battle/heroes/PlayerEntityManager.h"
#include "game/battle/stage/CustomUIManager.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/flow/SceneManager.h"
#include "game/table/CardTable.h"
#include "game/table/MainLinePhaseManager.h"
#include "runtime/constants/BusinessConstants.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/entry/TestToolsComponent.h"
#include "runtime/forms/UIExtension.h"
#include "ui/battle/cards/CardPictures.h"
#include "ui/battle/popups/UILevelAnimForm.h"

namespace battle {

using boot::Listening;
using engine::On;
using engine::Ref;
using engine::Task;
using engine::Vector2;
using game::Heroes;
using runtime::AZorvEventName;
using runtime::CustomGameEntry;
using runtime::EUIFormId;
using runtime::GameEntry;
using runtime::UIExtension;

static const runtime::FormPart<UIBattleForm> Known([](auto& part) {
    using Form = UIBattleForm;
    part("m_Group_PlayingShow", &Form::m_Group_PlayingShow)("m_PlayerArea", &Form::m_PlayerArea);
    part("m_EnemyArea", &Form::m_EnemyArea)("m_TitleBar", &Form::m_TitleBar)("m_PokerPoint", &Form::m_PokerPoint);
    part("m_PvpMathTips", &Form::m_PvpMathTips);
    part("playerCardDeck", &Form::playerCardDeck)("enemyCardDeck", &Form::enemyCardDeck);
    part("palmingCardDeck", &Form::palmingCardDeck)("showCardDeck", &Form::showCardDeck);
    part("gridShowCardDeck", &Form::gridShowCardDeck);
});

namespace {

Vector2 Flat(const engine::Component& part) {
    const auto place = part.Owner().WorldPosition();
    return {place.x, place.y};
}

}  // namespace

void UIBattleForm::OnInit(const engine::Value& userData) {
    UIFixBaseForm::OnInit(userData);
    AddKeys();
}

void UIBattleForm::OnOpen(const engine::Value& userData) {
    UIFixBaseForm::OnOpen(userData);
    if (m_UIFormData && m_UIFormData->IsPreloadOpen) return;
    Listen({true});
    // The player may leave before it has begun.
    game::Duel().WithinDuel([this] { Detach(InitLogic()); });
}

void UIBattleForm::OnClose(bool isShutdown, const engine::Value& userData) {
    UIFixBaseForm::OnClose(isShutdown, userData);
    Listen({false});
}

/// Questions for which there are forms; the table shows all others itself.
void UIBattleForm::OnAsked(const game::CardChoice& question) {
    if (question.Place == game::EChoicePlace::BattleDeck) UIExtension::OpenUI(EUIFormId::UIBattlePokerSelectForm);
    if (question.Place == game::EChoicePlace::LeftOver) UIExtension::OpenUI(EUIFormId::UIBattleAddPokerToDrawForm);
}

void UIBattleForm::Listen(Listening to) {
    auto& table = CustomGameEntry::Get<game::CardTable>();
    if (to.begins) {
        table.Chooser.Asked.Add(On<&UIBattleForm::OnAsked>(this));
        table.ShowArea.Looks.Add(On<&UIBattleForm::GoToOpenCards>(this));
        table.SetPictures(std::make_shared<CardPictures>(*this));
    } else {
        table.Chooser.Asked.Remove(On<&UIBattleForm::OnAsked>(this));
        table.ShowArea.Looks.Remove(On<&UIBattleForm::GoToOpenCards>(this));
        table.SetPictures(nullptr);
    }
}

// The duel begins ---------------------------------------------------------------------------------------------------

Task<> UIBattleForm::InitLogic() {
    const game::DataContainer& run = game::Run();
    ShowTable(false);
    if (!run.BattleRoleData->HasRole) co_return;
    if (run.MainLineData->IsFirstMainLineInPool()) {
        const Ref<UILevelAnimForm> name =
            co_await UIExtension::OpenUIAsync<UILevelAnimForm>(EUIFormId::UILevelAnimForm);
        if (name) co_await name->WaitClose(false);
    }
    ShowTable(true);
    co_await GameStart();
}

void UIBattleForm::ShowTable(bool isShown) {
    m_Group_PlayingShow->opacity = isShown ? 1 : 0;
    m_Group_PlayingShow->interactable = m_Group_PlayingShow->catchesPointer = isShown;
    if (!isShown) m_PlayerArea->SetHidePoint();
}

Task<> UIBattleForm::GameStart() {
    m_PlayerArea->Init();
    m_EnemyArea->Init();
    m_TitleBar->Init(true, true);
    m_PvpMathTips->Init();
    m_PokerPoint->SetActive(false);
    m_PlayerArea->SetHidePoint();
    m_EnemyArea->HideSkillAndRemainsAnim();
    co_await Heroes().GenerateCharacters();
    Detach(m_PlayerArea->ShowDeckAnim());
    m_EnemyArea->ShowSkillAndRemainsAnim();
    m_PokerPoint->SetActive(true);
    co_await Heal();
    co_await UseTestTools();
    GameEntry::Messenger().SendEventNotReturn(AZorvEventName::EVENT_ON_CHARACTER_AND_POKER_LOADED);
    if (game::Cards().PlayerBattleDeckPokerDatas().empty()) {
        const Task<bool> choice = CustomGameEntry::Get<game::MainLinePhaseManager>().OpeningPhase();
        co_await choice;
    }
    game::Duel().StartFsm();
}

Task<> UIBattleForm::Heal() {
    if (game::Character* hero = Heroes().CharacterEntityLogic()) co_await hero->Heal();
    co_await engine::Delay(1000);
}

/// A developer may change both decks first. Without the form for that, the duel goes on.
Task<> UIBattleForm::UseTestTools() {
    if (!engine::Get<runtime::TestToolsComponent>().EnterBattleOpenTestTools) co_return;
    const Ref<boot::UIBaseForm> tools = co_await UIExtension::OpenUIAsync<boot::UIBaseForm>(EUIFormId::UITestToolsForm);
    if (tools) co_await engine::Until([] { return !UIExtension::HasUIForm(EUIFormId::UITestToolsForm); });
}

// A boss is beaten --------------------------------------------------------------------------------------------------

Task<> UIBattleForm::FadeTable(bool isShown) {
    constexpr float Seconds = 0.5f;
    auto& scenes = game::Scenes();
    const auto* form = UIExtension::GetUI<UIBattleForm>(EUIFormId::UIBattleForm);
    if (form && !isShown) form->m_PlayerArea->RaiseTable();  // the other place has one, too
    std::vector<Task<>> both;
    both.push_back(CustomGameEntry::Get<game::CustomUIManager>().DoFormFade(EUIFormId::UIBattleForm, isShown, Seconds));
    both.push_back(isShown ? scenes.FadeToBattle() : scenes.FadeToSacrifice());
    co_await engine::AllEnd(std::move(both));
}

Task<> UIBattleForm::PlayBossWinAnim() {
    m_PokerPoint->SetActive(false);
    co_await Heroes().DoMoveToBossEndPoint();
    co_await FadeTable(false);
    co_await engine::Delay(200);
    game::Util::Items items = co_await game::Scenes().DropBeforeBossAward();
    const Ref<game::BossAward> award = co_await game::BossAward::Open(std::move(items));
    if (award) co_await award->WaitClose();
    game::Scenes().SetPlayerSelectAwardComplete(true);
    co_await engine::Delay(500);
    co_await FadeTable(true);
    co_await m_PlayerArea->ShowDeckAnim();
    if (award) {
        award->Close();
        BossSkillItem* place = m_PlayerArea->GetBossSkillItem();
        const bool wasFree = !place->Owner().IsActive();
        co_await award->FlyItem();
        co_await engine::Delay(500);
        if (!wasFree || !place->Owner().IsActive()) co_return;  // it was no skill: nothing more is seen here
        place->ShowFlip(true);
    }
    co_await engine::Delay(2000);
}

// Keys --------------------------------------------------------------------------------------------------------------

/// Whoever stands on the stage.
void UIBattleForm::AddKeys() {
    namespace groups = runtime::BusinessConstants::EntityGroupName;
    auto& row = *Owner().Get<toolkit::HandleKeysConfigList>()->AddHandleKeysRow(toolkit::HandleKeysRow::Keys(), 1, 0);
    for (const char* group : {groups::Player, groups::Soldiers, groups::Enemy}) {
        GameEntry::Entity().AddEntityGroup(group);
        row.Areas.emplace_back(&GameEntry::Entity().GetEntityGroup(group)->Root());
    }
}

/// He reads those that lie in the middle, and a press puts them away.
void UIBattleForm::GoToOpenCards() {
    toolkit::HandleKey* first = showCardDeck->Owner().GetInChildren<toolkit::HandleKey>();
    if (first) Owner().Get<toolkit::HandleKeysConfigList>()->GoTo(*first);
}

// Where gains fly ---------------------------------------------------------------------------------------------------

Vector2 UIBattleForm::GetBossSkillSlotPos() const {
    const BossSkillItem& place = *m_PlayerArea->GetBossSkillItem();
    if (place.Owner().IsActive()) return Flat(place);
    // Nothing has taken it yet: it comes after all that hang there.
    Vector2 next = Flat(*m_PlayerArea->skillItem1);
    for (const auto& other : place.Owner().Parent()->Children()) {
        if (!other->IsActive()) continue;
        const auto corners = engine::RectTransform::On(*other).WorldCorners();
        next.x = corners[2].x + (corners[2].x - corners[1].x) * 0.6f;
    }
    return next;
}

Vector2 UIBattleForm::GetPotionPos() const {
    return Flat(*m_PlayerArea->PotionItemList);
}

}  // namespace battle
