#include "game/table/CardEffectsManager.h"

#include <algorithm>

#include <fmt/format.h>

#include "boot/log/Logger.h"
#include "config/Tables.h"
#include "config/tables/RuleTables.h"
#include "game/Game.h"
#include "game/buff/BuffManager.h"
#include "game/duel/GameLogic.h"
#include "game/duel/cards/PokerManager.h"
#include "game/table/effects/CardEffect.h"
#include "runtime/entry/CustomGameEntry.h"

namespace game {

using boot::Logger;
using config::EffectType;
using engine::Task;
using runtime::CustomGameEntry;

namespace {

/// Belongs to a boss's skill, whose button knows what it means: no card moves.
Task<Pokers> BossSkillEffect(CardEffect effect) {
    const std::string kind = engine::NameOf(effect.Row.EffectType);
    if (effect.Owner == CampType::Player) {
        Logger::Debug(fmt::format("玩家的{}Effect boss技能Effect", kind));
    } else {
        Logger::Error(fmt::format("敌人的{}Effect boss技能相关的暂时未实现", kind));
    }
    co_return Pokers();
}

struct Kind {
    EffectType Type;
    Task<Pokers> (*DoEffect)(CardEffect effect);
};

constexpr Kind Kinds[] = {
    {EffectType::Insert, &InsertEffect},
    {EffectType::Draw, &DrawEffect},
    {EffectType::Drop, &DropEffect},
    {EffectType::Shuffle, &ShuffleEffect},
    {EffectType::CardChange, &CardChangeEffect},
    {EffectType::AddPoint, &CardChangeEffect},
    {EffectType::Copy, &CopyEffect},
    {EffectType::Peek, &PeekEffect},
    {EffectType::Compare, &CompareEffect},
    {EffectType::OnlyCompare, &OnlyCompareEffect},
    {EffectType::Bet, &BossSkillEffect},
    {EffectType::SuperBet, &BossSkillEffect},
    {EffectType::DiscardAndDraw, &BossSkillEffect},
    {EffectType::SwapDraw, &BossSkillEffect},
    {EffectType::DrawAndDrop, &BossSkillEffect},
    {EffectType::PalmSwap, &BossSkillEffect},
    {EffectType::PalmN, &BossSkillEffect},
};

Task<Pokers> Perform(const config::Effects_Config& row, const CardEffectData& data) {
    const auto* kind = std::ranges::find(Kinds, row.EffectType, &Kind::Type);
    if (kind == std::end(Kinds)) {
        Logger::Debug<PokerManager>("===========effect is null=======");
        co_return Pokers();
    }
    auto& duel = Duel();
    if (!duel.CheckValid()) co_return Pokers();
    const EffectTarget target1(row.Target(1), data.CampType), target2(row.Target(2), data.CampType);
    const CardEffect effect{row, data.CampType, data.SkillObserver, data.SkillBase, target1, target2};
    const Task<Pokers> touched = duel.WithinTask([&] { return kind->DoEffect(effect); });
    co_return co_await touched;
}

}  // namespace

Task<> CardEffectsManager::DoEffect(CardEffectData data) {
    const auto* row = Tables().TbEffects->GetOrDefault(data.EffectId);
    if (!row) co_return;
    const Pokers touched = co_await Perform(*row, data);
    if (!row->Buffs.empty()) {
        Logger::Debug<PokerManager>(
            fmt::format("==========={}buffObservers.Count:{}=======", row->Buffs.size(), touched.size()));
        ObserverSet carriers;
        for (const auto& card : touched) carriers.emplace_back(card.get());
        co_await CustomGameEntry::Get<BuffManager>().AddBuffIdList(row->Buffs, std::move(carriers), data.SkillObserver,
                                                                   data.SkillBase, data.TaskId);
    }
    PokerManager::AnnounceCards();
}

}  // namespace game
