#pragma once

#include <map>
#include <memory>

#include "config/rows/MainlineRows.h"
#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"
#include "game/flow/MainLineGuide.h"

namespace game {

/// Teaches the game in its first duel: `CustomGameEntry::Get<GuideManager>()`.
///
/// Rules and screens say when the moment of a step has come. It is shown when it is the one that is due, on the
/// `GuideItem` with its number; the next one is due once the player has confirmed it, or done what it asks for. A duel
/// that is left begins with the first step again.
class GuideManager : public engine::FrameworkComponent {
public:
    /// A save was loaded: unless the tutorial is over, it begins anew.
    void Init();

    /// By its row.
    void TriggerGuide(int guideId);
    /// The player did what that step asks for, by other means than its button.
    void ActiveTriggerGuideFinished(int guideId);

    /// The step that is due at the present node; null when there is none.
    std::shared_ptr<GuideItemData> GetGuideItemData() const;
    /// The same, but null unless it has that number.
    std::shared_ptr<GuideItemData> DueStep(int guideId) const;
    /// Whether nothing is left to teach at that node.
    bool CheckIsFinished(int mainlineId) const;

    /// From now on the step is shown on that element.
    void AddTargetLister(const config::Tutor_Config* tutorConfig, GuideItem* target, GuideItemData::Trigger onTrigger,
                         bool isOverlay);
    /// The step that an event is about; 0 when it tells none.
    static int ParseGuideId(const engine::Value& psender);

    /// The due step of that node was confirmed.
    void TriggerGuideFinished(int mainlineId);
    /// Looks anew whether the tutorial is over.
    void TutorIsFinished();
    /// The node of the tutorial; null when there is none.
    static const config::Mainline_Config* GetTutor();
    /// The first duel is over. The hero goes on with his own cards, and without the tutorial's potion.
    void EndAllTutor();

    /// Asks for the steps that follow on others without a moment of their own.
    static engine::Task<> WaitOneFrameTrigger();

    void Created() override;

private:
    engine::Task<> GoOn();
    void OnTriggerGuideFinished();

    std::map<int, MainLineGuide> m_GuideDic;  ///< by their nodes
    bool _IsTutorIsFinishedChache = false;
};

}  // namespace game
