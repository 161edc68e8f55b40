#pragma once

#include <memory>
#include <vector>

#include "config/rows/EventRows.h"
#include "engine/core/Flow.h"
#include "engine/core/HandlerList.h"
#include "game/road/Deal.h"
#include "game/road/EventOptions.h"

namespace game {

/// Somebody talks to the hero, page by page, as `TBDialog` has them. Some pages ask him something, and his answers may
/// cost or bring something. The run is saved when it is over, unless its last page says otherwise.
class RoadDialogue : public std::enable_shared_from_this<RoadDialogue> {
public:
    /// Another page, or it is over.
    engine::HandlerList<void()> Changed;

    void GoTo(int eventId);

    /// Null when there is no such page.
    const config::DialogData_Config* Page() const { return m_Page; }
    bool IsOver() const { return m_IsOver; }
    /// He wants no more of it.
    bool IsGiveUp() const { return m_IsGiveUp; }
    /// The answers of this page, without those that offer what he has pawned already.
    std::vector<config::EventSelectionData> Answers() const;

    /// Leaves a page that asks nothing.
    void GoOn();
    Deal Answer(const config::EventSelectionData& answer);

private:
    void Leave(int next);
    engine::Task<> LookAt(EventOptions::Gains gains, int next);
    void CheckGiveUp();

    const config::DialogData_Config* m_Page = nullptr;
    bool m_IsOver = false, m_IsGiveUp = false;
    bool m_IsAnswered = false;  ///< he still looks at what that has brought
};

}  // namespace game
