#include "engine/ui/UIGroup.h"

#include <algorithm>

#include "engine/ui/UIForm.h"

namespace engine {

UIGroup::UIGroup(std::string name, int depth, UIGroupHelper& helper)
    : m_Name(std::move(name)), m_Depth(depth), m_Helper(&helper) {
    helper.SetDepth(depth);
}

UIForm* UIGroup::GetUIForm(const std::string& assetName) const {
    const auto found = std::find_if(m_Forms.rbegin(), m_Forms.rend(),
                                    [&](const UIForm* form) { return form->UIFormAssetName() == assetName; });
    return found == m_Forms.rend() ? nullptr : *found;
}

void UIGroup::Refresh() {
    // A form that is told may open or close others. They are then told anew from the top, and this round is over.
    const unsigned version = ++m_Version;
    bool covered = false, paused = false;
    for (int depth = static_cast<int>(m_Forms.size()) - 1; depth >= 0; --depth) {
        UIForm& form = *m_Forms[depth];
        const auto tell = [&](const std::function<void(UIFormLogic&)>& hook) {
            form.Tell(form.Logic().WhileAwake(), hook);
            return m_Version == version;
        };
        if (form.m_Depth != depth) {
            form.m_Depth = depth;
            if (!tell([&](UIFormLogic& logic) { logic.OnDepthChanged(m_Depth, depth); })) return;
        }
        if (form.m_Covered != covered) {
            form.m_Covered = covered;
            if (!tell([&](UIFormLogic& logic) { covered ? logic.OnCover() : logic.OnReveal(); })) return;
        }
        if (form.m_Paused != paused) {
            form.m_Paused = paused;
            if (!tell([&](UIFormLogic& logic) { paused ? logic.OnPause() : logic.OnResume(); })) return;
        }
        covered = true;
        paused |= form.PauseCoveredUIForm();
    }
}

}  // namespace engine
