#include "engine/draw/Shaders.h"

namespace engine {

namespace {

std::string Head(bool embedded) {
    return embedded ? "#version 300 es\nprecision highp float;\nprecision highp int;\n" : "#version 330 core\n";
}

constexpr const char* Corners = R"(
in vec3 a_Place;
in vec2 a_Uv;
in vec4 a_Tint;
in vec4 a_Accent;
in vec2 a_Amount;
uniform mat4 u_View;
out vec2 v_Uv;
out vec4 v_Tint;
out vec4 v_Accent;
out vec2 v_Amount;
void main() {
    gl_Position = u_View * vec4(a_Place, 1.0);
    gl_Position.y = -gl_Position.y;  // pictures are kept with their top row first
    v_Uv = a_Uv;
    v_Tint = vec4(a_Tint.rgb * a_Tint.a, a_Tint.a);
    v_Accent = a_Accent;
    v_Amount = a_Amount;
}
)";

constexpr const char* Common = R"(
in vec2 v_Uv;
in vec4 v_Tint;
in vec4 v_Accent;
in vec2 v_Amount;
uniform sampler2D u_Texture;
uniform vec4 u_Values[3];
uniform float u_Time;
out vec4 o_Color;
vec4 Picture() { return texture(u_Texture, v_Uv, -0.5) * v_Tint; }
void Show(vec4 color) { o_Color = vec4(min(color.rgb * (1.0 + v_Amount.y), vec3(color.a)), color.a); }
)";

/// Soft spots, the same on each card: no sine, whose last digits differ between drivers.
constexpr const char* Noise = R"(
float Spot(ivec2 at) {
    uint h = uint(at.x) * 0x9E3779B1u ^ uint(at.y) * 0x85EBCA77u;
    h = (h ^ (h >> 15)) * 0x2C1B3C6Du;
    h = (h ^ (h >> 12)) * 0x297A2D39u;
    return float((h ^ (h >> 15)) & 0xFFFFu) / 65535.0;
}
float Spots(vec2 at) {
    vec2 cell = floor(at), f = at - cell;
    ivec2 c = ivec2(cell);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(Spot(c), Spot(c + ivec2(1, 0)), f.x), mix(Spot(c + ivec2(0, 1)), Spot(c + ivec2(1, 1)), f.x), f.y);
}
)";

const char* Body(Effect effect) {
    switch (effect) {
        case Effect::Plain:
            return "void main() { Show(Picture()); }";
        case Effect::Grey:
            return R"(
void main() {
    vec4 c = Picture();
    Show(vec4(mix(c.rgb, vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), v_Amount.x), c.a));
})";
        case Effect::Outline:
            return R"(
float Solid(vec2 uv) {
    vec2 inside = step(u_Values[0].xy, uv) * step(uv, u_Values[0].zw);
    return texture(u_Texture, uv).a * inside.x * inside.y;
}
void main() {
    vec2 pixel = v_Amount.x * 8.0 / vec2(textureSize(u_Texture, 0));
    float edge = 0.0;
    for (int i = 0; i < 16; ++i) {
        float angle = float(i) * 0.39269908;
        edge = max(edge, Solid(v_Uv + vec2(cos(angle), sin(angle)) * pixel));
    }
    float here = Solid(v_Uv);
    vec4 c = here > 0.0 ? Picture() : vec4(0.0);
    edge = max(edge, here) * v_Accent.a * v_Tint.a;
    Show(c + vec4(v_Accent.rgb, 1.0) * edge * (1.0 - c.a));
})";
        case Effect::Dissolve:
            return R"(
void main() {
    vec4 c = Picture();
    vec2 at = (v_Uv - u_Values[0].xy) / (u_Values[0].zw - u_Values[0].xy);
    vec2 size = vec2(textureSize(u_Texture, 0)) * (u_Values[0].zw - u_Values[0].xy);
    at *= size / min(size.x, size.y);
    float left = Spots(at * 9.0) * 0.65 + Spots(at * 23.0) * 0.35 - (v_Amount.x * 1.16 - 0.08);
    float burning = smoothstep(0.08, 0.05, left);
    c.rgb = mix(c.rgb, v_Accent.rgb * c.a, burning * v_Accent.a);
    Show(c * smoothstep(0.0, 0.02, left));
})";
        case Effect::Flash:
            return R"(
