#include "client/client.h"
#include "engine/sprite.h"
#include "engine/text/label.h"
#include "measure.h"

#include <benchmark/benchmark.h>

namespace {

client::Options options()
{
    return {.tableFolder = NIMBREL_SOURCE_DIR "/cfg", .resourceFolders = resourceFolders()};
}

// Tables, fonts, the first screen and its pictures. The bar is 300 ms.
void startToFirstFrame(benchmark::State& state)
{
    engine::Image first;
    for (auto _ : state) {
        client::Client client(options());
        if (!client.start())
            return state.SkipWithError("the client does not start");
        client.step(0);
        first = client.director.picture();
    }
    state.SetLabel(hashLabel(first));
}
BENCHMARK(startToFirstFrame)->Iterations(5)->Unit(benchmark::kMillisecond);

// Two seconds of the real frame loop over a full screen on which nothing moves.
void idleScreen(benchmark::State& state)
{
    client::Client client(options());
    engine::Director& director = client.director;
    engine::Scene& scene = director.runningScene();
    scene.add<engine::Sprite>("ui/title/backdrop.png").setPosition(engine::kDesignSize.centre());
    for (int row = 0; row < 20; ++row)
        scene.add<engine::Label>("รอสักครู่").setPosition({568, float(row * 38)});
    director.runFrame();

    const double start = director.time();
    double busy = 0;
    for (auto _ : state)
        busy += processorSeconds([&] { director.runFrame(); });
    state.counters["percent_of_a_core"] = 100 * busy / (director.time() - start);
    state.SetLabel(hashLabel(director.picture()));
}
BENCHMARK(idleScreen)->Iterations(60)->Unit(benchmark::kMillisecond);

} // namespace
