#include "client/client.h"
#include "engine/sprite.h"
#include "engine/text/label.h"
#include "measure.h"
#include "ui/ui_center.h"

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

// The work that a player waits for after "enter": the city is built and painted.
void openTheCity(benchmark::State& state)
{
    engine::Image city;
    for (auto _ : state) {
        state.PauseTiming();
        client::Client client(options());
        state.ResumeTiming();
        client.frame.center.call("mainUI", "init");
        client.step(0.3);
        city = client.director.picture();
    }
    state.SetLabel(hashLabel(city));
}
BENCHMARK(openTheCity)->Iterations(5)->Unit(benchmark::kMillisecond);

// A downloaded file is read within one frame, so the time must stay linear in its size.
void readAMegabyteOfSmallRecords(benchmark::State& state)
{
    std::string file = R"({"noticelist": [], "other": [{})";
    while (file.size() < 1'000'000)
        file += ",{}";
    file += "]}";
    for (auto _ : state)
        state.SetLabel(auth::parseBroadcast(file) ? "read" : "refused");
}
BENCHMARK(readAMegabyteOfSmallRecords)->Iterations(3)->Unit(benchmark::kMillisecond);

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
