#include "game/table/CardChooser.h"

#include <algorithm>

#include "game/Game.h"
#include "game/duel/GameLogic.h"
#include "game/duel/events/GameTaskManager.h"
#include "game/duel/skills/SkillBase.h"
#include "game/table/CardTable.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using engine::Task;
using runtime::CustomGameEntry;

namespace {

constexpr int LookingTime = 2000;

auto PlaceOf(const Poker& card, const Pokers& cards) {
    return std::ranges::find(cards, &card, &std::shared_ptr<Poker>::get);
}

}  // namespace

bool CardChoice::IsAllowed(const Poker& card) const {
    return PlaceOf(card, Cards) != Cards.end() && (Place != EChoicePlace::Peek || card.IsBack);
}

bool CardChoice::IsComplete() const {
    const auto allowed = std::ranges::count_if(Cards, [this](const auto& card) { return IsAllowed(*card); });
    return static_cast<int>(m_Chosen.size()) >= std::min(Amount, static_cast<int>(allowed));
}

void CardChoice::Press(const Poker& card) {
    const auto chosen = PlaceOf(card, m_Chosen);
    if (!IsAllowed(card) || (Place == EChoicePlace::Peek && (chosen != m_Chosen.end() || IsComplete()))) return;
    if (chosen != m_Chosen.end()) {
        m_Chosen.erase(chosen);
        return;
    }
    m_Chosen.push_back(*PlaceOf(card, Cards));
    if (static_cast<int>(m_Chosen.size()) > Amount) m_Chosen.erase(m_Chosen.begin());
}

/// A question on its way. As long as it lives, no other one is asked.
struct CardChooser::Open {
    explicit Open(CardChoice question) : Question(std::move(question)) {}

    bool IsInPicker() const { return Question.Place == EChoicePlace::Picker || Question.Place == EChoicePlace::Peek; }
    bool IsOver() const { return IsWithdrawn || IsTakenBack || IsConfirmed || (IsInPicker() && Question.IsComplete()); }

    CardChoice Question;
    bool IsAsked = false, IsConfirmed = false, IsWithdrawn = false, IsTakenBack = false;
    std::vector<Task<>> Flips;
    /// The player may take as long as he likes.
    std::shared_ptr<void> Pause = CustomGameEntry::Get<GameTaskManager>().Pause();
};

Task<Pokers> CardChooser::Choose(CardChoice question) {
    const Pokers none;
    if (question.Cards.empty()) co_return none;
    while (!m_Open.expired()) co_await engine::Until([this] { return m_Open.expired(); });
    const auto open = std::make_shared<Open>(std::move(question));
    m_Open = open;
    if (open->IsInPicker()) co_await m_Table.Picker.SpawnDeckCard(open->Question.Cards, open->Question.Skill);
    if (!open->IsWithdrawn) co_await Ask(open);
    if (open->IsWithdrawn) co_return none;
    if (open->Question.Place == EChoicePlace::Peek) {
        co_await engine::AllEnd(open->Flips);
        co_await m_Table.Rest(LookingTime);
    }
    if (open->IsInPicker()) co_await m_Table.Picker.Close();
    co_return open->Question.Chosen();
}

Task<> CardChooser::Ask(std::shared_ptr<Open> open) {
    const bool isInHand = open->Question.Place == EChoicePlace::Hand;
    if (isInHand) m_Table.Pictures().ShowConfirm(true);
    open->IsAsked = true;
    Changed();
    for (const auto& asked : Asked.Snapshot()) asked(open->Question);
    std::function<bool()> isOver = [question = open.get()] { return question->IsOver(); };
    co_await engine::Until(std::move(isOver));
    open->IsAsked = false;
    Changed();
    if (isInHand) m_Table.Pictures().ShowConfirm(false);
}

const CardChoice* CardChooser::Question() const {
    const auto open = m_Open.lock();
    return open && open->IsAsked ? &open->Question : nullptr;
}

void CardChooser::Press(const Poker& card) {
    if (!Question()) return;
    const auto open = m_Open.lock();
    const std::size_t before = open->Question.Chosen().size();
    open->Question.Press(card);
    if (open->Question.Place == EChoicePlace::Peek && open->Question.Chosen().size() > before) {
        open->Flips.push_back(m_Table.Picker.TurnUp(m_Table.Picker.Find(card)));
    }
    Changed();
}

void CardChooser::PutAllBack() {
    if (!Question()) return;
    const auto open = m_Open.lock();
    if (open->Question.Place == EChoicePlace::Peek) return;
    open->Question.PutAllBack();
    Changed();
}

bool CardChooser::CanTakeBack() const {
    const CardChoice* question = Question();
    return question && question->Place != EChoicePlace::Peek && question->Skill && question->Skill->CanBeTakenBack();
}

void CardChooser::TakeBack() {
    if (!CanTakeBack()) return;
    PutAllBack();
    const auto open = m_Open.lock();
    open->IsTakenBack = true;
    open->Question.Skill->TakeBack();
}

void CardChooser::Changed() {
    const CardChoice* question = Question();
    GameInningData& duel = Duel().GameInningData;
    duel.IsPeeking = question;
    duel.IsSelectedInPeek = question && question->IsComplete();
    const Pokers none;
    const Pokers& chosen = question ? question->Chosen() : none;
    m_Table.Picker.Select(chosen);
    m_Table.PlayerHand.Select(question && question->Place == EChoicePlace::Hand ? chosen : none);
}

bool CardChooser::Confirm() {
    const CardChoice* question = Question();
    if (!question || (question->Place != EChoicePlace::BattleDeck && !question->IsComplete())) return false;
    return m_Open.lock()->IsConfirmed = true;
}

void CardChooser::Clear() {
    const auto open = m_Open.lock();
    if (!open) return;
    open->IsWithdrawn = true;
    if (open->IsInPicker()) m_Table.Pictures().ClosePicker();
    m_Open.reset();
}

}  // namespace game
