#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/HandlerList.h"
#include "engine/draw/Image.h"
#include "engine/draw/View.h"
#include "engine/scene/Component.h"

namespace engine {

class DrawList;
class Renderer;
class Texture;
class Turn;

/// The picture that the player sees: its size, its drawing at the end of each frame, screenshots.
///
/// Without a window it has an empty back end: it has a size, and nothing is ever drawn. When pictures were asked for,
/// only those frames are drawn that somebody captures.
class Screen : public FrameworkComponent {
public:
    /// In pixels.
    int Width() const { return m_Width; }
    int Height() const { return m_Height; }
    /// What is seen of the UI's plane, in UI units: at least 1920 x 1080, and no bars. Wider screens see more at the
    /// sides, narrower ones more above and below.
    Vector2 Units() const { return Vector2{1080.0f * m_Width / m_Height, 1080} * Narrowness(); }
    /// How much more height a screen sees that is narrower than 16 : 9; 1 on all others.
    float Narrowness() const { return std::max(1.0f, 16.0f * m_Height / (9.0f * m_Width)); }
    /// Grows with each change of the size.
    int Version() const { return m_Version; }
    /// Called by each of them.
    HandlerList<void()> Resized;
    /// Only the drawing area; `Window::SetResolution` also changes the window.
    void SetSize(int width, int height);

    /// Whether pictures come out, so whether it is worth preparing any.
    bool Draws() const;
    /// The same of the running application's screen; false while it has none.
    static bool IsSeen() { return s_IsSeen; }

    /// Hands over the next drawn frame at its end. Without a back end the picture is transparent.
    void Capture(std::function<void(Image)> then);
    /// Writes the next drawn frame as PNG; a failure is logged.
    void Save(const std::string& path);

    /// Draws once into a texture made by `Texture::Blank`, over a transparent ground.
    void Paint(Texture& target, const engine::View& view, const std::function<void(DrawList&)>& painter);

    /// Takes over the back end; null brings back the empty one. With `show` each frame is drawn and then shown by it.
    void SetRenderer(std::unique_ptr<Renderer> renderer, std::function<void()> show = nullptr);
    Renderer& Back() { return *m_Renderer; }

    Screen();
    ~Screen() override;
    void Created() override;
    void Destroyed() override;

private:
    void Draw();

    static inline bool s_IsSeen = false;

    int m_Width = 1920, m_Height = 1080, m_Version = 1;
    std::unique_ptr<Renderer> m_Renderer;
    std::vector<std::unique_ptr<DrawList>> m_Lists;  // one a camera, kept for their memory
    std::vector<std::function<void(Image)>> m_Captures;
    std::function<void()> m_Show;
    std::shared_ptr<Turn> m_EachFrame;
};

}  // namespace engine
