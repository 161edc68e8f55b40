#include "engine/stage/Feedback.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/art/ArtText.h"
#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Ease.h"
#include "engine/scene/Object.h"
#include "engine/window/Input.h"

namespace engine {

float Feedback::Strength(float time) {
    constexpr float in = 0.2f;  // paper moves stiffly: there at once, back with a slight overshoot
    if (time <= 0 || time >= 1) return 0;
    return time < in ? Eased(Ease::OutQuad, time / in) : 1 - Eased(Ease::OutBack, (time - in) / (1 - in));
}

void Feedbacks::Read(std::string_view file, std::string_view text) {
    using Kind = Feedback::Kind;
    struct Known {
        std::string_view name;
        Kind kind;
        std::size_t numbers;
    };
    static constexpr Known kinds[] = {{"squash", Kind::Squash, 1},      {"turn", Kind::Turn, 1},
                                      {"move", Kind::Move, 2},          {"flash", Kind::Flash, 1},
                                      {"pause", Kind::Pause, 0},        {"vibration", Kind::Vibration, 1},
                                      {"timescale", Kind::TimeScale, 1}};
    ReadArtLines(file, text, [&](const ArtLine& line) {
        if (line.words[0] == "feedback") {
            m_Lists.emplace_back(line.Word(1), std::vector<Feedback>());
            return;
        }
        if (m_Lists.empty()) throw Error("A feedback needs a line \"feedback NAME\" before it");
        const auto* known = std::ranges::find(kinds, line.words[0], &Known::name);
        if (known == std::end(kinds)) {
            throw Error(
                fmt::format("\"{}\" is no feedback (squash turn move flash pause vibration timescale)", line.words[0]));
        }
        Feedback made;
        made.kind = known->kind;
        made.duration = line.Number(1);
        if (known->numbers > 0) made.amount.x = line.Number(2);
        if (known->numbers > 1) made.amount.y = line.Number(3);
        std::size_t next = 2 + known->numbers;
        if (made.kind == Kind::Flash) {
            const auto color = Color::Parse(line.Word(next++));
            if (!color) throw Error("A flash ends with its colour, #RRGGBB");
            made.color = *color;
        }
        if (next < line.words.size()) {
            if (line.words[next] != "at") throw Error(fmt::format("\"{}\" is not known here", line.words[next]));
            made.delay = line.Number(next + 1);
        }
        m_Lists.back().second.push_back(std::move(made));
    });
}

const std::vector<Feedback>& Feedbacks::Get(std::string_view name) const {
    static const std::vector<Feedback> none;
    const auto found = std::ranges::find(m_Lists, name, &std::pair<std::string, std::vector<Feedback>>::first);
    return found == m_Lists.end() ? none : found->second;
}

Object* FeedbackPlayer::TargetOf(const Feedback& feedback) const {
    if (feedback.target) return feedback.target.Get();
    return Owner().Children().empty() ? nullptr : Owner().Children().front().get();
}

FeedbackPlayer::Moved& FeedbackPlayer::Remember(Object& target) {
    const auto known = std::ranges::find_if(m_Moved, [&](const Moved& one) { return one.target == &target; });
    if (known != m_Moved.end()) return *known;
    return m_Moved.emplace_back(Moved{&target, target.Position(), target.Scale(), target.Rotation()});
}

float FeedbackPlayer::TotalDuration() const {
    float total = 0;
    for (const Feedback& item : items) {
        if (item.on) total = std::max(total, item.delay + item.duration);
    }
    return total * durationMultiplier;
}

void FeedbackPlayer::Play() {
    Stop();
    if (!IsAwake()) return;
    m_Time = 0;
    m_Length = TotalDuration();
    for (const Feedback& item : items) {
        if (!item.on) continue;
        if (item.kind == Feedback::Kind::TimeScale) {
            engine::Get<SlowMotion>().Begin(item.amount.x, item.duration);
        } else if (item.kind == Feedback::Kind::Vibration) {
            engine::Get<Input>().Vibrate(item.amount.x, item.duration);
        }
    }
    m_EachFrame = Application::The().During(Phase::Animators, [this] {
        m_Time += Application::The().Clock().Delta();
        if (m_Time >= m_Length) {
            Stop();
        } else if (Screen::IsSeen()) {
            m_IsSeen = true;
            Show(m_Time);
        }
    });
}

void FeedbackPlayer::Stop() {
    if (!m_EachFrame) return;
    if (std::exchange(m_IsSeen, false)) Show(-1);
    m_Moved.clear();
    m_EachFrame.reset();
}

void FeedbackPlayer::Show(double time) {
    struct Sum {
        Vector3 move, scale{1, 1, 1};
        float turn = 0;
    };
    std::vector<Sum> sums(m_Moved.size());
    for (const Feedback& item : items) {
        Object* target = TargetOf(item);
        if (!item.on || !target) continue;
        const float length = std::max(item.duration * durationMultiplier, 1e-4f);
        const float strength =
            Feedback::Strength((static_cast<float>(time) - item.delay * durationMultiplier) / length);
        if (item.kind == Feedback::Kind::Flash) {
            if (auto* flashable = Owner().Get<Flashable>()) flashable->Flash(item.color, item.amount.x * strength);
            continue;
        }
        if (item.kind > Feedback::Kind::Move) continue;
        const auto place = static_cast<std::size_t>(&Remember(*target) - m_Moved.data());
        if (sums.size() <= place) sums.resize(place + 1);
        Sum& sum = sums[place];
        if (item.kind == Feedback::Kind::Squash) {
            const float by = item.amount.x * strength;
            sum.scale = sum.scale * Vector3{1 + by * 0.7f, 1 - by, 1};
        } else if (item.kind == Feedback::Kind::Turn) {
            sum.turn += item.amount.x * strength;
        } else {
            sum.move = sum.move + item.amount * strength;
        }
    }
    for (std::size_t i = 0; i < m_Moved.size(); ++i) {
        const Moved& moved = m_Moved[i];
        if (!moved.target) continue;
        moved.target->SetPosition(moved.position + sums[i].move);
        moved.target->SetScale(moved.scale * sums[i].scale);
        moved.target->SetRotation(Quaternion::Euler({0, 0, sums[i].turn}) * moved.rotation);
    }
}

void SlowMotion::Begin(float factor, float seconds) {
    Clock& clock = Application::The().Clock();
    if (!m_EachFrame || clock.Speed() != m_Slow) m_Before = clock.Speed();
    m_Slow = m_Before * factor;
    clock.SetSpeed(m_Slow);
    m_Until = clock.Time(TimeKind::Unscaled) + seconds;
    if (m_EachFrame) return;
    m_EachFrame = Application::The().During(Phase::Components, [this] {
        if (Application::The().Clock().Time(TimeKind::Unscaled) >= m_Until) End();
    });
}

void SlowMotion::End() {
    if (!m_EachFrame) return;
    m_EachFrame.reset();
    Clock& clock = Application::The().Clock();
    if (clock.Speed() == m_Slow) clock.SetSpeed(m_Before);
}

}  // namespace engine
