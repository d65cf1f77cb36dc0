#include "../engine/measure.h"
#include "engine/director.h"
#include "support/duel/duel.h"

#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <chrono>

using namespace engine;
using namespace zarn;

namespace {

// Runs the frames on the software painter. The bar: the slowest takes less than a frame. Since
// several cores paint, frames are timed by the clock, which needs a quiet machine; the column CPU
// is the work of all cores.
void measure(benchmark::State& state, Director& director, const std::function<void(int)>& script)
{
    director.step(FRAME_RATE);
    director.render();
    std::vector<double> frames;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        script(int(frames.size()));
        director.step(FRAME_RATE);
        director.render();
        frames.push_back(
            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(frames);
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    state.counters["median_ms"] = 1000 * frames[frames.size() / 2];
    state.counters["slowest_ms"] = 1000 * frames.back();
    state.counters["bar_ms"] = 1000 * FRAME_RATE;
    state.counters["peak_MB"] = double(usage.ru_maxrss) / 1024;
    state.SetLabel(hashLabel(director.picture()));
}

void tenSeconds(benchmark::internal::Benchmark* run)
{
    run->Iterations(450)->MeasureProcessCPUTime()->Unit(benchmark::kMillisecond);
}

// Ten figures at the size of fighters, each attacking in its turn, on a map with its weather.
void tenFigures(benchmark::State& state, int width, int height)
{
    Director director({.resourceFolders = resourceFolders(), .width = width, .height = height});
    Node& scene = director.runningScene().add();
    scene.centreInWindow();
    auto map = CA::create(director, "effect/map/map_game01.map");
    if (!map)
        return state.SkipWithError("the art is not drawn");
    scene.addChild(std::move(map)).play();

    std::vector<RoleArmature*> figures;
    for (const char* word :
         {"krut", "yaksa", "chan", "khao", "manora", "singh", "asvin", "ngao", "naka", "suea"}) {
        const int i = int(figures.size());
        figures.push_back(&scene.add<RoleArmature>(std::string("role/") + word));
        figures.back()->setPosition({float(150 + i % 5 * 210), i < 5 ? 290.0f : 50.0f});
        figures.back()->setScale({i % 5 < 3 ? 1.0f : -1.0f, 1});
    }
    measure(state, director, [&](int frame) {
        if (frame % 4 == 0)
            figures[frame / 4 % 10]->playAnimation("attack");
    });
}
BENCHMARK_CAPTURE(tenFigures, design, 1136, 768)->Apply(tenSeconds);
BENCHMARK_CAPTURE(tenFigures, large, 1920, 1080)->Apply(tenSeconds);

// A duel in which the two sides take turns with one animation, its loading included.
void duel(benchmark::State& state, const char* path)
{
    Director director({.resourceFolders = resourceFolders()});
    if (!director.resources().exists(path))
        return state.SkipWithError("the art is not drawn");
    Duel duel(director.runningScene(), "singh", "yaksa", "effect/map/map_game01.map");
    bool left = false;
    measure(state, director, [&](int) {
        if (duel.layer.getCACount() > 0)
            return;
        CA& skill = duel.place(path, left = !left);
        skill.activeSession(CA::kHitSession, true);
        skill.play();
    });
}
BENCHMARK_CAPTURE(duel, skill, "effect/skill/burst_fire_x2.ca")->Apply(tenSeconds);
BENCHMARK_CAPTURE(duel, ultimate, "effect/skill/ultimate_swing_fire.ca")->Apply(tenSeconds);

} // namespace
