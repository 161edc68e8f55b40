#pragma once

#include <array>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Gl.h"
#include "engine/draw/Renderer.h"

namespace engine {

/// Draws with OpenGL 3.3 or ES 3.0 in the context that is current when it is made, and stays with it.
///
/// Everything goes into a picture of its own first, so what is captured does not depend on the window.
class GlRenderer : public Renderer {
public:
    /// `samples` smooths the edges of turned shapes: 0 or 4. Throws `Error` when the card can't do what is needed.
    explicit GlRenderer(int samples);
    ~GlRenderer() override;

    bool Draws() const override { return true; }
    void Begin(int width, int height, float time, Texture* target) override;
    void Draw(const View& view, const DrawData& data) override;
    void Cover(const Color& color) override;
    void End() override;
    Image Read() override;
    Image Read(const Texture& texture) override;
    void Copy(const Texture& from, Texture& to) override;
    void Show(int windowWidth, int windowHeight) override;

private:
    struct Card;
    struct InCard;

    /// A place to draw into, with room for masks.
    struct Canvas {
        int width, height;
        GLuint framebuffer, color, stencil;  // no colours of its own when there is one sample a pixel
    };
    struct Program {
        GLuint id = 0;
        GLint view = -1, values = -1, time = -1;
    };
    /// What a clipping means on this canvas: a rectangle of pixels from its upper left corner, and shapes that the
    /// stencil must hold.
    struct Limits {
        int left, top, right, bottom;
        std::vector<int> shapes;
        bool operator==(const Limits&) const = default;
    };

    const Canvas& CanvasFor(int width, int height);
    Program Build(const std::string& fragment);
    void Use(const Program& program, const std::array<float, 16>& view);
    GLuint TextureOf(const Texture& texture);
    void Upload(const Texture& texture, InCard& resident);
    /// Paints the pictures that are drawn for the first time, side by side: a new scene has many large ones.
    void PaintNew(const DrawData& data);
    std::vector<Limits> Resolve(const View& view, const DrawData& data) const;
    /// False when nothing can be seen inside.
    bool Apply(const Limits& limits, const std::array<float, 16>& view, const DrawData& data);
    Image ReadTexture(GLuint texture, int width, int height);

    std::shared_ptr<Card> m_Card;
    Gl& gl;
    int m_Samples;
    std::vector<Canvas> m_Canvases;
    GLuint m_Reader = 0;   // a framebuffer around whatever is read or resolved into
    GLuint m_Picture = 0;  // the last finished picture
    int m_PictureWidth = 0, m_PictureHeight = 0;
    GLuint m_Array = 0, m_Corners = 0, m_Triangles = 0;
    std::array<Program, EffectCount> m_Programs;
    Program m_Mask;
    std::vector<int> m_Shapes;                                                // what the stencil holds now
    std::unordered_map<const Texture*, std::vector<std::uint8_t>> m_Painted;  // on their way to the card

    // Between Begin and End
    const Canvas* m_Canvas = nullptr;
    const Texture* m_Target = nullptr;
    GLuint m_TargetTexture = 0;
    float m_Time = 0;
};

}  // namespace engine
