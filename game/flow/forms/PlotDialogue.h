#pragma once

#include "engine/core/Flow.h"
#include "engine/core/Value.h"
#include "runtime/forms/UIFixBaseForm.h"

namespace game {

/// What a dialogue begins with: a page of `TBDialog`, and its look (1: the speech hangs at the top, as in the intro).
struct DialogueData : engine::Shared {
    explicit DialogueData(int eventId, int styleId = 0) : EventId(eventId), StyleId(styleId) {}
    int EventId, StyleId;
};

/// The form with the id `UIDialogueForm`, as those see it who have something to say on the stage:
///
///     const Task<bool> talk = PlotDialogue::Play(DialogueData(9001, 1));
///     const bool isGiveUp = co_await talk;
class PlotDialogue : public runtime::UIFixBaseForm {
public:
    /// Nobody has to wait for it any longer. Both are reset when it opens.
    bool DialogIsOver = false;
    /// The player wants no more of it.
    bool isGiveUp = false;

    /// Shows another page.
    virtual void Refresh(int eventId) = 0;

    /// Opens it, or lets the open one go on with that page, and waits until it is over. True when the player gives up.
    static engine::Task<bool> Play(DialogueData data);
    /// The one that is open, also when it is still on its way; null after a while when there is none.
    static engine::Task<engine::Ref<PlotDialogue>> Open(DialogueData data);
};

}  // namespace game
