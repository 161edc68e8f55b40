#pragma once

#include <deque>
#include <functional>
#include <memory>

#include "config/rows/RuleRows.h"
#include "engine/core/Handle.h"

namespace game {

class GuideItem;

/// A step that is still to come.
struct GuideItemData {
    /// Whether its element agrees that it is over.
    using Trigger = std::function<bool(const config::Tutor_Config&)>;

    const config::Tutor_Config* TutorConfig = nullptr;
    Trigger OnTriggerFinished;

    /// On which it is shown; null while there is none.
    GuideItem* Target() const { return m_Target.Get(); }
    void SetTarget(GuideItem* target);

private:
    engine::Ref<GuideItem> m_Target;
};

/// The steps of one node, one after the other.
class MainLineGuide {
public:
    explicit MainLineGuide(int mainlineId);

    const int MainlineId;
    bool IsGuideFinished = false;

    void AddGuide(const config::Tutor_Config& item);
    bool CheckIsFinished();
    /// The one that is due; null when none is left.
    std::shared_ptr<GuideItemData> PeekGuide() const { return IsEmpty() ? nullptr : _GuideQueue.front(); }
    bool IsEmpty() const { return _GuideQueue.empty(); }
    /// `isOverlay`: the same element may bring another callback.
    void AddTargetLister(const config::Tutor_Config* tutorConfig, GuideItem* target, GuideItemData::Trigger onTrigger,
                         bool isOverlay);

    /// The due step was confirmed; it is over if its element agrees.
    void TriggerFinished();
    void FinishedGuide(int guideId);
    /// All are over, whether they were shown or not.
    void ForceTriggerFinished();

private:
    void Init();
    void Note(int guideId);

    std::deque<std::shared_ptr<GuideItemData>> _GuideQueue;
};

}  // namespace game
