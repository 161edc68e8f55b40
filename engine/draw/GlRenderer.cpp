#include "engine/draw/GlRenderer.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <string>

#include "engine/core/Error.h"
#include "engine/draw/Shaders.h"

namespace engine {

namespace {

enum Attribute { Place, Uv, Tint, Accent, Amount };

}  // namespace

GlRenderer::GlRenderer(int samples) : m_Card(std::make_shared<Card>()), gl(m_Card->gl), m_Samples(samples) {
    gl.Load();
    GLint most = 0;
    gl.GetIntegerv(GL_MAX_SAMPLES, &most);
    m_Samples = std::min(samples, static_cast<int>(most));

    gl.GenVertexArrays(1, &m_Array);
    gl.BindVertexArray(m_Array);
    gl.GenBuffers(1, &m_Corners);
    gl.GenBuffers(1, &m_Triangles);
    gl.GenFramebuffers(1, &m_Reader);
    gl.GenSamplers(1, &m_Near);
    for (const GLenum way : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
        gl.SamplerParameteri(m_Near, way, GL_CLAMP_TO_EDGE);
    }
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
        gl.SamplerParameteri(m_Near, filter, GL_LINEAR);
    }
    gl.BindBuffer(GL_ARRAY_BUFFER, m_Corners);
    gl.BindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Triangles);
    using Corner = DrawData::Corner;
    const auto attribute = [&](Attribute which, int parts, GLenum type, std::size_t offset) {
        gl.EnableVertexAttribArray(which);
        gl.VertexAttribPointer(which, parts, type, type == GL_UNSIGNED_BYTE, sizeof(Corner),
                               reinterpret_cast<const void*>(offset));
    };
    attribute(Place, 3, GL_FLOAT, offsetof(Corner, place));
    attribute(Uv, 2, GL_FLOAT, offsetof(Corner, uv));
    attribute(Tint, 4, GL_UNSIGNED_BYTE, offsetof(Corner, tint));
    attribute(Accent, 4, GL_UNSIGNED_BYTE, offsetof(Corner, accent));
    attribute(Amount, 2, GL_FLOAT, offsetof(Corner, amount));
    m_Area = Build(AreaShader(gl.isEmbedded));
    m_Mask = Build(MaskShader(gl.isEmbedded, m_Samples > 0));
}

GlRenderer::~GlRenderer() {
    for (const auto& program : m_Programs) gl.DeleteProgram(program.id);
    gl.DeleteProgram(m_Area.id);
    gl.DeleteProgram(m_Mask.id);
    for (const auto& canvas : m_Canvases) {
        gl.DeleteFramebuffers(1, &canvas.framebuffer);
        gl.DeleteRenderbuffers(1, &canvas.color);
        gl.DeleteRenderbuffers(1, &canvas.stencil);
    }
    gl.DeleteFramebuffers(1, &m_Reader);
    gl.DeleteSamplers(1, &m_Near);
    gl.DeleteTextures(1, &m_Picture);
    gl.DeleteTextures(1, &m_Ground.texture);
    gl.DeleteBuffers(1, &m_Corners);
    gl.DeleteBuffers(1, &m_Triangles);
    gl.DeleteVertexArrays(1, &m_Array);
}

