/*
 * Looks up the listed OpenGL functions by name through SDL, then notes whether the current context
 * is an embedded one.
 */
#include "engine/draw/Gl.h"

#include <SDL_video.h>

#include <string>

#include "engine/core/Error.h"

namespace engine {

// A missing function throws before `isEmbedded` is set.
void Gl::Load() {
#define BRIMTAL_GL_LOAD(name)                                                   \
    name = reinterpret_cast<decltype(name)>(SDL_GL_GetProcAddress("gl" #name)); \
    if (!name) throw Error("The graphics driver has no gl" + std::string(#name));
    BRIMTAL_GL(BRIMTAL_GL_LOAD)
#undef BRIMTAL_GL_LOAD
    int profile = 0;
    SDL_GL_GetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, &profile);
    isEmbedded = profile == SDL_GL_CONTEXT_PROFILE_ES;
}

}  // namespace engine
