#include "ui/toolkit/looks/Tricks.h"

#include "engine/art/Puppet.h"
#include "engine/core/Random.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Parts.h"

namespace toolkit {

static const engine::Part<Tricks> Known("Tricks", [](auto& part) {
    part("clips", &Tricks::clips)("least", &Tricks::least)("most", &Tricks::most);
});

void Tricks::Enabled() {
    const engine::Scope::Use whileSeen(WhileAwake());
    engine::Detach(Play());
}

engine::Task<> Tricks::Play() {
    engine::Random& chance = engine::RandomOf(engine::RandomStream::Pictures);
    const engine::Puppet* last = nullptr;
    for (;;) {
        co_await engine::Delay(static_cast<int>(1000 * chance.Range(least, most)));
        auto figures = Owner().GetAllInChildren<engine::Puppet>();
        if (figures.size() > 1) std::erase(figures, last);
        if (figures.empty() || clips.empty()) continue;
        last = figures[chance.Range(0, static_cast<int>(figures.size()))];
        last->Owner().Get<engine::Animator>()->SetTrigger(clips[chance.Range(0, static_cast<int>(clips.size()))]);
    }
}

}  // namespace toolkit
