// What lies still at the bottom of the screen's picture, such as the backdrops of a stage, is kept as a picture. They
// are the largest things on the screen, and mostly nothing about them changes from frame to frame.
#include <algorithm>

#include "engine/draw/GlRenderer.h"

namespace engine {

namespace {

/// Further up nothing large lies still for long.
constexpr std::size_t MostCalls = 16;

class Fingerprint {
public:
    template <class T>
    void Add(const T& value) {
        const auto* bytes = reinterpret_cast<const unsigned char*>(&value);
        for (std::size_t i = 0; i < sizeof value; ++i) m_Sum = (m_Sum ^ bytes[i]) * 0x100000001B3u;
    }
    std::uint64_t Sum() const { return m_Sum; }

private:
    std::uint64_t m_Sum = 0xCBF29CE484222325u;
};

}  // namespace

/// Of the first calls, as long as they are of a kind that can lie still. Any change to what they draw changes them.
std::vector<std::uint64_t> GlRenderer::Fingerprints(const std::vector<Call>& calls, const DrawData& data,
                                                    const std::vector<DrawData::Corner>& corners,
                                                    const std::array<float, 16>& view) const {
    std::vector<std::uint64_t> all;
    Fingerprint sum;
    sum.Add(view);
    sum.Add(m_Canvas->width);
    sum.Add(m_Canvas->height);
    sum.Add(m_Covered);
    for (const Call& call : calls) {
        if (all.size() == MostCalls || call.batch->clipping >= 0 || call.batch->effect != Effect::Plain) break;
        sum.Add(call.texture);
        sum.Add(call.changes);
        sum.Add(call.smaller);
        sum.Add(call.isArea);
        sum.Add(call.batch->isSolid);
        sum.Add(call.batch->blend);
        for (const auto& [first, count] : call.pieces) {
            for (std::uint32_t i = first; i < first + count; ++i) sum.Add(corners[data.triangles[i]]);
        }
        all.push_back(sum.Sum());
    }
    return all;
}

GlRenderer::Still GlRenderer::FindStill(std::vector<std::uint64_t> calls) {
    const auto sameAs = [&calls](const std::vector<std::uint64_t>& others) {
        return static_cast<std::size_t>(std::ranges::mismatch(calls, others).in1 - calls.begin());
    };
    Still still;
    const std::size_t same = sameAs(m_Ground.last);
    const std::size_t lasting = std::min(same, std::exchange(m_Ground.same, same));
    const std::size_t known = m_Ground.calls.size();
    if (known > 0 && sameAs(m_Ground.calls) == known) still.kept = known;
    if (lasting > still.kept) {
        still.toKeep = lasting;
        m_Ground.calls.assign(calls.begin(), calls.begin() + static_cast<std::ptrdiff_t>(lasting));
    }
    m_Ground.last = std::move(calls);
    return still;
}

void GlRenderer::CopyGround(bool isKept) {
    if (m_Ground.width != m_Canvas->width || m_Ground.height != m_Canvas->height) {
        if (!m_Ground.texture) gl.GenTextures(1, &m_Ground.texture);
        gl.BindTexture(GL_TEXTURE_2D, m_Ground.texture);
        m_Ground.width = m_Canvas->width;
        m_Ground.height = m_Canvas->height;
        gl.TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, m_Ground.width, m_Ground.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                      nullptr);
        SetSmooth(gl, false);
    }
    gl.BindFramebuffer(GL_FRAMEBUFFER, m_Reader);
    gl.FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_Ground.texture, 0);
    gl.BindFramebuffer(GL_READ_FRAMEBUFFER, isKept ? m_Reader : m_Canvas->framebuffer);
    gl.BindFramebuffer(GL_DRAW_FRAMEBUFFER, isKept ? m_Canvas->framebuffer : m_Reader);
    gl.Disable(GL_SCISSOR_TEST);
    gl.BlitFramebuffer(0, 0, m_Ground.width, m_Ground.height, 0, 0, m_Ground.width, m_Ground.height,
                       GL_COLOR_BUFFER_BIT, GL_NEAREST);
    gl.BindFramebuffer(GL_FRAMEBUFFER, m_Canvas->framebuffer);
}

}  // namespace engine
