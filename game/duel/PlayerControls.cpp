#include "game/duel/PlayerControls.h"

#include <algorithm>

#include "config/ConfigComponent.h"
#include "config/tables/RuleTables.h"
#include "game/data/DataContainer.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/duel/skills/SkillManager.h"
#include "game/table/CardTable.h"
#include "runtime/constants/EventNames.h"
#include "runtime/entry/CustomGameEntry.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/sound/SoundManager.h"

namespace game {

using config::EffectType;
using engine::Task;
using runtime::CustomGameEntry;
using runtime::GameEntry;

namespace {

constexpr int Gulp = 20007;  // sound

GameLogic& Duel() {
    return CustomGameEntry::Get<GameLogic>();
}

/// When a boss's skill may be used: of these kinds of effects, the last one that it has decides.
EffectType KindOf(const SkillBase& skill) {
    EffectType decides{};
    for (const EffectType kind :
         {EffectType::Bet, EffectType::SuperBet, EffectType::PalmN, EffectType::AddPoint, EffectType::Compare}) {
        const bool hasIt = std::ranges::any_of(skill.EffectIds(), [kind](int id) {
            const auto* effect = GameEntry::Config().Tables->TbEffects->GetOrDefault(id);
            return effect && effect->EffectType == kind;
        });
        if (hasIt) decides = kind;
    }
    return decides;
}

}  // namespace

/// However the ability ends, also with the duel.
struct PlayerControls::Acting {
    explicit Acting(PlayerControls& controls) : controls(controls) { Set(true); }
    ~Acting() { Set(false); }
    void Set(bool isActing) const {
        controls.m_IsActing = isActing;
        controls.Changed();
    }
    PlayerControls& controls;
};

/// Travels with the skills of a potion, which tell by it that they begin.
struct PlayerControls::Potion : engine::Shared {
    explicit Potion(int slot) : slot(slot) {}
    const int slot;
    bool isEmpty = false;
};

bool PlayerControls::CanPalm() const {
    const GameLogic& duel = Duel();
    if (!CanDraw() || !duel.IsPlayerDrawing() || duel.player->CurrentPalmingTimes() < 1) return false;
    return CustomGameEntry::Get<PokerManager>().GetPokerPileInfo(CampType::Player)->PalmingPile->GetCount() > 0;
}

bool PlayerControls::CanUse(const SkillBase& skill) const {
    if (!IsInteractive()) return false;
    if (skill.SkillType() == config::SkillType::RoleActiveSkill) return true;
    if (skill.SkillType() != config::SkillType::BossActiveSkill || !skill.SkillCoolDownIsOver()) return false;
    const GameInningData& duel = Duel().GameInningData;
    switch (KindOf(skill)) {
        case EffectType::AddPoint:
        case EffectType::Compare:
            return true;
        case EffectType::Bet:
        case EffectType::SuperBet:
            return duel.CurRound() > 0 && !duel.IsFirstDraw;
        default:
            return false;
    }
}

bool PlayerControls::CanDrink() const {
    const GameLogic& duel = Duel();
    const GameLogicState word = duel.GameInningData.CurPlayerState();
    return duel.CheckValid() && !m_IsActing && duel.CurrentGameProcessType == CurrentGameProcessType::PlayCard &&
           word != GameLogicState::Battling && word != GameLogicState::TurnEnd;
}

Task<> PlayerControls::UseSkill(int skillId) {
    if (!IsInteractive()) co_return;
    const Task<> act = Duel().WithinDuel([&] { return Act({skillId}, nullptr); });
    co_await act;
}

Task<> PlayerControls::UsePotion(int slot) {
    const auto potions = CustomGameEntry::Get<DataContainer>().PotionData->PotionConfigs();
    const auto* potion = slot >= 0 && slot < std::ssize(potions) ? potions[static_cast<std::size_t>(slot)] : nullptr;
    if (!potion || !CanDrink()) co_return;
    GameEntry::Event().Subscribe<SkillStartExcuteEventArgs>(engine::On<&PlayerControls::OnSkillStarts>(this));
    const Task<> act = Duel().WithinDuel([&] { return Act(potion->GetSkillIds(), std::make_shared<Potion>(slot)); });
    co_await act;
}

Task<> PlayerControls::Act(std::vector<int> skillIds, std::shared_ptr<Potion> potion) {
    const Acting acting(*this);
    auto& skills = CustomGameEntry::Get<SkillManager>();
    for (const int id : skillIds) {
        if (potion) {
            co_await skills.PotionActiveSkill(id, potion);
        } else {
            co_await skills.PlayerActiveSkill(id);
        }
    }
}

void PlayerControls::OnSkillStarts(const engine::Value&, const std::shared_ptr<SkillStartExcuteEventArgs>& event) {
    auto* potion = event->UserData.Find<Potion>();
    if (!potion || std::exchange(potion->isEmpty, true)) return;
    runtime::SoundManager::PlaySound(Gulp);
    CustomGameEntry::Get<DataContainer>().PotionData->RemovePotion(potion->slot);
}

void PlayerControls::Set(bool isOpen) {
    if (!Duel().CheckValid()) return;
    m_IsOpen = isOpen;
    m_IsBust = false;
    Changed();
}

void PlayerControls::Changed() {
    GameLogic& duel = Duel();
    if (!duel.CheckValid()) return;
    duel.GameInningData.IsPlayerDrawPhase = IsInteractive();
    CustomGameEntry::Get<CardTable>().PlayerHand.BanDrag(!IsInteractive());
    GameEntry::Messenger().SendEvent(runtime::AZorvEventName::EVENT_ON_PLAYER_ARAE_INTERACTIVE_CHANGE);
}

}  // namespace game