GlRenderer::Program GlRenderer::Build(const std::string& fragment) {
    const auto compile = [&](GLenum kind, const std::string& text) {
        const GLuint shader = gl.CreateShader(kind);
        const char* source = text.c_str();
        gl.ShaderSource(shader, 1, &source, nullptr);
        gl.CompileShader(shader);
        GLint good = 0;
        gl.GetShaderiv(shader, GL_COMPILE_STATUS, &good);
        if (!good) {
            char message[1000] = "";
            gl.GetShaderInfoLog(shader, sizeof message, nullptr, message);
            throw Error(std::string("The graphics driver refuses a program: ") + message);
        }
        return shader;
    };
    const GLuint vertex = compile(GL_VERTEX_SHADER, VertexShader(gl.isEmbedded));
    const GLuint pixel = compile(GL_FRAGMENT_SHADER, fragment);
    Program program;
    program.id = gl.CreateProgram();
    gl.AttachShader(program.id, vertex);
    gl.AttachShader(program.id, pixel);
    gl.BindAttribLocation(program.id, Place, "a_Place");
    gl.BindAttribLocation(program.id, Uv, "a_Uv");
    gl.BindAttribLocation(program.id, Tint, "a_Tint");
    gl.BindAttribLocation(program.id, Accent, "a_Accent");
    gl.BindAttribLocation(program.id, Amount, "a_Amount");
    gl.LinkProgram(program.id);
    gl.DeleteShader(vertex);
    gl.DeleteShader(pixel);
    GLint good = 0;
    gl.GetProgramiv(program.id, GL_LINK_STATUS, &good);
    if (!good) {
        char message[1000] = "";
        gl.GetProgramInfoLog(program.id, sizeof message, nullptr, message);
        throw Error(std::string("The graphics driver refuses a program: ") + message);
    }
    program.view = gl.GetUniformLocation(program.id, "u_View");
    program.values = gl.GetUniformLocation(program.id, "u_Values");
    program.time = gl.GetUniformLocation(program.id, "u_Time");
    return program;
}

void GlRenderer::Use(const Program& program, const std::array<float, 16>& view) {
    gl.UseProgram(program.id);
    gl.UniformMatrix4fv(program.view, 1, GL_FALSE, view.data());
    if (program.time >= 0) gl.Uniform1f(program.time, m_Time);
}

// Reading

Image GlRenderer::ReadTexture(GLuint texture, int width, int height) {
    Image image(width, height);
    gl.BindFramebuffer(GL_FRAMEBUFFER, m_Reader);
    gl.FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    gl.PixelStorei(GL_PACK_ALIGNMENT, 1);
    gl.ReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) {
        const unsigned opacity = image.pixels[i + 3];
        if (opacity == 0 || opacity == 255) continue;
        for (int part = 0; part < 3; ++part) {
            auto& value = image.pixels[i + part];
            value = static_cast<std::uint8_t>(std::min(255u, (value * 255u + opacity / 2) / opacity));
        }
    }
    return image;
}

Image GlRenderer::Read() {
    return ReadTexture(m_Picture, m_PictureWidth, m_PictureHeight);
}

Image GlRenderer::Read(const Texture& texture) {
    return ReadTexture(SpotOf(texture).texture, texture.Width(), texture.Height());
}

void GlRenderer::Copy(const Texture& from, Texture& to) {
    const GLuint source = SpotOf(from).texture, target = SpotOf(to).texture;
    GLuint second = 0;
    gl.GenFramebuffers(1, &second);
    gl.BindFramebuffer(GL_READ_FRAMEBUFFER, m_Reader);
    gl.FramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, source, 0);
    gl.BindFramebuffer(GL_DRAW_FRAMEBUFFER, second);
    gl.FramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target, 0);
    gl.Disable(GL_SCISSOR_TEST);
    gl.BlitFramebuffer(0, 0, from.Width(), from.Height(), 0, 0, to.Width(), to.Height(), GL_COLOR_BUFFER_BIT,
                       GL_NEAREST);
    gl.DeleteFramebuffers(1, &second);
    Changed(to);
}

// A picture from its beginning to its end

