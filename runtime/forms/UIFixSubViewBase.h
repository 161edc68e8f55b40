#pragma once

#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "engine/scene/Object.h"

namespace runtime {

/// A part of a form that is opened, shown, hidden and closed by itself. Its form calls `OnInit`, `OnOpen` and `Close`.
class UIFixSubViewBase : public engine::Component {
public:
    virtual std::string Name() const { return Owner().Name(); }
    virtual void SetName(const std::string& name) { Owner().SetName(name); }
    /// Open.
    bool Available() const { return m_Available; }
    bool Visible() const { return m_Available && m_Visible; }
    void SetVisible(bool visible) {
        if (!m_Available) {
            engine::Log::Write(engine::LogLevel::Warning, "UI form '" + Name() + "' is not available.");
            return;
        }
        if (m_Visible == visible) return;
        m_Visible = visible;
        InternalSetVisible(visible);
    }

    virtual void OnInit(const engine::Value& userData) {}
    virtual void OnOpen(const engine::Value& userData) {
        m_Available = true;
        SetVisible(true);
    }
    virtual void OnClose(bool isShutdown, const engine::Value& userData) {
        SetVisible(false);
        m_Available = false;
    }
    virtual void Close() { OnClose(false, {}); }

protected:
    virtual void InternalSetVisible(bool visible) { Owner().SetActive(visible); }

private:
    bool m_Available = false, m_Visible = false;
};

/// An entry of a scrolling list.
class UIScrollViewItemBase : public engine::Component {
public:
    virtual void OnInit(const engine::Value& userData) {}
    virtual void SetItemData(int itemIndex, const engine::Value& itemData) { m_ItemIndex = itemIndex; }

protected:
    int m_ItemIndex = 0;
};

}  // namespace runtime
