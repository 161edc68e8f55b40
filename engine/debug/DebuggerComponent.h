#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/scene/Component.h"

struct ImGuiContext;

namespace engine {

class Texture;

/// The developer's console: a window above everything else, with a tab for each page that other layers add. F12 opens
/// and shuts it. The keyboard is its own as long as it is open. From the first time on, the log tells all details.
///
/// A page is a function that says with Dear ImGui what there is to see. It is called in every frame in which its page
/// is shown, and only then.
class DebuggerComponent : public FrameworkComponent {
public:
    /// Players take pictures with F12: what they get has this off, unless it was started with `--console`.
    bool opensByKey = true;

    DebuggerComponent();
    ~DebuggerComponent() override;

    /// In place of the page of that name, if there is one.
    void SetPage(const std::string& name, std::function<void()> draw);

    bool IsOpen() const { return m_IsOpen; }
    void SetOpen(bool isOpen);
    /// The tab in front; empty before the first one was seen.
    const std::string& ShownPage() const { return m_ShownPage; }
    void ShowPage(const std::string& name) { m_WantedPage = name; }

    void Step() override;

private:
    class Window;
    struct Page {
        std::string name;
        std::function<void()> draw;
    };

    void Begin();
    void ReadInput();
    void DrawPages();
    void DrawSafely(const Page& page);

    std::vector<Page> m_Pages;
    std::string m_ShownPage, m_WantedPage;
    bool m_IsOpen = false;
    ImGuiContext* m_Context = nullptr;
    std::shared_ptr<Texture> m_Letters;
    Ref<Window> m_Window;
    Rect m_Place;  // of the window, in the units of the screen, from its middle
};

}  // namespace engine
