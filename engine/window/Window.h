#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {

/// The window of the game and the graphics card behind it. Without this component a run has no window.
///
/// Opening it gives `Screen` a real back end and `Input` real devices; closing takes both away again. The drawing area
/// has the window's shape, whoever gave it that. Alt+Enter switches between window and full screen.
class Window : public FrameworkComponent {
public:
    struct Options {
        std::string title = "Brimtal";
        int width = 1280, height = 720;
        /// No window at all, only pictures: works without a display. Frames are drawn when somebody captures them.
        bool picturesOnly = false;
        /// Asks for the phones' kind of graphics on a PC too, to try it.
        bool embedded = false;
        /// Drawn points in a pixel, for the edges of turned shapes; as many of them as the card can do.
        int samples = 4;
    };
    /// Throws `Error` when there is no display or no graphics card that will do.
    void Open(const Options& options);
    void Close();
    bool IsOpen() const { return m_Data != nullptr; }

    struct Resolution {
        int width, height;
        bool operator==(const Resolution&) const = default;
    };
    /// What the display offers, the largest first.
    std::vector<Resolution> Resolutions() const;
    /// In full screen the display keeps its mode, and the picture is drawn in that height and stretched; but never
    /// larger than the display, nor so small that nothing can be read.
    void SetResolution(int width, int height, bool fullScreen);
    /// Hears what the player has chosen with Alt+Enter, for whoever keeps it.
    std::function<void(Resolution chosen, bool fullScreen)> Switched;
    /// To which the player can shrink it.
    void SetMinimumSize(int width, int height);
    bool IsFullScreen() const;

    Window();
    ~Window() override;
    void Destroyed() override;

private:
    void Switch();

    struct Data;
    std::unique_ptr<Data> m_Data;
};

}  // namespace engine
