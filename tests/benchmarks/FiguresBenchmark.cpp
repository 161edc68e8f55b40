// What the figures of a full battle cost: 14 soldiers, two heroes and ten cards in the hand.
#include <benchmark/benchmark.h>

#include <set>

#include "engine/art/Artwork.h"
#include "engine/core/Application.h"
#include "engine/draw/Screen.h"
#include "engine/window/Window.h"
#include "support/FightScene.h"

namespace {

using namespace engine;

struct Fight {
    Application application{{}};

    void Open() { Get<Window>().Open({.width = 1920, .height = 1080, .picturesOnly = true}); }
    void Frame() {
        Get<Screen>().Capture([](const Image&) {});
        application.Frame();
    }
};

void ReadDrawings(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(ArtLibrary::OfProgram());
}
BENCHMARK(ReadDrawings)->Unit(benchmark::kMillisecond);

/// Objects alone, as a run without pictures makes them.
void MakeFigures(benchmark::State& state) {
    Fight fight;
    Get<Artwork>().Library();
    // The scene ends with each round, so the time includes taking it down as well as building it.
    for (auto _ : state) tests::FightScene scene(7);
}
BENCHMARK(MakeFigures)->Unit(benchmark::kMillisecond)->Iterations(20);

/// The pictures of all their parts, drawn from text.
void DrawParts(benchmark::State& state) {
    Fight fight;
    fight.Open();
    Artwork& artwork = Get<Artwork>();
    tests::FightScene scene(7);
    std::vector<PuppetLook> soldiers, heroes;
    for (const auto* side : {&scene.left, &scene.right}) {
        // The last puppet of a side is its hero, the others are soldiers. They are kept apart
        // because the two groups are prepared at different densities.
        for (const Puppet* puppet : *side) (puppet == side->back() ? heroes : soldiers).push_back(puppet->Look());
    }
    for (auto _ : state) {
        // Each round has to start without the parts of the one before, or there would be little
        // left to draw.
        artwork.Forget();
        artwork.Prepare(soldiers, 1.25f);
        artwork.Prepare(heroes, 2);
    }
    std::set<const Texture*> pages;
    // Asks for the parts at the densities they were prepared with above; these pairs have to
    // change together with the calls in the loop.
    for (const auto& [looks, density] : {std::pair{&soldiers, 1.25f}, {&heroes, 2.0f}}) {
        for (const PuppetLook& look : *looks) {
            for (const WornPart& part : look.parts) {
                const auto sprite = artwork.Part(part, Artwork::Face::Rim, density);
                // Many parts can lie on one texture, and the set counts each texture once. Parts
                // without a sprite are passed over.
                if (sprite) pages.insert(sprite->texture.get());
            }
        }
    }
    double bytes = 0;
    // Four bytes a pixel, without anything else a texture may take: a page of 1000 by 1000 counts
    // as 4 MB. Starting with 4.0 keeps the product out of integer range limits.
    for (const Texture* page : pages) bytes += 4.0 * page->Width() * page->Height();
    state.counters["textures"] = static_cast<double>(pages.size());
    state.counters["MB"] = bytes / 1e6;
}
BENCHMARK(DrawParts)->Unit(benchmark::kMillisecond);

void DrawFrame(benchmark::State& state) {
    Fight fight;
    fight.Open();
    tests::FightScene scene(7);
    scene.DealHand(10);
    // The first frame comes before the strike, so that its one-time work is neither measured nor
    // falls into the motion.
    fight.Frame();
    scene.Strike();
    for (auto _ : state) fight.Frame();
}
BENCHMARK(DrawFrame)->Unit(benchmark::kMillisecond);

void FrameWithoutPictures(benchmark::State& state) {
    // The window is never opened here, so what remains is the cost of the frame without showing
    // it.
    Fight fight;
    tests::FightScene scene(7);
    scene.DealHand(10);
    for (auto _ : state) fight.application.Frame();
}
BENCHMARK(FrameWithoutPictures)->Unit(benchmark::kMicrosecond);

}  // namespace
