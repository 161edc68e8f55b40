#include "engine/ui/Triangle.h"

#include "engine/scene/Object.h"

namespace engine {

void Triangle::Draw(DrawList& list) {
    const Rect& a = Area().Local();
    const Vector2 low = a.Min(), high = a.Max(), middle = a.Centre();
    Vector3 corners[3];
    switch (way) {
        case Way::Down:
            corners[0] = Vector2{low.x, high.y}, corners[1] = high, corners[2] = Vector2{middle.x, low.y};
            break;
        case Way::Up:
            corners[0] = low, corners[1] = Vector2{middle.x, high.y}, corners[2] = Vector2{high.x, low.y};
            break;
        case Way::Left:
            corners[0] = Vector2{high.x, low.y}, corners[1] = Vector2{low.x, middle.y}, corners[2] = high;
            break;
        case Way::Right:
            corners[0] = low, corners[1] = Vector2{low.x, high.y}, corners[2] = Vector2{high.x, middle.y};
            break;
    }
    const Vertex vertices[] = {{corners[0], {}, {}}, {corners[1], {}, {}}, {corners[2], {}, {}}};
    const std::uint32_t triangle[] = {0, 1, 2};
    list.Mesh(Place(), vertices, triangle, Texture::White(), Looks());
}

void Triangle::CopyTo(engine::Object& other) const {
    auto& copy = other.Add<Triangle>();
    CopyBasics(copy);
    copy.way = way;
}

}  // namespace engine
