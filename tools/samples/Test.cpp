/*
 * Spawns floating numbers at the pointer and plays a text word by word. Started makes one hidden
 * number from numberPrefab; Step decides when to shoot, and Shoot spawns from that template, with
 * a random value and the settings found beside it. The typewriter is apart from this and runs only
 * when TypewriterEffectTest is called.
 */
#include "tools/samples/Test.h"

#include <cmath>

#include <fmt/format.h>

#include "engine/core/Application.h"
#include "engine/core/Random.h"
#include "engine/text/LocalizationComponent.h"
#include "engine/ui/Parts.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Ui.h"
#include "engine/window/Input.h"
#include "runtime/entry/GameEntry.h"
#include "runtime/scene/CameraComponent.h"

namespace tools {

using engine::Vector2;

static const engine::Part<DemoNumberSettings> KnownSettings("DemoNumberSettings", [](auto& part) {
    part("numberRange", &DemoNumberSettings::numberRange)("showsDecimals", &DemoNumberSettings::showsDecimals);
    part("demo-color", &DemoNumberSettings::color)("demo-size", &DemoNumberSettings::size);
});
static const engine::Part<Test> Known("Test", [](auto& part) {
    part("numberPrefab", &Test::numberPrefab)("TypewriterEffect", &Test::TypewriterEffect).Optional();
});

namespace {

/// The uppermost thing whose touch area a line downwards meets; null when there is none.
engine::Object* ThingBelow(Vector2 from, float length) {
    const auto shown = engine::Get<engine::Ui>().InWorld().Shown();
    // Walked from the end, so that of several overlapping areas the last in the list wins.
    for (auto graphic = shown.rbegin(); graphic != shown.rend(); ++graphic) {
        if (!dynamic_cast<engine::TouchArea*>(*graphic)) continue;
        const auto corners = (*graphic)->Area().WorldCorners();
        const bool isBeside = from.x < corners[0].x || from.x > corners[2].x;
        // Corner 0 is the lower left and corner 2 the upper right. With from.y 1 and length 0.2,
        // an area from 0 to 0.9 is met, since 0.8 lies below 0.9; one that ends at 0.7 isn't.
        if (!isBeside && from.y >= corners[0].y && from.y - length <= corners[2].y) return &(*graphic)->Owner();
    }
    return nullptr;
}

}  // namespace

void DemoNumberSettings::Apply(game::DamageNumber& number) const {
    number.Text->color = color;
    number.Text->Owner().SetScale({size, size, 1});
}

void Test::Started() {
    engine::Object& pattern = numberPrefab->Make(&Owner());
    pattern.SetActive(false);
    m_Template = pattern.Get<game::DamageNumber>();
    m_Template->source = numberPrefab;
    m_Template->beside = {};  // where the mouse is
    currentSettings = pattern.Get<DemoNumberSettings>();
}

void Test::Step() {
    const auto& input = engine::Get<engine::Input>();
    const double now = engine::Application::The().Clock().Time();
    if (input.WentDown(engine::PointerButton::Left)) {
        Shoot();
        // A click also holds back the stream: after one at 10.0 the right button shoots only past
        // 10.3, and from then on 0.06 after each shot.
        nextShotTime = now + 0.3;
    } else if (input.IsDown(engine::PointerButton::Right) && now > nextShotTime) {
        Shoot();
        nextShotTime = now + 0.06;
    }
}

void Test::Shoot() {
    const engine::Camera* eye = runtime::GameEntry::Camera().MainCamera();
    const auto place = eye->View().OnPlane(engine::Get<engine::Input>().Pointer(), engine::Affine());
    if (!place) return;
    const auto chance = static_cast<float>(engine::RandomOf(engine::RandomStream::Pictures).NextDouble());
    // The power makes large values rare: with a range of 100, a chance of 0.5 gives 1 + 0.218 *
    // 100 = 22.8, shown as "22.8" or, cut by floor, as "22".
    const float number = 1 + std::pow(chance, 2.2f) * currentSettings->numberRange;
    const std::string text =
        currentSettings->showsDecimals ? fmt::format("{:.1f}", number) : fmt::format("{:.0f}", std::floor(number));
    currentSettings->Apply(m_Template->Spawn(*place, text, currentSettings->color, ThingBelow(*place, 0.2f)));
}

engine::Task<> Test::TypewriterEffectTest() {
    TypewriterEffect->WordByWord(runtime::GameEntry::Localization().GetString(95463));
    co_await engine::Delay(1000);
    TypewriterEffect->QuickShow();
}

}  // namespace tools
