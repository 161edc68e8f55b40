/*
 * Runs one clip on an object: clock time becomes a place on the clip, the tracks' values are
 * written to the parts, and events on the way are called. Use sets object and controller, Begin
 * picks the clip and Start registers with the ClipRunner. Each Step then moves the time, calls the
 * owner's step, which lets the clip Go on, and sets an alarm for the next event or the end. Bind
 * notes how the parts stand at rest; all values are applied to that and not to the last picture,
 * so showing no clip restores it.
 */
#include "engine/motion/ClipRun.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/motion/ClipRunner.h"
#include "engine/scene/Object.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"

namespace engine {

namespace {

using Property = AnimationClip::Property;

/// The lengths of frames are rounded: what is that close has been reached.
constexpr double Tolerance = 1e-6;

// Blends between the last key reached and the first one later than the time; outside the keys the
// first or last value holds. With "0 0, 0.5 6" at 0.125 the ease gets 0.125 / 0.5 = 0.25. The
// later key is strictly later, so keys of equal time never cause a division by zero.
template <class T>
T ValueAt(const std::vector<AnimationClip::Key>& keys, float time) {
    const auto after = std::upper_bound(keys.begin(), keys.end(), time,
                                        [](float time, const AnimationClip::Key& key) { return time < key.time; });
    if (after == keys.begin()) return std::get<T>(after->value);
    const AnimationClip::Key& before = *(after - 1);
    const T& start = std::get<T>(before.value);
    // The key ahead carries the ease. Without one, the value before it holds until its time has
    // come.
    if (after == keys.end() || !after->ease) return start;
    return Lerp(start, std::get<T>(after->value),
                Eased(*after->ease, (time - before.time) / (after->time - before.time)));
}

// Gives the last sprite whose time has come, or the first one before that. The reference leads
// into the keys, so Moment can keep a pointer instead of a copy.
const std::string& SpriteAt(const std::vector<AnimationClip::Key>& keys, float time) {
    const AnimationClip::Key* shown = &keys.front();
    for (const AnimationClip::Key& key : keys) {
        if (key.time <= time) shown = &key;
    }
    return std::get<std::string>(shown->value);
}

}  // namespace

void ClipRun::Use(Object& object, std::shared_ptr<const AnimationController> controller) {
    // Must come before the members change: Show has to put the old object's parts to rest.
    // Clearing m_Bound afterwards makes the next Bind measure the rest anew.
    Begin(nullptr);
    if (m_Bound) Show();  // leaves the parts at rest
    m_Object = &object;
    m_Controller = std::move(controller);
    m_Bound = false;
}

void ClipRun::Start() {
    if (!m_Runner) {
        m_Runner = &engine::Get<ClipRunner>();
        m_Runner->Add(*this);
    }
    // Time that went by while it didn't run is not counted.
    m_Last = Application::The().Clock().Now(m_Clock);
    Wake();
}

void ClipRun::Halt() {
    // Pictures may have been left out while the runner wasn't shown, so the present one is written
    // before letting go.
    if (m_Runner) CatchUp();
    Drop();
}

void ClipRun::Drop() {
    if (!m_Runner) return;
    // Comes before m_Runner is cleared, because Passed gives 0 without a runner and the time since
    // the last move would be lost.
    Move();
    m_Runner->Remove(*this);
    m_Runner = nullptr;
    m_Next.Stop();
}

void ClipRun::Wake() {
    m_IsDue = true;
    if (m_Runner) m_Runner->Wake();
}

void ClipRun::SetSpeed(float speed) {
    if (speed == m_Speed) return;
    // Books the time so far at the old speed: 2 seconds at speed 1, then 1 second at speed 2, make
    // 4 on the clip. Wake leads to a new Step, which sets the alarm by the new speed.
    Move();
    m_Speed = speed;
    Wake();
}

void ClipRun::UseClock(TimeKind clock) {
    // Move still reads the old clock. m_Last is then taken from the new one, as readings of two
    // clocks can't be subtracted.
    Move();
    m_Clock = clock;
    m_Last = Application::The().Clock().Now(clock);
    Wake();
}

// Turns nanoseconds into seconds on the clip: 500,000,000 at speed 2 are 1 second.
double ClipRun::Passed() const {
    return m_Runner ? static_cast<double>(Application::The().Clock().Now(m_Clock) - m_Last) * 1e-9 * m_Speed : 0;
}

void ClipRun::Move() {
    m_Time += Passed();
    m_Last = Application::The().Clock().Now(m_Clock);
}

void ClipRun::Step() {
    Move();
    // Cleared before the step is called, so that a Wake during it isn't lost.
    m_IsDue = false;
    m_Step();
    // From seconds on the clip to seconds on the clock: 0.4 ahead at speed 2 is 0.2. The alarm
    // goes off slightly early, so that a frame whose rounded time falls just short of the event
    // isn't missed.
    const double left = (Next() - m_Time - 2 * Tolerance) / m_Speed;
    // No alarm when the step has stopped the run, when time doesn't go forward, or when nothing
    // lies ahead: Next is infinite then and can't be cast to nanoseconds.
    if (!m_Runner || m_Speed <= 0 || left > 1e9) return;
    m_Next.Set(Application::The().Clock(), m_Clock, m_Last + static_cast<engine::Clock::Nanoseconds>(left * 1e9));
}

double ClipRun::Next() const {
    constexpr double never = std::numeric_limits<double>::infinity();
    if (!m_Clip) return never;
    const double length = m_Clip->length, end = m_Clip->loops || HasEnded() ? never : length;
    // A loop of a millisecond or less counts as a single pass, which also keeps a length of 0 out
    // of the division.
    const bool repeats = m_Clip->loops && length > 1e-3;
    double pass = repeats ? std::max(std::floor(m_Called / length), 0.0) : 0;
    // A loop looks one pass further, as repeats adds 1. With length 1, an event at 0.2 and
    // m_Called at 2.5, pass 2 gives 2.2, which is over, and pass 3 gives 3.2.
    for (const double last = pass + repeats; pass <= last; ++pass) {
        for (const AnimationClip::Event& event : m_Clip->events) {
            const double time = pass * length + event.time;
            if (time > m_Called) return std::min(time, end);
        }
    }
    return end;
}

void ClipRun::Begin(const AnimationClip* clip, double time) {
    m_Clip = clip;
    m_Time = time;
    // A little before the start, because CallEvents leaves out what lies at its lower bound: an
    // event at time 0 would never be called.
    m_Called = time - Tolerance;
    m_IsNew = true;
    ++m_Begun;
}

// Goes by m_Time, so the answer changes with Move and not between steps. No clip at all counts as
// ended.
bool ClipRun::HasEnded() const {
    return !m_Clip || (!m_Clip->loops && m_Time >= static_cast<double>(m_Clip->length) - Tolerance);
}

void ClipRun::Go() {
    // Set before any event is called: an event may begin another clip, whose m_Called must not be
    // overwritten, or call Go again, which must not repeat events.
    const double from = std::exchange(m_Called, std::max(m_Called, m_Time + Tolerance));
    m_IsNew = false;
    // Done even while nothing is shown, so that the rest is how the parts stood at the first step.
    if (!m_Bound && m_Controller) Bind();
    if (m_Runner && m_Runner->IsShown()) Show();
    if (m_Clip && !m_Clip->events.empty()) CallEvents(from, m_Called);
}

// Calls the events after from, up to and including to, so that successive ranges call none twice.
// A listener may replace the controller or destroy the object, so the local copies keep clip and
// event names alive, and the object is asked before m_Begun is read.
void ClipRun::CallEvents(double from, double to) {
    const auto controller = m_Controller;
    const AnimationClip& clip = *m_Clip;
    const unsigned begun = m_Begun;
    const Ref<Object> object = m_Object;
    const double length = clip.length;
    const bool repeats = clip.loops && length > 1e-3;
    // After a long pause only the last pass counts.
    const double last = repeats ? std::floor(to / length) : 0;
    // With length 1, from 2.5 and to 7.3, it starts at pass 6 and ends in pass 7, however many
    // passes lie before.
    for (double pass = repeats ? std::max({std::floor(from / length), last - 1, 0.0}) : 0; pass <= last; ++pass) {
        for (const AnimationClip::Event& event : clip.events) {
            const double time = pass * length + event.time;
            if (time <= from || time > to) continue;
            // Goes by index and asks for the size each time, because a listener may add or remove
            // components.
            for (std::size_t i = 0; object && i < object->Components().size(); ++i) {
                auto* listener = CastTo<ClipListener>(object->Components()[i].get());
                if (!listener) continue;
                try {
                    listener->OnClipEvent(event.name);
                } catch (...) {
                    Log::Failure("The clip event \"" + event.name + "\" failed");
                }
            }
            // It may have begun another clip, or destroyed the object and this with it.
            if (!object || begun != m_Begun) return;
        }
    }
}

// Gives each path one entry in m_Parts, shared by all clips, and each clip the indices of its
// parts. If one clip moves Icon and the next Icon and Face, the indices are {0} and {0, 1}.
void ClipRun::Bind() {
    m_Bound = true;
    m_Parts.clear();
    m_PartsOfClip.clear();
    m_PartsOfClip.reserve(m_Controller->clips.size());
    std::vector<std::string> paths;
    for (const AnimationClip& clip : m_Controller->clips) {
        auto& indices = m_PartsOfClip.emplace_back();
        for (const AnimationClip::Part& animated : clip.parts) {
            const auto known = std::find(paths.begin(), paths.end(), animated.path);
            // For a new path this is the size of paths, which is the index of the part added just
            // below.
            indices.push_back(static_cast<std::size_t>(known - paths.begin()));
            if (known == paths.end()) {
                paths.push_back(animated.path);
                Part& part = m_Parts.emplace_back();
                part.object = animated.path.empty() ? m_Object.Get() : m_Object->Find(animated.path);
                if (part.object) part.TakeRest();
            }
            for (const AnimationClip::Track& track : animated.tracks) {
                // Collects the properties of all clips, so that what one clip has changed goes
                // back to rest under another that leaves it alone.
                m_Parts[indices.back()].touched |= 1u << static_cast<unsigned>(track.property);
            }
        }
    }
}

void ClipRun::Show() {
    if (!m_Object || !m_Controller) return;
    if (!m_Bound) Bind();
    for (Part& part : m_Parts) part.now = {};
    if (m_Clip) {
        const double now = Time();
        double place = std::min(now, static_cast<double>(m_Clip->length));
        // At 2.5 a loop of length 1 is at 0.5, while a clip that doesn't loop stays at its length.
        // A length of 0 is kept out, as fmod would give no number.
        if (m_Clip->loops && m_Clip->length > 0) place = std::fmod(now, static_cast<double>(m_Clip->length));
        const auto time = static_cast<float>(place);
        if (auto* poser = m_Object->Get<ClipPoser>()) {
            poser->Show(m_Clip->name, m_Clip->loops ? static_cast<float>(now) : time);
        }
        // The index comes from the clip's address, so m_Clip must be an element of this
        // controller's clips.
        const auto& indices = m_PartsOfClip[static_cast<std::size_t>(m_Clip - m_Controller->clips.data())];
        for (std::size_t i = 0; i < indices.size(); ++i) {
            Moment& now = m_Parts[indices[i]].now;
            for (const auto& [property, keys] : m_Clip->parts[i].tracks) {
                switch (property) {
                    case Property::X:
                        now.offset.x = ValueAt<float>(keys, time);
                        break;
                    case Property::Y:
                        now.offset.y = ValueAt<float>(keys, time);
                        break;
                    case Property::Z:
                        now.offset.z = ValueAt<float>(keys, time);
                        break;
                    case Property::AngleX:
                        now.angles.x = ValueAt<float>(keys, time);
                        break;
                    case Property::AngleY:
                        now.angles.y = ValueAt<float>(keys, time);
                        break;
                    case Property::Angle:
                        now.angles.z = ValueAt<float>(keys, time);
                        break;
                    case Property::Scale:
                        // Multiplied and not set, so that scale and scaleX on the same part work
                        // together in either order: 2 and 1.5 give 3.
                        now.size = now.size * ValueAt<float>(keys, time);
                        break;
                    case Property::ScaleX:
                        now.size.x *= ValueAt<float>(keys, time);
                        break;
                    case Property::ScaleY:
                        now.size.y *= ValueAt<float>(keys, time);
                        break;
                    case Property::Color:
                        now.color = ValueAt<Color>(keys, time);
                        break;
                    case Property::Opacity:
                        now.opacity = ValueAt<float>(keys, time);
                        break;
                    case Property::Sprite:
                        now.sprite = &SpriteAt(keys, time);
                        break;
                }
            }
        }
    }
    for (Part& part : m_Parts) {
        if (part.object) part.Write();
    }
}

// A clip that has begun but not gone on yet is not shown, so halting at that point leaves the
// parts untouched.
void ClipRun::CatchUp() {
    if (!m_IsNew) Show();
}

void ClipRun::Part::TakeRest() {
    position = object->Position();
    rotation = object->Rotation();
    scale = object->Scale();
    if (const auto* graphic = object->Get<Graphic>()) color = graphic->color;
    const auto* group = object->Get<CanvasGroup>();
    // The same choice as in Write: a CanvasGroup goes before the graphic's own alpha.
    opacity = group ? group->opacity : color.a;
    if (const auto* picture = object->Get<Picture>()) sprite = picture->Key();
}

void ClipRun::Part::Write() {
    // One touched axis writes the whole position, so the other axes go back to rest as well.
    if (Touches(Property::X, Property::Y, Property::Z)) object->SetPosition(position + now.offset);
    if (Touches(Property::AngleX, Property::AngleY, Property::Angle)) {
        object->SetRotation(rotation * Quaternion::Euler(now.angles));
    }
    if (Touches(Property::Scale, Property::ScaleX, Property::ScaleY)) object->SetScale(scale * now.size);
    auto* graphic = object->Get<Graphic>();
    if (graphic && Touches(Property::Color)) {
        // Keeps the present alpha, which belongs to the opacity track; the alpha of a colour key
        // has no effect.
        graphic->color = now.color.value_or(color).WithOpacity(graphic->color.a);
    }
    if (Touches(Property::Opacity)) {
        if (auto* group = object->Get<CanvasGroup>()) {
            group->opacity = now.opacity.value_or(opacity);
        } else if (graphic) {
            graphic->color.a = now.opacity.value_or(opacity);
        }
    }
    if (Touches(Property::Sprite)) {
        auto* picture = object->Get<Picture>();
        const std::string& wanted = now.sprite ? *now.sprite : sprite;
        if (picture && picture->Key() != wanted) picture->Show(wanted);
    }
}

}  // namespace engine
