/*
 * Sends sample texts from the `ShootText` on the same object when a key goes down. The delay and
 * animation are written to the emitter's own fields, which the short `CreatShootText` reads, so
 * they stay in force for later texts as well.
 */
#include "tools/overhead/TestShootTextPro.h"

#include "engine/core/Application.h"
#include "engine/ui/Parts.h"
#include "engine/window/Input.h"
#include "tools/overhead/ShootText.h"

namespace tools {

static const engine::PlainParts<TestShootTextPro> Known;

void TestShootTextPro::Step() {
    auto* emitter = Owner().Get<ShootText>();
    if (!emitter) return;
    const auto& input = engine::Get<engine::Input>();
    if (input.WentDown(engine::Key::Digit1)) {
        emitter->delayMoveTime = 0.4f;
        emitter->textAnimationType = TextAnimationType::Burst;
        emitter->CreatShootText("+12345", Owner());
    }
    if (input.WentDown(engine::Key::Digit2)) {
        emitter->delayMoveTime = 0;
        emitter->textAnimationType = TextAnimationType::Normal;
        emitter->CreatShootText("+678910", Owner());
    }
}

}  // namespace tools
