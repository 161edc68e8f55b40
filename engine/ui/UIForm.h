#pragma once

#include <functional>
#include <string>

#include "engine/core/Value.h"
#include "engine/scene/Object.h"

namespace engine {

class UIComponent;
class UIFormLogic;
class UIGroup;

/// The form manager's record of one form, on the topmost object of the form. The instance lasts, and opens and closes
/// many times; a handle to this record lasts only from one opening to its close.
class UIForm : public Component {
public:
    /// The number of this opening; 0 while it is closed.
    int SerialId() const { return m_SerialId; }
    const std::string& UIFormAssetName() const { return m_AssetName; }
    /// Known from its initialisation on; the group it was last in while it is closed.
    UIGroup* Group() const { return m_Group; }
    bool PauseCoveredUIForm() const { return m_PausesCovered; }
    /// Another form of its group lies above it.
    bool IsCovered() const { return m_Covered; }
    /// One of those above pauses it: it is seen as ever and only gets no `OnUpdate`.
    bool IsPaused() const { return m_Paused; }
    UIFormLogic& Logic() const { return *m_Logic; }

    void Destroyed() override;

private:
    friend class UIComponent;
    friend class UIGroup;

    /// Calls a hook of its class inside that scope; an error is logged.
    void Tell(const Scope& scope, const std::function<void(UIFormLogic&)>& hook);

    UIFormLogic* m_Logic = nullptr;
    UIGroup* m_Group = nullptr;
    std::string m_AssetName;
    int m_SerialId = 0, m_Depth = -1;
    bool m_PausesCovered = false, m_Covered = false, m_Paused = false;
};

/// Base of the classes of forms. A layout `<form name="UIShopForm">` gets the class of that name by itself, when it is
/// known to the layouts (see Parts.h).
///
/// `OnInit` comes once for an instance, all others at each opening; the fields last from one opening to the next. What
/// hooks start while it is open belongs to `WhileAwake()` and ends when it closes; what `OnClose` starts runs on. An
/// error in a hook is logged; only one in `OnInit` keeps the form from opening. Whoever overrides a hook calls that of
/// its base.
class UIFormLogic : public Component {
public:
    /// The manager's record; null for a form that isn't opened by it.
    engine::UIForm* Form() const { return m_Form; }
    std::string Name() const;
    /// Open.
    bool Available() const { return m_Available; }
    bool Visible() const { return m_Available && m_Visible; }
    void SetVisible(bool visible);

    virtual void OnInit(const Value& userData) {}
    /// After the close, when the instance is about to be kept for later.
    virtual void OnRecycle() {}
    virtual void OnOpen(const Value& userData);
    virtual void OnClose(bool isShutdown, const Value& userData);
    virtual void OnPause() {}
    virtual void OnResume() {}
    virtual void OnCover() {}
    virtual void OnReveal() {}
    /// It was open, and somebody wanted to open it again.
    virtual void OnRefocus(const Value& userData) {}
    /// Each frame while it is open and not paused.
    virtual void OnUpdate(float elapseSeconds, float realElapseSeconds) {}
    virtual void OnDepthChanged(int uiGroupDepth, int depthInUIGroup) {}

protected:
    virtual void InternalSetVisible(bool visible);

private:
    friend class UIComponent;

    engine::UIForm* m_Form = nullptr;
    bool m_Available = false, m_Visible = false;
};

}  // namespace engine
