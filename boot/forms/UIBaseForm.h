#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "boot/events/IMessenger.h"
#include "engine/ui/UIForm.h"

namespace engine {
class Canvas;
class CanvasGroup;
class Font;
class Label;
}  // namespace engine

namespace boot {

/// Base of all forms. Gives each one a canvas that lies as high as its group and its place in the group say, a group to
/// fade it as a whole, labels that follow the language, and the event bus.
class UIBaseForm : public engine::UIFormLogic, public IMessenger {
public:
    /// Between two forms of one group. Groups lie 1000 apart.
    static constexpr int DepthFactor = 100;

    /// The order of the form's canvas as its layout has it; added to what its place in the group gives.
    int OriginalDepth() const { return m_OriginalDepth; }
    /// The present order of its canvas: 10000 + depth of the group + 100 for each form below it + `OriginalDepth`.
    int Depth() const;
    engine::CanvasGroup& Group() const { return *m_CanvasGroup; }

    void OnInit(const engine::Value& userData) override;
    void OnOpen(const engine::Value& userData) override;
    void OnClose(bool isShutdown, const engine::Value& userData) override;
    void OnDepthChanged(int uiGroupDepth, int depthInUIGroup) override;

    /// Handlers that belong to the form only while it is open.
    void OnRegisterEvent() override {}
    void OnUnRegisterEvent() override {}
    void SendEvent(EventId eventName, const engine::Value& pSender = {}) final;
    void RegisterEvent(EventId eventName, RegistFunction pFunction) final;
    void UnRegisterEvent(EventId eventName, const RegistFunction& pFunction) final;

    static void SetMainFont(std::shared_ptr<engine::Font> font);

protected:
    /// Ends the opening and the closing animation, when they run.
    virtual void StopCoroutine();
    /// Labels whose layout has a number instead of a text show the text of that number in the current language, but for
    /// those that code has emptied. `isInit` remembers what the layout has.
    void LanguageRefresh(bool isInit);

    engine::Ref<engine::Canvas> m_CachedCanvas;
    engine::Ref<engine::CanvasGroup> m_CanvasGroup;
    /// The last close was part of the program's end.
    bool m_IsShutdown = false;
    /// The flows of the animations.
    std::optional<engine::Scope> m_OpenCoroutine, m_CloseCoroutine;

private:
    static inline std::shared_ptr<engine::Font> s_MainFont;

    std::vector<std::pair<engine::Ref<engine::Label>, std::string>> m_OriginalTexts;
    int m_OriginalDepth = 0;
};

}  // namespace boot
