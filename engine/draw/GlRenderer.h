#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <utility>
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
    void Begin(int width, int height, float time, bool isFine, Texture* target) override;
    void Draw(const View& view, const DrawData& data) override;
    void Cover(const Color& color) override;
    void End() override;
    Image Read() override;
    Image Read(const Texture& texture) override;
    void Copy(const Texture& from, Texture& to) override;
    void Show(int windowWidth, int windowHeight) override;

    /// How often the card was asked to draw since `Begin`.
    int Calls() const { return m_Calls; }

private:
    /// The context, as long as it lives. Textures that outlive it have nothing left to free.
    struct Card {
        Gl gl;
    };
    /// A texture of the card. Small pictures share one, so that they are drawn together.
    struct Sheet {
        std::weak_ptr<Card> card;
        GLuint id = 0;
        int changes = 0;  // of pictures that had been there before
        bool hasSmaller = false;
        int x = 0, y = 0, row = 0;  // where the next small picture goes, and how high its row is by now

        explicit Sheet(const std::shared_ptr<Card>& card);
        ~Sheet();
    };
    struct InCard : Texture::Resident {
        std::shared_ptr<Sheet> sheet;
        bool isShared = false;
        int x = 0, y = 0;
    };
    using Bytes = std::vector<std::uint8_t>;

    /// Where a picture lies: a texture of the card, and the part of it from 0, 0 to 1, 1.
    struct Spot {
        GLuint texture;
        int changes;
        Vector2 from, size;
        Vector2 At(Vector2 uv) const { return from + uv * size; }
    };
    /// Triangles that are drawn with one call.
    struct Call {
        const DrawData::Batch* batch;
        GLuint texture;
        int changes;
        bool smaller;
        bool isArea;  // large, and of one colour
        std::array<Vector4, 3> values;
        Rect bounds;
        std::vector<std::pair<std::uint32_t, std::uint32_t>> pieces;  // first and count

        bool LooksLike(const Call& o) const;
    };

    /// The kept picture of what lies still at the bottom, and which calls it shows.
    struct Ground {
        GLuint texture = 0;
        int width = 0, height = 0;
        std::vector<std::uint64_t> calls, last;  // and those of the last frame
        std::size_t same = 0;                    // so many of these were the same as in the frame before
    };
    /// How many of the first calls the kept picture shows, and up to which one it is made anew; 0 if it isn't.
    struct Still {
        std::size_t kept = 0, toKeep = 0;
    };

    /// A place to draw into. A fine one has room for masks, and several samples a pixel.
    struct Canvas {
        int width, height;
        bool isFine;
        GLuint framebuffer = 0, color = 0, stencil = 0;  // no colours of its own when there is one sample a pixel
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

    const Canvas& CanvasFor(int width, int height, bool isFine);
    Program Build(const std::string& fragment);
    void Use(const Program& program, const std::array<float, 16>& view);
    /// `smaller`: with its smaller copies, which are only made when it is first drawn much smaller than it is.
    Spot SpotOf(const Texture& texture, bool smaller = false);
    bool IsInCard(const Texture& texture) const;
    /// Makes the pixels of all that is drawn for the first time, side by side: a screen that opens brings many.
    void MakePixels(const DrawData& data);
    void Put(const Texture& texture, InCard& resident);
    void Update(const Texture& texture, InCard& resident);
    /// After it was drawn into.
    void Changed(const Texture& texture);
    static void SetSmooth(Gl& gl, bool mipmaps);
    /// As few calls as possible: what lies apart can be drawn in another order.
    std::vector<Call> Plan(const View& view, const DrawData& data, std::vector<DrawData::Corner>& corners);
    std::vector<Limits> Resolve(const View& view, const DrawData& data) const;
    /// False when nothing can be seen inside.
    bool Apply(const Limits& limits, const std::array<float, 16>& view, const DrawData& data);
    std::vector<std::uint64_t> Fingerprints(const std::vector<Call>& calls, const DrawData& data,
                                            const std::vector<DrawData::Corner>& corners,
                                            const std::array<float, 16>& view) const;
    Still FindStill(std::vector<std::uint64_t> calls);
    /// From the kept picture to the canvas, or back.
    void CopyGround(bool isKept);
    Image ReadTexture(GLuint texture, int width, int height);

    std::shared_ptr<Card> m_Card;
    Gl& gl;
    int m_Samples;
    std::unordered_map<const Texture*, Bytes> m_Made;
    std::shared_ptr<Sheet> m_Shared;  // takes the next small pictures
    std::vector<Canvas> m_Canvases;
    GLuint m_Reader = 0;   // a framebuffer around whatever is read or resolved into
    GLuint m_Picture = 0;  // the last finished picture
    int m_PictureWidth = 0, m_PictureHeight = 0;
    GLuint m_Array = 0, m_Corners = 0, m_Triangles = 0;
    GLuint m_Near = 0;  // a sampler without the smaller copies of textures: half the work where they aren't needed
    std::array<Program, EffectCount> m_Programs;
    Program m_Area, m_Mask;
    std::vector<int> m_Shapes;  // what the stencil holds now

    // Between Begin and End
    const Canvas* m_Canvas = nullptr;
    const Texture* m_Target = nullptr;
    GLuint m_TargetTexture = 0;
    float m_Time = 0;
    int m_Calls = 0;
    bool m_IsGround = false;  // nothing was drawn yet
    std::uint32_t m_Covered = 0;
    Ground m_Ground;
};

}  // namespace engine
