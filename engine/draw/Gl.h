#pragma once

#define GL_GLEXT_PROTOTYPES
#include <SDL_opengl.h>

namespace engine {

/// The functions of the graphics card that the game uses: in OpenGL 3.3 as in ES 3.0. Asked from the driver when the
/// context is there, so nothing is linked.
struct Gl {
// clang-format off
#define BRIMTAL_GL(USE) \
    USE(ActiveTexture) USE(AttachShader) USE(BindAttribLocation) USE(BindBuffer) USE(BindFramebuffer) \
    USE(BindRenderbuffer) USE(BindSampler) USE(BindTexture) USE(BindVertexArray) USE(BlendFunc) \
    USE(BlendFuncSeparate) USE(BlitFramebuffer) USE(BufferData) USE(CheckFramebufferStatus) USE(Clear) \
    USE(ClearColor) USE(ClearStencil) USE(ColorMask) USE(CompileShader) USE(CreateProgram) USE(CreateShader) \
    USE(DeleteBuffers) USE(DeleteFramebuffers) USE(DeleteProgram) USE(DeleteRenderbuffers) USE(DeleteSamplers) \
    USE(DeleteShader) USE(DeleteTextures) USE(DeleteVertexArrays) USE(Disable) USE(DrawElements) USE(Enable) \
    USE(EnableVertexAttribArray) USE(FramebufferRenderbuffer) USE(FramebufferTexture2D) USE(GenBuffers) \
    USE(GenFramebuffers) USE(GenRenderbuffers) USE(GenSamplers) USE(GenTextures) USE(GenVertexArrays) \
    USE(GenerateMipmap) USE(GetIntegerv) USE(GetProgramInfoLog) USE(GetProgramiv) USE(GetShaderInfoLog) \
    USE(GetShaderiv) USE(GetString) USE(GetUniformLocation) USE(LinkProgram) USE(PixelStorei) USE(ReadPixels) \
    USE(RenderbufferStorageMultisample) USE(SamplerParameteri) USE(Scissor) USE(ShaderSource) USE(StencilFunc) \
    USE(StencilOp) USE(TexImage2D) USE(TexParameteri) USE(TexSubImage2D) USE(Uniform1f) USE(Uniform1i) \
    USE(Uniform4fv) USE(UniformMatrix4fv) USE(UseProgram) USE(VertexAttribPointer) USE(Viewport)
// clang-format on
#define BRIMTAL_GL_MEMBER(name) decltype(&gl##name) name = nullptr;
    BRIMTAL_GL(BRIMTAL_GL_MEMBER)
#undef BRIMTAL_GL_MEMBER

    /// Whether this is OpenGL ES.
    bool isEmbedded = false;

    /// Throws `Error` naming the first function that the driver lacks.
    void Load();
};

}  // namespace engine
