#pragma once

#include <memory>

#include "engine/draw/DrawData.h"
#include "engine/draw/Image.h"
#include "engine/draw/Texture.h"
#include "engine/draw/View.h"

namespace engine {

/// The back end of all drawing. This class itself is the empty one: it takes everything and shows nothing.
class Renderer {
public:
    virtual ~Renderer() = default;

    virtual bool Draws() const { return false; }

    /// Draws go to a picture of that size, or into the texture when there is one, until `End`. It begins transparent.
    /// `time` moves what moves by itself, in seconds.
    virtual void Begin(int width, int height, float time, Texture* target = nullptr) {}
    virtual void Draw(const View& view, const DrawData& data) {}
    /// Fills the whole picture with a colour, over what is there.
    virtual void Cover(const Color& color) {}
    virtual void End() {}

    /// The last finished picture, and what stands in a texture that was drawn into.
    virtual Image Read() { return {}; }
    virtual Image Read(const Texture& texture) { return Image(texture.Width(), texture.Height()); }
    virtual void Copy(const Texture& from, Texture& to) {}
    /// Puts the last finished picture into the window.
    virtual void Show(int windowWidth, int windowHeight) {}

protected:
    /// What it keeps for a texture, and what has changed since it looked last. Both are its own to write.
    static std::shared_ptr<Texture::Resident>& ResidentOf(const Texture& texture);
    static std::vector<Texture::Upload>& ChangesOf(const Texture& texture);
    /// Its pixels from its source; empty for one that is drawn into.
    static std::shared_ptr<const Image> PixelsOf(const Texture& texture);
    /// Whether its pixels have to be painted first. That may be done on any thread, and throws when it can't be.
    static bool IsPainted(const Texture& texture) { return texture.m_Source && !texture.m_Image; }
    static Image Paint(const Texture& texture) { return texture.Paint(); }
};

}  // namespace engine
