#include "engine/draw/Texture.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"

namespace engine {

namespace {

/// Sizes in which a drawing is made: half octaves, since the screen shows nearly as many pixels as the texture has
/// then.
constexpr float StepsAnOctave = 2;
constexpr float NotSeen = 0.05f;  // of an octave: enlarged by so little, nothing blurs
constexpr float LargestSide = 2048;

}  // namespace

Texture::Texture(std::string name, int width, int height, Source source, float density)
    : m_Name(std::move(name)), m_Width(width), m_Height(height), m_Density(density), m_Source(std::move(source)) {}

Texture::~Texture() = default;

std::shared_ptr<Texture> Texture::FromImage(Image image, std::string name, float density) {
    auto texture = std::make_shared<Texture>(std::move(name), image.width, image.height, nullptr, density);
    texture->m_Image = std::make_shared<Image>(std::move(image));
    return texture;
}

std::shared_ptr<Texture> Texture::Decode(std::string bytes, std::string name, float density) {
    const auto size = Image::Measure(bytes, density);
    if (size.width <= 0) return FromImage(Image::Decode(bytes, density), std::move(name), density);
    auto source = [bytes = std::move(bytes), density] { return Image::Decode(bytes, density); };
    return std::make_shared<Texture>(std::move(name), size.width, size.height, std::move(source), density);
}

std::shared_ptr<Texture> Texture::Drawn(std::string name, int width, int height, Drawing drawing, float density) {
    auto texture = std::make_shared<Texture>(
        std::move(name), width, height, [drawing, density] { return drawing(density); }, density);
    texture->m_Drawing = std::move(drawing);
    return texture;
}

const std::shared_ptr<Texture>& Texture::Finer(float times) {
    static const std::shared_ptr<Texture> none;
    if (!m_Drawing || !(times > 1)) return none;
    const float most = LargestSide / static_cast<float>(std::max(m_Width, m_Height));
    const float wanted = std::ceil((std::log2(times) - NotSeen) * StepsAnOctave);
    const int step = static_cast<int>(std::min(wanted, std::floor(std::log2(most) * StepsAnOctave)));
    if (step <= 0) return none;
    if (m_Finer.size() < static_cast<std::size_t>(step)) m_Finer.resize(static_cast<std::size_t>(step));
    auto& finer = m_Finer[static_cast<std::size_t>(step) - 1];
    if (!finer) {
        const float scale = std::exp2(static_cast<float>(step) / StepsAnOctave);
        const auto side = [scale](int pixels) {
            return static_cast<int>(std::ceil(static_cast<float>(pixels) * scale));
        };
        finer = std::make_shared<Texture>(
            m_Name, side(m_Width), side(m_Height),
            [drawing = m_Drawing, density = m_Density * scale] { return drawing(density); }, m_Density * scale);
    }
    return finer;
}

std::shared_ptr<Texture> Texture::Blank(int width, int height, std::string name) {
    return std::make_shared<Texture>(std::move(name), width, height, nullptr);
}

const std::shared_ptr<Texture>& Texture::White() {
    static const auto white = FromImage(Image(1, 1, {1, 1, 1, 1}), "white");
    return white;
}

std::shared_ptr<const Image> Texture::Make() const {
    if (m_Image || !m_Source) return m_Image;
    auto image = std::make_shared<Image>(m_Source());
    if (image->width != m_Width || image->height != m_Height) *image = image->Cut(0, 0, m_Width, m_Height);
    if (!m_Coverage) m_Coverage = std::make_shared<const Coverage>(Coverage::Of(*image));
    return image;
}

std::shared_ptr<const Image> Texture::Pixels() const {
    try {
        return Make();
    } catch (const std::exception& error) {
        // A damaged picture must not end the frame that first shows it.
        Log::Write(LogLevel::Error, "The picture " + m_Name + " can't be read: " + error.what());
        return std::make_shared<Image>(m_Width, m_Height, Color{1, 0, 1, 1});
    }
}

Image Texture::Read() const {
    if (const auto pixels = Pixels()) return *pixels;
    auto* screen = Find<Screen>();
    return screen ? screen->Back().Read(*this) : Image(m_Width, m_Height);
}

std::shared_ptr<Texture> Texture::Copy(std::string name) const {
    if (m_Image) return FromImage(*m_Image, std::move(name), m_Density);
    auto copy = std::make_shared<Texture>(std::move(name), m_Width, m_Height, m_Source, m_Density);
    if (auto* screen = Find<Screen>(); screen && !m_Source) screen->Back().Copy(*this, *copy);
    return copy;
}

void Texture::Update(int x, int y, const Image& part) {
    if (!m_Image) throw InvalidOperation("Only a texture made from an image can be changed");
    for (int row = 0; row < part.height; ++row) {
        std::copy_n(part.At(0, row), part.width * 4, m_Image->At(x, y + row));
    }
    m_Changes.push_back({x, y, part.width, part.height});
}

Sprite::Sprite(std::string name, std::shared_ptr<Texture> texture)
    : name(std::move(name)),
      texture(std::move(texture)),
      region{0, 0, static_cast<float>(this->texture->Width()), static_cast<float>(this->texture->Height())} {}

Sprite::Sprite(std::string name, std::shared_ptr<Texture> texture, Rect region, Vector2 pivot, Border border)
    : name(std::move(name)), texture(std::move(texture)), region(region), pivot(pivot), border(border) {}

}  // namespace engine
