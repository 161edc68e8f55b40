#include "engine/stage/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Ease.h"
#include "engine/scene/Object.h"
#include "engine/ui/Ui.h"

namespace engine {

namespace {

float Any(Particles::Range range) {
    return RandomOf(RandomStream::Pictures).Range(range.from, std::max(range.from, range.to));
}

Vector2 Way(float degrees) {
    return {std::cos(degrees * Pi / 180), std::sin(degrees * Pi / 180)};
}

}  // namespace

void Particles::Enabled() {
    if (playsAtOnce) Play();
}

void Particles::Disabled() {
    m_EachFrame.reset();
    m_Pieces.clear();
}

void Particles::Play() {
    if (!IsAwake() || !Screen::IsSeen() || pictures.empty()) return;
    m_Left = duration > 0 ? duration : 1e9;
    m_Due = burst;  // once it stands where it belongs: an effect is placed after it has been switched on
    if (!m_EachFrame) m_EachFrame = Application::The().During(Phase::Particles, [this] { Advance(); });
}

void Particles::Emit() {
    if (static_cast<int>(m_Pieces.size()) >= limit) return;
    Random& random = RandomOf(RandomStream::Pictures);
    const Affine& world = Owner().World();
    const Vector2 from{random.Range(-area.x / 2, area.x / 2), random.Range(-area.y / 2, area.y / 2)};
    const Vector2 way = Way(angle + random.Range(-spread / 2, spread / 2)) * Any(speed);
    m_Pieces.push_back({world.Point(from), world.Direction(way), 0, std::max(Any(life), 0.01f),
                        Any(size) * world.y.Length(), spin.to > spin.from ? random.Range(0.0f, 360.0f) : 0, Any(spin),
                        random.Range(0, static_cast<int>(pictures.size()))});
}

void Particles::Advance() {
    const float step = Application::The().Clock().Delta(clock);
    const Vector3 pull = Owner().World().Direction(gravity);
    const float kept = std::exp(-drag * step);
    for (Piece& piece : m_Pieces) {
        piece.age += step;
        piece.speed = piece.speed * kept + pull * step;
        piece.place = piece.place + piece.speed * step;
        piece.turn += piece.spin * step;
    }
    std::erase_if(m_Pieces, [](const Piece& piece) { return piece.age >= piece.life; });
    if (m_Left > 0) {
        m_Due += std::min<double>(step, m_Left) * rate;
        m_Left -= step;
    }
    for (; m_Due >= 1; --m_Due) Emit();
    if (m_Pieces.empty() && m_Left <= 0) m_EachFrame.reset();
}

void Particles::Draw(DrawList& list) {
    const Object* target = attractor.Get();
    for (const Piece& piece : m_Pieces) {
        const auto sprite = engine::Get<Ui>().Picture(pictures[static_cast<std::size_t>(piece.picture)]);
        if (!sprite) continue;
        const float time = piece.age / piece.life;
        Vector3 place = piece.place;
        float turn = piece.turn;
        if (target) {
            // First out, then all the way home.
            constexpr float out = 0.3f;
            const float home = Eased(Ease::InOutQuad, std::clamp((time - out) / (1 - out), 0.0f, 1.0f));
            place = Lerp(place, target->WorldPosition(), home);
        } else if (along) {
            turn += std::atan2(piece.speed.y, piece.speed.x) * 180 / Pi;
        }
        const float height = piece.size * Lerp(1.0f, grow, time) / std::max(sprite->Size().y, 1e-3f);
        const Affine world = Affine::From(place, Quaternion::Euler({0, 0, turn}), {height, height, 1});
        engine::Look look = Looks();
        look.tint = Lerp(color, last, time);
        list.Picture(world, Rect::Around({}, sprite->Size()), *sprite, look);
    }
}

void Trail::Enabled() {
    if (!Screen::IsSeen()) return;
    m_EachFrame = Application::The().During(Phase::Particles, [this] {
        const double now = Application::The().Clock().Time();
        std::erase_if(m_Points, [&](const Point& point) { return point.time < now - life; });
        const Vector3 place = Owner().WorldPosition();
        if (m_Points.empty() || !(m_Points.back().place == place)) m_Points.push_back({place, now});
    });
}

void Trail::Disabled() {
    m_EachFrame.reset();
    m_Points.clear();
}

void Trail::DrawRibbon(DrawList& list, float wide, const engine::Color& tint) const {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> triangles;
    const float half = wide * Owner().World().y.Length() / 2;
    for (std::size_t i = 0; i < m_Points.size(); ++i) {
        const Vector3 way = m_Points[std::min(i + 1, m_Points.size() - 1)].place - m_Points[i > 0 ? i - 1 : 0].place;
        const float length = std::max(std::hypot(way.x, way.y), 1e-4f);
        // It begins as a point and is widest at the object.
        const float part = static_cast<float>(i) / static_cast<float>(m_Points.size() - 1);
        const Vector3 side = Vector3{-way.y, way.x} * (half * part / length);
        const auto first = static_cast<std::uint32_t>(vertices.size());
        vertices.push_back({m_Points[i].place + side, {0, 0}, tint});
        vertices.push_back({m_Points[i].place - side, {0, 1}, tint});
        if (i == 0) continue;
        for (const std::uint32_t corner : {first - 2, first - 1, first, first, first - 1, first + 1}) {
            triangles.push_back(corner);
        }
    }
    list.Mesh(Affine(), vertices, triangles, Texture::White(), engine::Look());
}

void Trail::Draw(DrawList& list) {
    if (m_Points.size() < 3) return;
    if (edge.a > 0) DrawRibbon(list, width + 2 * border, edge);
    DrawRibbon(list, width, color);
}

void Backdrop::Show(const std::string& key) {
    m_Key = key;
    m_Sprite = nullptr;
}

void Backdrop::Draw(DrawList& list) {
    if (!m_Sprite && (m_Sprite = engine::Get<Ui>().Picture(m_Key))) {
        m_Sprite->texture->SetMipmaps(false);  // it is large, and always shown in about its own size
    }
    if (!m_Sprite) return;
    const Vector2 seen = engine::Get<Screen>().Units() / UnitsPerWorld;  // that far from it, nothing is seen any more
    const Affine world = Place();
    const Vector2 size = m_Sprite->Size();
    const float wide = size.x * world.x.Length();
    if (wide < 1e-3f) return;
    const Rect& region = m_Sprite->region;
    const Sprite top({}, m_Sprite->texture, {region.x, region.y + 0.5f, region.width, 0.01f}),
        bottom({}, m_Sprite->texture, {region.x, region.y + region.height - 0.5f, region.width, 0.01f});
    const float more = seen.y / world.y.Length(), half = size.y / 2;
    const int first = static_cast<int>(std::ceil((-seen.x - world.place.x) / wide - 0.5f)),
              last = static_cast<int>(std::floor((seen.x - world.place.x) / wide + 0.5f));
    for (int i = first; i <= last; ++i) {
        Affine copy = world;
        copy.place.x += static_cast<float>(i) * wide;
        if (i % 2 != 0) copy.x = -copy.x;
        list.Picture(copy, Rect::Around({}, size), *m_Sprite, Looks());
        if (goesOnUp) list.Picture(copy, {-size.x / 2, half, size.x, more}, top, Looks());
        if (goesOnDown) list.Picture(copy, {-size.x / 2, -half - more, size.x, more}, bottom, Looks());
    }
}

void Backdrop::CopyTo(engine::Object& other) const {
    auto& copy = other.Add<Backdrop>();
    CopyBasics(copy);
    copy.goesOnUp = goesOnUp;
    copy.goesOnDown = goesOnDown;
    copy.Show(m_Key);
}

}  // namespace engine
