/*
 * Shows short texts that pop up, drift and fold away, from copies of one template. Spawn takes a
 * waiting copy or makes one, sets its text, colour and place and starts its clock. LateStep moves
 * and scales it until its life is over, then hides it and puts it back into the template's list. A
 * copy's `m_Begun` is negative while it waits, which keeps LateStep from touching it.
 */
#include "game/battle/effects/DamageNumber.h"

#include <algorithm>

#include "engine/core/Application.h"
#include "engine/core/Random.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Ease.h"
#include "engine/ui/Parts.h"

namespace game {

namespace {

using engine::Color;

/// Callers ask for bright colours. Paper is printed in those of the game that come closest.
Color Printed(const Color& asked) {
    struct Ink {
        Color bright, printed;
    };
    constexpr Ink inks[] = {{{1, 0, 0, 1}, Color::Hex(0xC8433A)},
                            {{0, 1, 0, 1}, Color::Hex(0x577D33)},
                            {{1, 0.92f, 0.02f, 1}, Color::Hex(0xB9741F)},
                            {{1, 0.5f, 0, 1}, Color::Hex(0xC4622A)},
                            {{1, 0.44f, 1, 1}, Color::Hex(0x7C5CAB)}};
    const auto away = [&](const Ink& ink) {
        return std::abs(asked.r - ink.bright.r) + std::abs(asked.g - ink.bright.g) + std::abs(asked.b - ink.bright.b);
    };
    const Ink& closest = *std::ranges::min_element(inks, {}, away);
    // Differences of red, green and blue are added up; opacity doesn't count and is kept as asked.
    // {1, 0.1, 0} is 0.1 away from red and gets its ink. White is 0.56 away from the closest, the
    // violet one, and stays white.
    return away(closest) < 0.45f ? closest.printed.WithOpacity(asked.a) : asked;
}

}  // namespace

DamageNumber& DamageNumber::Take(engine::Object* parent) {
    while (!m_Free.empty()) {
        const engine::Ref<DamageNumber> copy = m_Free.back();
        m_Free.pop_back();
        // A waiting copy can have been destroyed along with its parent; its reference is empty
        // then.
        if (!copy) continue;
        copy->Owner().SetParent(parent, false);
        return *copy;
    }
    DamageNumber& made = *source->Make(parent).Get<DamageNumber>();
    // Tells the copy whose list it goes back to.
    made.m_Template = this;
    return made;
}

DamageNumber& DamageNumber::Spawn(engine::Vector3 place, const std::string& text, Color color, engine::Object* followed,
                                  engine::Object* parent) {
    DamageNumber& copy = Take(parent ? parent : Owner().Parent());
    copy.Text->SetText(text);
    copy.Text->color = Printed(color);
    if (copy.Burst) copy.Burst->SetActive(!burstFor.empty() && text.starts_with(burstFor));
    if (parent) {
        copy.Owner().SetPosition(place);
    } else {
        // With `reach` at 1.6, x = 1 uses `beside`; if that has an x of 0.3, the number stands at
        // 0.7. At x = -1 it is mirrored to -0.7.
        const engine::Vector2& away = std::abs(place.x) < reach ? beside : aloft;
        place = place + engine::Vector3{place.x > 0 ? -away.x : away.x, away.y};
        copy.Owner().SetWorldPosition(place);
    }
    copy.m_Place = copy.Owner().Position();
    copy.m_Followed = followed;
    // Measured after the shift above, so the number keeps its distance from whom it follows.
    if (followed) copy.m_Offset = copy.Owner().WorldPosition() - followed->WorldPosition();
    copy.m_Aside = engine::RandomOf(engine::RandomStream::Pictures).Range(-spread, spread);
    copy.m_Begun = engine::Application::The().Clock().Time();
    copy.Owner().SetActive(true);
    // Sets position and size right away; a copy used before would otherwise still have those of
    // its last end.
    copy.LateStep();
    return copy;
}

void DamageNumber::LateStep() {
    if (m_Begun < 0) return;
    const auto time = static_cast<float>(engine::Application::The().Clock().Time() - m_Begun);
    // If the template is gone, the copy just hides, with no list to go back to.
    if (time >= life || !m_Template) {
        m_Begun = -1;
        Owner().SetActive(false);
        if (m_Template) m_Template->m_Free.emplace_back(this);
        return;
    }
    // Nobody sees it, so nothing is computed until its life is over.
    if (!engine::Screen::IsSeen()) return Sleep(life - time, engine::TimeKind::Game);
    const float way = engine::Eased(engine::Ease::OutCubic, time / life);
    if (m_Followed) {
        Owner().SetWorldPosition(m_Followed->WorldPosition() + m_Offset);
        // Read back in the parent's units, because the drift below is added in those.
        m_Place = Owner().Position();
    }
    // Quick at first: after half its life it has done 0.875 of the way, 0.525 of a rise of 0.6.
    Owner().SetPosition(m_Place + engine::Vector3{m_Aside * way, rise * way});
    // It stands up with a little too much size, and folds away like the paper it is.
    const float size = pop > 0 ? engine::Eased(engine::Ease::OutBack, std::min(time / pop, 1.0f)) : 1;
    // Only the width shrinks: with a life of 0.9 and a fold of 0.12 it is half as wide at 0.84.
    const float width = fold > 0 ? std::min((life - time) / fold, 1.0f) : 1;
    Owner().SetScale({size * width, size, 1});
}

static const engine::Part<DamageNumber> Known("DamageNumber", [](engine::Part<DamageNumber>& part) {
    part("life", &DamageNumber::life)("rise", &DamageNumber::rise)("spread", &DamageNumber::spread)(
        "beside", &DamageNumber::beside)("reach", &DamageNumber::reach)("aloft", &DamageNumber::aloft)(
        "pop", &DamageNumber::pop)("fold", &DamageNumber::fold)("burstFor", &DamageNumber::burstFor)(
        "Text", &DamageNumber::Text)("Burst", &DamageNumber::Burst)
        .Optional();
});

}  // namespace game