const GlRenderer::Canvas& GlRenderer::CanvasFor(int width, int height, bool isFine) {
    for (const auto& canvas : m_Canvases) {
        if (canvas.width == width && canvas.height == height && canvas.isFine == isFine) return canvas;
    }
    constexpr std::size_t kept = 4;  // the screen and the usual small pictures
    if (m_Canvases.size() >= kept) {
        const auto& oldest = m_Canvases.front();
        gl.DeleteFramebuffers(1, &oldest.framebuffer);
        gl.DeleteRenderbuffers(1, &oldest.color);
        gl.DeleteRenderbuffers(1, &oldest.stencil);
        m_Canvases.erase(m_Canvases.begin());
    }
    Canvas canvas{width, height, isFine};
    gl.GenFramebuffers(1, &canvas.framebuffer);
    gl.BindFramebuffer(GL_FRAMEBUFFER, canvas.framebuffer);
    const auto attach = [&](GLuint& buffer, GLenum format, GLenum place) {
        gl.GenRenderbuffers(1, &buffer);
        gl.BindRenderbuffer(GL_RENDERBUFFER, buffer);
        gl.RenderbufferStorageMultisample(GL_RENDERBUFFER, m_Samples, format, width, height);
        gl.FramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    if (isFine) attach(canvas.stencil, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    if (isFine && m_Samples > 0) attach(canvas.color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    m_Canvases.push_back(canvas);
    return m_Canvases.back();
}

void GlRenderer::Begin(int width, int height, float time, bool isFine, Texture* target) {
    m_Time = time;
    m_Calls = 0;
    m_Target = target;
    if (target) {
        m_TargetTexture = SpotOf(*target).texture;
    } else {
        if (!m_Picture || width != m_PictureWidth || height != m_PictureHeight) {
            if (!m_Picture) gl.GenTextures(1, &m_Picture);
            gl.BindTexture(GL_TEXTURE_2D, m_Picture);
            gl.TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
            SetSmooth(gl, false);
            m_PictureWidth = width;
            m_PictureHeight = height;
        }
        m_TargetTexture = m_Picture;
    }
    m_Canvas = &CanvasFor(width, height, isFine);
    gl.BindFramebuffer(GL_FRAMEBUFFER, m_Canvas->framebuffer);
    if (!m_Canvas->color) {
        gl.FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_TargetTexture, 0);
    }
    if (gl.CheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
        throw Error("The graphics card can't draw into a picture");
    }
    gl.Viewport(0, 0, width, height);
    gl.Disable(GL_DEPTH_TEST);
    gl.Disable(GL_CULL_FACE);
    gl.Disable(GL_STENCIL_TEST);
    gl.Disable(GL_SCISSOR_TEST);
    gl.ColorMask(true, true, true, true);
    gl.ClearColor(0, 0, 0, 0);
    gl.Clear(GL_COLOR_BUFFER_BIT);
    m_Shapes.clear();
    m_IsGround = !target && !isFine;
    m_Covered = 0;
}

void GlRenderer::Cover(const Color& color) {
    if (color.a >= 1) {
        m_Covered = DrawData::Bytes(color);
        gl.Disable(GL_SCISSOR_TEST);
        gl.ClearColor(color.r, color.g, color.b, 1);
        gl.Clear(GL_COLOR_BUFFER_BIT);
        return;
    }
    DrawData data;
    const std::uint32_t tint = DrawData::Bytes(color);
    for (const Vector3 corner : {Vector3{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}) {
        data.corners.push_back({corner, {0.5f, 0.5f}, tint, 0, 0, 0});
    }
    data.triangles = {0, 1, 2, 0, 2, 3};
    DrawData::Batch batch;
    batch.texture = Texture::White();
    batch.count = 6;
    data.batches.push_back(std::move(batch));
    View whole;
    whole.place = {0, 0, -1};
    whole.size = 1;
    whole.near = 0;
    whole.pixels = {1, 1};
    Draw(whole, data);
}

void GlRenderer::End() {
    if (m_Canvas->color) {
        gl.Disable(GL_SCISSOR_TEST);
        gl.BindFramebuffer(GL_READ_FRAMEBUFFER, m_Canvas->framebuffer);
        gl.BindFramebuffer(GL_DRAW_FRAMEBUFFER, m_Reader);
        gl.FramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_TargetTexture, 0);
        gl.BlitFramebuffer(0, 0, m_Canvas->width, m_Canvas->height, 0, 0, m_Canvas->width, m_Canvas->height,
                           GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }
    if (m_Target) Changed(*m_Target);
    m_Target = nullptr;
}

void GlRenderer::Show(int windowWidth, int windowHeight) {
    gl.Disable(GL_SCISSOR_TEST);
    gl.BindFramebuffer(GL_READ_FRAMEBUFFER, m_Reader);
    gl.FramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_Picture, 0);
    gl.BindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    const bool sameSize = windowWidth == m_PictureWidth && windowHeight == m_PictureHeight;
    // Windows have their lowest row first.
    gl.BlitFramebuffer(0, 0, m_PictureWidth, m_PictureHeight, 0, windowHeight, windowWidth, 0, GL_COLOR_BUFFER_BIT,
                       sameSize ? GL_NEAREST : GL_LINEAR);
}

// Drawing

std::vector<GlRenderer::Limits> GlRenderer::Resolve(const View& view, const DrawData& data) const {
    std::vector<Limits> all;
    all.reserve(data.clippings.size());
    for (std::size_t number = 0; number < data.clippings.size(); ++number) {
        const auto& clipping = data.clippings[number];
        Limits limits{0, 0, m_Canvas->width, m_Canvas->height, {}};
        if (clipping.outer >= 0) limits = all[clipping.outer];
        if (!clipping.isMask) {
            Vector3 corner[4];
            for (int i = 0; i < 4; ++i) corner[i] = view.ToScreen(clipping.corners[i]);
            const auto close = [](float a, float b) { return std::abs(a - b) < 0.5f; };
            const bool upright = close(corner[0].y, corner[1].y) && close(corner[1].x, corner[2].x) &&
                                 close(corner[2].y, corner[3].y) && close(corner[3].x, corner[0].x);
            if (upright) {
                const auto edge = [](float value) {
                    return static_cast<int>(std::lround(std::clamp(value, -1e6f, 1e6f)));
                };
                const auto [left, right] = std::minmax(corner[0].x, corner[2].x);
                const auto [low, high] = std::minmax(corner[0].y, corner[2].y);
                limits.left = std::max(limits.left, edge(left));
                limits.right = std::min(limits.right, edge(right));
                limits.top = std::max(limits.top, edge(m_Canvas->height - high));
                limits.bottom = std::min(limits.bottom, edge(m_Canvas->height - low));
                all.push_back(std::move(limits));
                continue;
            }
        }
        limits.shapes.push_back(static_cast<int>(number));
        all.push_back(std::move(limits));
    }
    return all;
}

bool GlRenderer::Apply(const Limits& limits, const std::array<float, 16>& view, const DrawData& data) {
    if (limits.left >= limits.right || limits.top >= limits.bottom) return false;
    if (limits.shapes != m_Shapes) {
        // Each shape raises the stencil by one where all outer ones have let it through.
        gl.Disable(GL_SCISSOR_TEST);
        gl.ClearStencil(0);
        gl.Clear(GL_STENCIL_BUFFER_BIT);
        gl.Enable(GL_STENCIL_TEST);
        gl.ColorMask(false, false, false, false);
        gl.StencilOp(GL_KEEP, GL_KEEP, GL_INCR);
        gl.Enable(GL_SAMPLE_ALPHA_TO_COVERAGE);
        Use(m_Mask, view);
        int depth = 0;
        for (const int number : limits.shapes) {
            const auto& shape = data.clippings[number];
            gl.StencilFunc(GL_EQUAL, depth++, 0xff);
            gl.BindTexture(GL_TEXTURE_2D, SpotOf(*shape.texture).texture);
            gl.DrawElements(GL_TRIANGLES, static_cast<GLsizei>(shape.count), GL_UNSIGNED_INT,
                            reinterpret_cast<const void*>(std::size_t(shape.first) * sizeof(std::uint32_t)));
        }
        gl.ColorMask(true, true, true, true);
        gl.StencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
        gl.Disable(GL_SAMPLE_ALPHA_TO_COVERAGE);
        m_Shapes = limits.shapes;
    }
    if (m_Shapes.empty()) {
        gl.Disable(GL_STENCIL_TEST);
    } else {
        gl.Enable(GL_STENCIL_TEST);
        gl.StencilFunc(GL_EQUAL, static_cast<GLint>(m_Shapes.size()), 0xff);
    }
    gl.Enable(GL_SCISSOR_TEST);
    gl.Scissor(limits.left, limits.top, limits.right - limits.left, limits.bottom - limits.top);
    return true;
}

void GlRenderer::Draw(const View& view, const DrawData& data) {
    if (data.batches.empty()) return;
    gl.ActiveTexture(GL_TEXTURE0);
    auto corners = data.corners;
    const auto calls = Plan(view, data, corners);
    // The shapes of clippings keep their places; behind them come all pieces in the order in which they are drawn.
    auto triangles = data.triangles;
    for (const auto& call : calls) {
        for (const auto& [first, count] : call.pieces) {
            triangles.insert(triangles.end(), data.triangles.begin() + first, data.triangles.begin() + first + count);
        }
    }
    gl.BindVertexArray(m_Array);
    gl.BindBuffer(GL_ARRAY_BUFFER, m_Corners);
    gl.BufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(DrawData::Corner)), corners.data(),
                  GL_STREAM_DRAW);
    gl.BindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_Triangles);
    gl.BufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size() * sizeof(std::uint32_t)),
                  triangles.data(), GL_STREAM_DRAW);

    const auto matrix = view.Matrix();
    const Still still =
        std::exchange(m_IsGround, false) ? FindStill(Fingerprints(calls, data, corners, matrix)) : Still();
    if (still.kept > 0) CopyGround(true);
    const auto limits = Resolve(view, data);
    const Limits whole{0, 0, m_Canvas->width, m_Canvas->height, {}};
    m_Shapes.clear();
    const DrawData::Batch* last = nullptr;
    const Program* used = nullptr;
    bool visible = true;
    std::size_t first = data.triangles.size(), number = 0;
    for (const auto& call : calls) {
        const auto& batch = *call.batch;
        std::size_t count = 0;
        for (const auto& piece : call.pieces) count += piece.second;
        const std::size_t start = std::exchange(first, first + count);
        if (still.toKeep > 0 && number == still.toKeep) {
            CopyGround(false);
            last = nullptr;
        }
        if (number++ < still.kept) continue;
        if (!last || batch.clipping != last->clipping) {
            visible = Apply(batch.clipping < 0 ? whole : limits[batch.clipping], matrix, data);
            used = nullptr;
        }
        last = &batch;
        if (!visible) continue;
        auto& program = call.isArea ? m_Area : m_Programs[static_cast<int>(batch.effect)];
        if (!program.id) program = Build(FragmentShader(batch.effect, gl.isEmbedded));
        if (std::exchange(used, &program) != &program) Use(program, matrix);
        if (program.values >= 0) gl.Uniform4fv(program.values, 3, &call.values[0].x);
        if (batch.isSolid) {
            gl.Disable(GL_BLEND);
        } else {
            gl.Enable(GL_BLEND);
        }
        switch (batch.blend) {
            case Blend::Normal:
                gl.BlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
                break;
            case Blend::Add:
                gl.BlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
                break;
            case Blend::Multiply:
                gl.BlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
                break;
        }
        gl.BindTexture(GL_TEXTURE_2D, call.texture);
        gl.BindSampler(0, call.smaller ? 0 : m_Near);
        gl.DrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_INT,
                        reinterpret_cast<const void*>(start * sizeof(std::uint32_t)));
        ++m_Calls;
    }
    if (still.toKeep > 0 && number == still.toKeep) CopyGround(false);
    gl.BindSampler(0, 0);
}

}  // namespace engine
