// What a frame costs while nothing is drawn and so many tweens run.
#include <benchmark/benchmark.h>

#include "engine/core/Application.h"
#include "engine/motion/Tween.h"

namespace {

using namespace engine;

void RunningTweens(benchmark::State& state) {
    Application application({});
    // The kinds take turns: 600 tweens are 200 moves, 200 scalings and 200 rotations. The huge
    // duration keeps them from ending while frames are measured.
    for (int i = 0; i < state.range(0); ++i) {
        Object& object = Object::Create("object");
        switch (i % 3) {
            case 0:
                Tween::Move(object, {1, 1}, 1e6f);
                break;
            case 1:
                Tween::Scale(object, 2, 1e6f).Ease(Ease::OutBack);
                break;
            default:
                Tween::Rotate(object, {0, 0, 90}, 1e6f);
                break;
        }
    }
    for (auto _ : state) application.Frame();
}
// The run with 0 tweens shows the bare frame, to be subtracted from the other.
BENCHMARK(RunningTweens)->Arg(0)->Arg(600)->Unit(benchmark::kMicrosecond);

}  // namespace
