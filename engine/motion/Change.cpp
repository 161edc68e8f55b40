#include <algorithm>
#include <cmath>

#include "engine/motion/Motion.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Object.h"

/// What tweens can change.
namespace engine {

namespace {

/// Changes one value. `shape` says what it is when part `done` of the way from the start value has been made.
template <class T, class Get, class Set, class Shape>
class Change : public motion::Motion {
public:
    Change(Get get, Set set, Shape shape) : m_Get(std::move(get)), m_Set(std::move(set)), m_Shape(std::move(shape)) {}

protected:
    void Begin() override { m_From = m_Get(); }
    void Show(float done) override { m_Set(m_Shape(m_From, done, relative)); }
    void Reset() override { Show(0); }

private:
    Get m_Get;
    Set m_Set;
    Shape m_Shape;
    T m_From{};
};

template <class T>
T Between(const T& from, const T& to, float done) {
    if constexpr (std::is_same_v<T, int>) {
        return static_cast<int>(std::lround(from + (static_cast<double>(to) - from) * done));
    } else {
        return Lerp(from, to, done);
    }
}

template <class T>
T Sum(const T& a, const T& b) {
    if constexpr (std::is_same_v<T, Color>) {
        return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a};
    } else {
        return a + b;
    }
}

template <class T>
auto Towards(T to) {
    return
        [to](const T& from, float done, bool relative) { return Between(from, relative ? Sum(from, to) : to, done); };
}

template <class T, class Get, class Set, class Shape>
std::shared_ptr<motion::Motion> Make(const TweenOwner& owner, float seconds, Get get, Set set, Shape shape) {
    auto change = std::make_shared<Change<T, Get, Set, Shape>>(std::move(get), std::move(set), std::move(shape));
    change->owner = owner.Get();
    change->hasOwner = owner.Exists();
    change->length = std::max(seconds, 0.0f);
    return change;
}

/// The object that the owner is, or that it is a part of. Null once it is gone: then the tween never begins.
Object* ObjectOf(const TweenOwner& owner) {
    Tracked* tracked = owner.Get().Get();
    if (const auto* component = CastTo<Component>(tracked)) return &component->Owner();
    auto* object = CastTo<Object>(tracked);
    if (!object && (tracked || !owner.Exists())) throw Error("Only objects can be moved, turned and scaled");
    return object;
}

template <class Shape>
auto Position(const TweenOwner& owner, float seconds, Shape shape) {
    Object* object = ObjectOf(owner);
    return Make<Vector3>(
        owner, seconds, [object] { return object->Position(); }, [object](Vector3 to) { object->SetPosition(to); },
        std::move(shape));
}

template <class Shape>
auto WorldPosition(const TweenOwner& owner, float seconds, Shape shape) {
    Object* object = ObjectOf(owner);
    return Make<Vector3>(
        owner, seconds, [object] { return object->WorldPosition(); },
        [object](Vector3 to) { object->SetWorldPosition(to); }, std::move(shape));
}

template <float Vector3::*axis>
auto PositionOn(const TweenOwner& owner, float to, float seconds) {
    Object* object = ObjectOf(owner);
    const auto set = [object](float value) {
        Vector3 place = object->Position();
        place.*axis = value;
        object->SetPosition(place);
    };
    return Make<float>(
        owner, seconds, [object] { return object->Position().*axis; }, set, Towards(to));
}

template <float Vector3::*axis>
auto WorldPositionOn(const TweenOwner& owner, float to, float seconds) {
    Object* object = ObjectOf(owner);
    const auto set = [object](float value) {
        Vector3 place = object->WorldPosition();
        place.*axis = value;
        object->SetWorldPosition(place);
    };
    return Make<float>(
        owner, seconds, [object] { return object->WorldPosition().*axis; }, set, Towards(to));
}

template <class Shape>
auto Rotation(const TweenOwner& owner, float seconds, Shape shape) {
    Object* object = ObjectOf(owner);
    return Make<Quaternion>(
        owner, seconds, [object] { return object->Rotation(); }, [object](Quaternion to) { object->SetRotation(to); },
        std::move(shape));
}

auto Turned(Vector3 degrees) {
    return [to = Quaternion::Euler(degrees)](const Quaternion& from, float done, bool relative) {
        return Quaternion::Slerp(from, relative ? from * to : to, done);
    };
}

auto Arcs(Vector3 to, float height, int count) {
    return [=](const Vector3& from, float done, bool relative) {
        Vector3 place = Lerp(from, relative ? from + to : to, done);
        const float arcs = std::clamp(done, 0.0f, 1.0f) * static_cast<float>(std::max(count, 1));
        const float arc = arcs - std::floor(arcs);
        place.y += 4 * height * arc * (1 - arc);
        return place;
    };
}

/// A smooth line through points, measured in straight pieces so that it can be walked evenly.
class Line {
public:
    explicit Line(std::vector<Vector3> points) : m_Points(std::move(points)) {
        constexpr int pieces = 10;
        m_Walked.push_back({m_Points.front(), 0});
        for (std::size_t i = 0; i + 1 < m_Points.size(); ++i) {
            for (int piece = 1; piece <= pieces; ++piece) {
                const Vector3 place = At(i, static_cast<float>(piece) / pieces);
                m_Walked.push_back({place, m_Walked.back().way + (place - m_Walked.back().place).Length()});
            }
        }
    }

