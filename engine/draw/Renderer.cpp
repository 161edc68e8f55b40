#include "engine/draw/Renderer.h"

namespace engine {

std::shared_ptr<Texture::Resident>& Renderer::ResidentOf(const Texture& texture) {
    return texture.m_Resident;
}

std::vector<Texture::Upload>& Renderer::ChangesOf(const Texture& texture) {
    return texture.m_Changes;
}

std::shared_ptr<const Image> Renderer::PixelsOf(const Texture& texture) {
    return texture.Pixels();
}

std::shared_ptr<const Image> Renderer::TryPixelsOf(const Texture& texture) {
    try {
        return texture.Make();
    } catch (const std::exception&) {
        return nullptr;
    }
}

}  // namespace engine
