#include "engine/art/Path.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <iterator>
#include <limits>

#include "engine/core/Error.h"

namespace engine {
namespace {

/// Walks over the text, gathers the clean outline and the points it passes.
class PathReader {
public:
    explicit PathReader(std::string_view text) : m_Rest(text) {}

    Path Read() {
        while (SkipBlanks()) {
            const char command = m_Rest.front();
            m_Rest.remove_prefix(1);
            if (m_Path.svg.empty() && command != 'M' && command != 'O') throw Error("A path begins with M or O");
            Run(command);
            // Further numbers repeat the command, and after M they are lines.
            while (command != 'Z' && AtNumber()) Run(command == 'M' ? 'L' : command);
        }
        if (m_Path.svg.empty()) throw Error("The path is missing");
        m_Path.extent = {m_Left, m_Top, m_Right - m_Left, m_Bottom - m_Top};
        return std::move(m_Path);
    }

private:
    bool SkipBlanks() {
        while (!m_Rest.empty() && (m_Rest.front() == ' ' || m_Rest.front() == ',')) m_Rest.remove_prefix(1);
        return !m_Rest.empty();
    }
    bool AtNumber() {
        return SkipBlanks() &&
               (m_Rest.front() == '-' || m_Rest.front() == '.' || (m_Rest.front() >= '0' && m_Rest.front() <= '9'));
    }
    float Number() {
        if (!AtNumber()) throw Error("A number is missing in the path");
        float value = 0;
        const auto [end, problem] = std::from_chars(m_Rest.data(), m_Rest.data() + m_Rest.size(), value);
        if (problem != std::errc()) throw Error("A number in the path can't be read");
        m_Rest.remove_prefix(end - m_Rest.data());
        return value;
    }
    Vector2 Point() {
        const float x = Number();
        return {x, Number()};
    }

    void Pass(Vector2 p) {
        m_Left = std::min(m_Left, p.x);
        m_Right = std::max(m_Right, p.x);
        m_Top = std::min(m_Top, p.y);
        m_Bottom = std::max(m_Bottom, p.y);
    }
    void Reach(Vector2 p) {
        Pass(p);
        m_At = p;
    }
    template <class... Args>
    void Write(fmt::string_view format, const Args&... args) {
        fmt::vformat_to(std::back_inserter(m_Path.svg), format, fmt::make_format_args(args...));
    }

    void Run(char command) {
        switch (command) {
            case 'M': {
                Reach(Point());
                m_Start = m_At;
                Write("M{:g} {:g}", m_At.x, m_At.y);
                break;
            }
            case 'L': {
                Reach(Point());
                Write("L{:g} {:g}", m_At.x, m_At.y);
                break;
            }
            case 'C': {
                const Vector2 from = m_At, a = Point(), b = Point(), to = Point();
                Curve(from, a, b, to);
                Write("C{:g} {:g} {:g} {:g} {:g} {:g}", a.x, a.y, b.x, b.y, to.x, to.y);
                break;
            }
            case 'Q': {
                const Vector2 from = m_At, a = Point(), to = Point();
                Curve(from, from + (a - from) * (2 / 3.0f), to + (a - to) * (2 / 3.0f), to);
                Write("Q{:g} {:g} {:g} {:g}", a.x, a.y, to.x, to.y);
                break;
            }
            case 'A': {
                const Vector2 from = m_At, radii = Point();
                const float turn = Number(), large = Number(), clockwise = Number();
                const Vector2 to = Point();
                if ((large != 0 && large != 1) || (clockwise != 0 && clockwise != 1)) {
                    throw Error("The two switches of an arc are 0 or 1");
                }
                Arc(from, radii, turn, large == 1, clockwise == 1, to);
                Write("A{:g} {:g} {:g} {:g} {:g} {:g} {:g}", radii.x, radii.y, turn, large, clockwise, to.x, to.y);
                break;
            }
            case 'O': {
                const Vector2 c = Point(), r = Point();
                if (r.x <= 0 || r.y <= 0) throw Error("An ellipse needs two radii above 0");
                Pass(c - r);
                Pass(c + r);
                Write("M{0:g} {1:g}A{2:g} {3:g} 0 1 1 {4:g} {1:g}A{2:g} {3:g} 0 1 1 {0:g} {1:g}Z", c.x - r.x, c.y, r.x,
                      r.y, c.x + r.x);
                m_At = m_Start = {c.x - r.x, c.y};
                break;
            }
            case 'Z': {
                m_At = m_Start;
                Write("Z");
                break;
            }
            default:
                throw Error(fmt::format("\"{}\" is no command of a path (M L C Q A Z O)", command));
        }
    }

    void Curve(Vector2 from, Vector2 a, Vector2 b, Vector2 to) {
        constexpr int steps = 16;
        for (int i = 1; i < steps; ++i) {
            const float t = float(i) / steps, u = 1 - t;
            Pass(from * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + to * (t * t * t));
        }
        Reach(to);
    }

    void Arc(Vector2 from, Vector2 radii, float turn, bool large, bool clockwise, Vector2 to) {
        float rx = std::abs(radii.x), ry = std::abs(radii.y);
        if (rx > 0 && ry > 0 && !(from == to)) {
            const float c = std::cos(turn * Pi / 180), s = std::sin(turn * Pi / 180);
            const Vector2 half = (from - to) / 2;
            const Vector2 p{c * half.x + s * half.y, c * half.y - s * half.x};
            const float reach = (p.x * p.x) / (rx * rx) + (p.y * p.y) / (ry * ry);
            if (reach > 1) {
                rx *= std::sqrt(reach);
                ry *= std::sqrt(reach);
            }
            const float below = rx * rx * p.y * p.y + ry * ry * p.x * p.x;
            float f = std::sqrt(std::max(0.0f, rx * rx * ry * ry / below - 1));
            if (large == clockwise) f = -f;
            const Vector2 centre{f * rx * p.y / ry, -f * ry * p.x / rx};
            const Vector2 middle = (from + to) / 2 + Vector2{c * centre.x - s * centre.y, s * centre.x + c * centre.y};
            const float begin = std::atan2((p.y - centre.y) / ry, (p.x - centre.x) / rx);
            float sweep = std::atan2((-p.y - centre.y) / ry, (-p.x - centre.x) / rx) - begin;
            if (clockwise && sweep < 0) sweep += 2 * Pi;
            if (!clockwise && sweep > 0) sweep -= 2 * Pi;
            constexpr int steps = 32;
            for (int i = 1; i < steps; ++i) {
                const float a = begin + sweep * i / steps, x = rx * std::cos(a), y = ry * std::sin(a);
                Pass(middle + Vector2{c * x - s * y, s * x + c * y});
            }
        }
        Reach(to);
    }

    static constexpr float Far = std::numeric_limits<float>::max();
    std::string_view m_Rest;
    Path m_Path;
    Vector2 m_At, m_Start;
    float m_Left = Far, m_Top = Far, m_Right = -Far, m_Bottom = -Far;
};

}  // namespace

Path Path::Parse(std::string_view text) {
    return PathReader(text).Read();
}

}  // namespace engine