    Vector3 Walk(float done) const {
        const float way = std::clamp(done, 0.0f, 1.0f) * m_Walked.back().way;
        const auto after = std::lower_bound(m_Walked.begin(), m_Walked.end(), way,
                                            [](const Step& step, float way) { return step.way < way; });
        if (after == m_Walked.begin()) return after->place;
        const Step& before = *(after - 1);
        return Lerp(before.place, after->place, (way - before.way) / (after->way - before.way));
    }

private:
    struct Step {
        Vector3 place;
        float way;
    };

    /// Between the point i and the next; the points around them say how it bends.
    Vector3 At(std::size_t i, float t) const {
        const Vector3 &b = m_Points[i], &c = m_Points[i + 1];
        const Vector3 a = i > 0 ? m_Points[i - 1] : b, d = i + 2 < m_Points.size() ? m_Points[i + 2] : c;
        return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) *
               0.5f;
    }

    std::vector<Vector3> m_Points;
    std::vector<Step> m_Walked;
};

auto Along(std::vector<Vector3> points) {
    return [points = std::move(points), line = std::shared_ptr<const Line>()](const Vector3& from, float done,
                                                                              bool relative) mutable {
        if (!line) {
            for (Vector3& point : points) point = relative ? point + from : point;
            points.insert(points.begin(), from);
            line = std::make_shared<Line>(std::move(points));
        }
        return line->Walk(done);
    };
}

/// How far out a punch is, from -1 to 1.
auto Swing(float seconds, float vibrato, float elasticity) {
    const float swings = std::max(std::round(vibrato * seconds), 2.0f);
    return [=](float done) {
        if (done <= 0 || done >= 1) return 0.0f;
        const float out = std::sin(Pi * swings * done) * (1 - done);
        return out < 0 ? out * elasticity : out;
    };
}

}  // namespace

Tween Tween::Move(TweenOwner object, Vector3 to, float seconds) {
    return Tween(Position(object, seconds, Towards(to)));
}
Tween Tween::MoveX(TweenOwner object, float to, float seconds) {
    return Tween(PositionOn<&Vector3::x>(object, to, seconds));
}
Tween Tween::MoveY(TweenOwner object, float to, float seconds) {
    return Tween(PositionOn<&Vector3::y>(object, to, seconds));
}
Tween Tween::MoveZ(TweenOwner object, float to, float seconds) {
    return Tween(PositionOn<&Vector3::z>(object, to, seconds));
}
Tween Tween::MoveWorld(TweenOwner object, Vector3 to, float seconds) {
    return Tween(WorldPosition(object, seconds, Towards(to)));
}
Tween Tween::MoveWorldX(TweenOwner object, float to, float seconds) {
    return Tween(WorldPositionOn<&Vector3::x>(object, to, seconds));
}
Tween Tween::MoveWorldY(TweenOwner object, float to, float seconds) {
    return Tween(WorldPositionOn<&Vector3::y>(object, to, seconds));
}
Tween Tween::Scale(TweenOwner owner, Vector3 to, float seconds) {
    Object* object = ObjectOf(owner);
    return Tween(Make<Vector3>(
        owner, seconds, [object] { return object->Scale(); }, [object](Vector3 to) { object->SetScale(to); },
        Towards(to)));
}

