#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/rows/BuffRows.h"
#include "engine/event/EventComponent.h"
#include "game/base/AttributeAmounts.h"
#include "game/base/EBuffCustomType.h"
#include "game/base/IExecutable.h"
#include "game/base/Observer.h"
#include "game/base/Trigger.h"

namespace game {

class SkillBase;

/// Observers, each once, in the order in which they came.
using ObserverSet = std::vector<ObserverRef>;

/// One buff on somebody: what it changes, how strong it is, how long it lasts. Somebody gave it, its provider; whom it
/// acts on is found out anew each time, its effecters.
///
/// What it does when it acts is its kind's: `BuffKinds.h`. `BuffManager` makes it, and ends it.
class BuffBase : public IExecutable {
public:
    static constexpr int MaxLevel = 999;
    /// Levels that it loses when its time is over.
    static constexpr int Demotion = 1;

    /// How a save has kept a buff that lasts longer than a duel.
    struct Kept {
        int Level;
        int ResidualGame;
        AttributeAmounts AccumulatedFloatAttributes;
        std::string UniqueId;
    };
    BuffBase(const config::BuffData_Config& row, ObserverRef owner, ObserverRef provider,
             std::shared_ptr<game::SkillBase> skill, const Kept* kept = nullptr);

    int BuffId() const { return m_Row.Id; }
    const config::BuffData_Config& BuffDataConfig() const { return m_Row; }
    std::string Name() const;
    const std::string UniqueId;

    /// Who carries it.
    const ObserverRef BuffObserver;
    /// Who gave it, and of which side he was; it may outlive him. Nobody for what comes with the rules.
    const ObserverRef Provider;
    const CampType BuffProviderCampType;
    const CampType BuffOwnerCampType;
    /// By which skill; null for none.
    const std::shared_ptr<game::SkillBase> SkillBase;

    /// How often it has come together. Never more than `MaxLevel`.
    int CurrentLevel() const { return m_Level; }
    void SetCurrentLevel(int level);

    /// Rounds, cycles, games or times that are left, as its row counts.
    int Residual() const { return m_Residual; }
    /// One less. True when its level has come to 0 by that. When the last one is over, it loses a level; a buff that
    /// stacks by duration then begins anew.
    bool CountDown();
    /// Lasts longer than this duel.
    bool IsCrossGameBuff() const;
    bool IsForeverBuff() const;

    // What the present execution changes, and all together. Fixed changes stay, float ones are taken back in the end.
    AttributeAmounts FixedAttribute, FloatAttributes;
    AttributeAmounts AccumulatedFixedAttributes, AccumulatedFloatAttributes;
    /// On whom it acts now.
    ObserverSet BuffLastExcuteEffecters;
    bool BuffLastExcuteEffectersAllNotActive() const;
    /// Whether it has ever acted on him.
    bool HasActedOn(const ObserverRef& who) const;
    void RemoveBuffEffecterNotActive(const ObserverRef& effecter);
    /// It is going to act on these: works out the amounts, which may depend on them.
    void ExecuteAttribute(ObserverSet effecters);
    /// Somebody on whom it had acted is back in a later duel: what it changed comes back too, once.
    engine::Task<> CrossGameExcute(ObserverRef effecter);

    /// What an amount that its row names comes to: "3", or "1,CardPoint,*,-0.5", where 1 is its owner and 2 the first
    /// on whom it acts.
    static int ReadAmount(const config::BuffData_Config& row, const std::string& text, const ObserverRef& owner,
                          const ObserverRef& effecter);

    /// As what it is shown.
    std::vector<EBuffCustomType> BuffCustomTypes() const;
    bool IsDebuff() const;

    game::ExecutableType ExecutableType() const override { return ExecutableType::Buff; }
    const Trigger* GetTrigger() const override { return &m_Trigger; }
    Trigger* GetTrigger() { return &m_Trigger; }
    bool CanExecute(const engine::Value&, bool, config::SkillTriggerType) const override { return true; }
    /// The row's effects on cards, then the buffs that those on whom it acted pass on.
    engine::Task<> ExecuteDone(engine::Value userData) override;

    /// It has ended: everybody loses what he has got of the float amounts.
    void OnLost();

protected:
    /// Gives somebody float amounts, or takes them back when they are negative.
    virtual engine::Task<> Give(ObserverRef who, AttributeAmounts floatAmounts) { return engine::Ended(); }
    /// Gives back to somebody what he had in the last duel.
    virtual engine::Task<> CrossGameBuffEffecterSetAttr(ObserverRef effecter) {
        return Give(effecter, AccumulatedFloatAttributes);
    }
    std::shared_ptr<BuffBase> Self() { return std::static_pointer_cast<BuffBase>(shared_from_this()); }

private:
    int AmountOf(const config::AttributesAndMulti& change) const;
    int ConvertAttributeStringToInt(config::Attributes attributes, const std::string& text) const;
    void Calculate(const std::vector<config::AttributesAndMulti>& changes, AttributeAmounts& amounts) const;
    engine::Task<> AddLoopBuff();
    void Remember(const ObserverRef& effecter, const AttributeAmounts& floatAmounts);

    const config::BuffData_Config& m_Row;
    Trigger m_Trigger;
    int m_Level;
    int m_Residual;
    struct Given {
        ObserverRef Effecter;
        AttributeAmounts FloatAmounts;
    };
    std::vector<Given> m_Given;  ///< to each on whom it has acted
};

// Framework events: the screen shows which buff acts.
class BuffStartExcuteEventArgs : public engine::Event {
public:
    std::shared_ptr<BuffBase> Buff;
    ObserverSet Effecters;
    engine::Value UserData;
    void Clear() override { Buff = nullptr, Effecters.clear(), UserData = {}; }
};
class BuffExcuteDoneEventArgs : public engine::Event {
public:
    std::shared_ptr<BuffBase> Buff;
    engine::Value UserData;
    void Clear() override { Buff = nullptr, UserData = {}; }
};

}  // namespace game
