#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Flow.h"
#include "engine/scene/Component.h"
#include "game/base/ISceneManager.h"
#include "game/duel/events/TriggerEventArgs.h"

namespace game {

/// Brings the moments of a duel to the skills and buffs that answer them: `CustomGameEntry::Get<TriggerManager>()`.
///
/// What is raised is a framework event, which everybody hears a frame later. What it sets off then becomes two tasks,
/// first its buffs, then its skills, and those take their turn. For tests, `GameConfig::userDieImmediately` makes a
/// raise run its skills, then its buffs, before it returns.
class TriggerManager : public engine::FrameworkComponent, public ISceneManager {
public:
    /// Raises it. Await `GameTaskManager::WaitTaskDone` afterwards where the outcome counts, or use `FireAndWait`.
    engine::Task<> AsyncTriggerEvent(engine::Value sender, std::shared_ptr<TriggerEventArgs> args);
    /// The same for a moment about somebody.
    static engine::Task<> Fire(config::SkillTriggerType type, ObserverRef about, engine::Value userData);
    /// Raises it and waits for all that it sets off; inside a task that comes later, and this returns at once.
    static engine::Task<> FireAndWait(config::SkillTriggerType type, ObserverRef about = {},
                                      engine::Value userData = {});

    /// Whom such a key names, as `TriggerObserverUniqueID` gives it; null when he isn't there. The run itself isn't
    /// found.
    static Observer* GetTriggerObserverByUniqueID(const std::string& uniqueID);
    /// For log lines.
    static std::string GetTriggerName(config::SkillTriggerType skillTriggerType, const engine::Value& userData);

    void OnEnterScene() override;
    void OnLeaveScene() override;

private:
    engine::Task<> AnswerAtOnce(std::shared_ptr<TriggerEventArgs> args);
    void OnTriggerEvent(const engine::Value& sender, const std::shared_ptr<TriggerEventArgs>& args);

    int m_LastOfFormerScene = 0;  // of what was raised
};

}  // namespace game
