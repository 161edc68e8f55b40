#pragma once

#include <string>
#include <vector>

#include "engine/core/Handle.h"
#include "engine/scene/Component.h"

namespace engine {

class UIComponent;
class UIForm;

/// The object below which the forms of a group hang.
class UIGroupHelper : public Component {
public:
    /// Once, when the group is added.
    virtual void SetDepth(int depth) {}
};

/// Forms that lie above one another. Groups of a higher depth lie above those of a lower one. Owned by `UIComponent`.
class UIGroup : public Tracked {
public:
    const std::string& Name() const { return m_Name; }
    int Depth() const { return m_Depth; }
    UIGroupHelper* Helper() const { return m_Helper.Get(); }

    /// The topmost form, or null.
    UIForm* CurrentUIForm() const { return m_Forms.empty() ? nullptr : m_Forms.back(); }
    bool HasUIForm(const std::string& assetName) const { return GetUIForm(assetName); }
    /// The topmost form of that asset, or null.
    UIForm* GetUIForm(const std::string& assetName) const;
    /// The lowest first.
    const std::vector<UIForm*>& GetAllUIForms() const { return m_Forms; }

private:
    friend class UIComponent;

    UIGroup(std::string name, int depth, UIGroupHelper& helper);
    /// Tells all forms where they lie now, the topmost first.
    void Refresh();

    std::string m_Name;
    int m_Depth;
    Ref<UIGroupHelper> m_Helper;
    std::vector<UIForm*> m_Forms;
    unsigned m_Version = 0;
};

}  // namespace engine