Tween Tween::Rotate(TweenOwner object, Vector3 degrees, float seconds) {
    return Tween(Rotation(object, seconds, Turned(degrees)));
}

Tween Tween::Spin(TweenOwner owner, Vector3 degrees, float seconds) {
    Object* object = ObjectOf(owner);
    return Tween(Make<Vector3>(
        owner, seconds, [object] { return object->Rotation().ToEuler(); },
        [object](Vector3 to) { object->SetEuler(to); }, Towards(degrees)));
}

Tween Tween::Jump(TweenOwner object, Vector3 to, float height, int count, float seconds) {
    return Tween(Position(object, seconds, Arcs(to, height, count)));
}
Tween Tween::JumpWorld(TweenOwner object, Vector3 to, float height, int count, float seconds) {
    return Tween(WorldPosition(object, seconds, Arcs(to, height, count)));
}
Tween Tween::Path(TweenOwner object, std::vector<Vector3> points, float seconds) {
    return Tween(Position(object, seconds, Along(std::move(points))));
}
Tween Tween::PunchPosition(TweenOwner object, Vector3 by, float seconds, float vibrato, float elasticity) {
    const auto shape = [by, swing = Swing(seconds, vibrato, elasticity)](const Vector3& from, float done, bool) {
        return from + by * swing(done);
    };
    return Tween(Position(object, seconds, shape)).Ease(Ease::Linear);
}

Tween Tween::PunchRotation(TweenOwner object, Vector3 degrees, float seconds, float vibrato, float elasticity) {
    const auto shape = [degrees, swing = Swing(seconds, vibrato, elasticity)](const Quaternion& from, float done,
                                                                              bool) {
        return from * Quaternion::Euler(degrees * swing(done));
    };
    return Tween(Rotation(object, seconds, shape)).Ease(Ease::Linear);
}

Tween Tween::PunchScale(TweenOwner owner, Vector3 by, float seconds, float vibrato, float elasticity) {
    Object* object = ObjectOf(owner);
    const auto shape = [by, swing = Swing(seconds, vibrato, elasticity)](const Vector3& from, float done, bool) {
        return from + by * swing(done);
    };
    return Tween(Make<Vector3>(
                     owner, seconds, [object] { return object->Scale(); },
                     [object](Vector3 to) { object->SetScale(to); }, shape))
        .Ease(Ease::Linear);
}

template <class T>
Tween Tween::Value(TweenOwner owner, T from, std::type_identity_t<T> to, float seconds,
                   std::type_identity_t<std::function<void(T)>> set) {
    return Tween(Make<T>(
        owner, seconds, [from] { return from; }, std::move(set), Towards(to)));
}

template <class T>
Tween Tween::To(TweenOwner owner, std::type_identity_t<std::function<T()>> get,
                std::type_identity_t<std::function<void(T)>> set, T to, float seconds) {
    return Tween(Make<T>(owner, seconds, std::move(get), std::move(set), Towards(to)));
}

#define ENGINE_TWEEN_OF(T)                                                           \
    template Tween Tween::Value<T>(TweenOwner, T, T, float, std::function<void(T)>); \
    template Tween Tween::To<T>(TweenOwner, std::function<T()>, std::function<void(T)>, T, float);
ENGINE_TWEEN_OF(float)
ENGINE_TWEEN_OF(int)
ENGINE_TWEEN_OF(Vector2)
ENGINE_TWEEN_OF(Vector3)
ENGINE_TWEEN_OF(Color)
#undef ENGINE_TWEEN_OF

}  // namespace engine