void main() {
    vec4 c = Picture();
    Show(vec4(mix(c.rgb, v_Accent.rgb * c.a, v_Amount.x * v_Accent.a), c.a));
})";
        case Effect::Hologram:
            return R"(
void main() {
    vec4 c = Picture();
    float light = 0.4 + 0.75 * dot(c.rgb, vec3(0.3, 0.59, 0.11)) / max(c.a, 0.001);
    float line = 0.3 * step(0.5, fract(gl_FragCoord.y / 6.0 + u_Time * 1.5));
    // Hardly see-through: a figure's parts lie over each other.
    vec4 shadow = vec4(mix(v_Accent.rgb * light, vec3(1.0), line * light), 1.0) * c.a * 0.9;
    Show(mix(c, shadow, v_Amount.x));
})";
        case Effect::Silhouette:
            return R"(
void main() {
    vec4 c = Picture();
    Show(mix(c, vec4(v_Accent.rgb, 1.0) * (v_Accent.a * c.a), v_Amount.x));
})";
        case Effect::Shine:
            return R"(
void main() {
    vec4 c = Picture();
    vec2 at = (v_Uv - u_Values[0].xy) / (u_Values[0].zw - u_Values[0].xy);
    float away = abs(at.x + at.y * 0.35 - (v_Amount.x * 1.75 - 0.2));
    float band = step(away, 0.09) + step(abs(away - 0.13), 0.015);
    Show(vec4(mix(c.rgb, v_Accent.rgb * c.a, band * 0.55 * v_Accent.a), c.a));
})";
        case Effect::Hole:
            return R"(
float Away(vec4 circle) { return circle.z > 0.0 ? length(v_Uv - circle.xy) - circle.z : 1e5; }
void main() {
    float kind = u_Values[0].x, line = u_Values[0].w, away;
    if (kind < 0.5) {
        away = min(Away(u_Values[1]), Away(u_Values[2]));
    } else {
        float corner = kind < 1.5 ? 0.0 : min(u_Values[0].y, min(u_Values[1].z, u_Values[1].w) / 2.0);
        vec2 over = abs(v_Uv - u_Values[1].xy) - u_Values[1].zw / 2.0 + corner;
        away = length(max(over, 0.0)) + min(max(over.x, over.y), 0.0) - corner;
    }
    away -= u_Values[0].z;
    float onLine = step(0.01, line) * (1.0 - smoothstep(line - 1.0, line + 1.0, away));
    vec4 bright = vec4(v_Accent.rgb, 1.0) * min(v_Tint.a * 2.0, 1.0);  // nothing shines through the line
    Show(mix(v_Tint, bright, onLine) * smoothstep(-1.0, 1.0, away));
})";
        case Effect::Ring:
            return R"(
void main() {
    float away = abs(length(v_Uv) - v_Amount.x), width = 0.03 + 0.05 * v_Amount.x;
    float soft = max(fwidth(length(v_Uv)), 0.0001);
    float ring = smoothstep(width + soft, width, away) * (1.0 - smoothstep(0.75, 1.0, v_Amount.x));
    Show(v_Tint * ring * step(0.0, v_Amount.x));
})";
    }
    return "";
}

}  // namespace

std::string VertexShader(bool embedded) {
    return Head(embedded) + Corners;
}

std::string FragmentShader(Effect effect, bool embedded) {
    return Head(embedded) + Common + (effect == Effect::Dissolve ? Noise : "") + Body(effect);
}

std::string AreaShader(bool embedded) {
    return Head(embedded) + Common + "void main() { Show(v_Tint); }";
}

std::string MaskShader(bool embedded, bool soft) {
    return Head(embedded) + Common +
           (soft ? "void main() { float a = texture(u_Texture, v_Uv).a; if (a < 0.1) discard; o_Color = vec4(a); }"
                 : "void main() { if (texture(u_Texture, v_Uv).a < 0.5) discard; o_Color = vec4(1.0); }");
}

}  // namespace engine
