#include "../engine/measure.h"
#include "client/client.h"
#include "protocols/codec.h"
#include "protocols/jjc/messages.h"
#include "ui/constants.h"
#include "ui/guide.h"
#include "ui/ui_center.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

// Ten seconds of the arena screen with five moving figures over the city, stepped and painted in
// software. At 30 frames a second a frame has 33 ms. The hash is taken before the first taunt,
// which is random.
void arenaFrame(benchmark::State& state)
{
    client::Client client({.tableFolder = NIMBREL_SOURCE_DIR "/cfg",
                           .resourceFolders = resourceFolders(),
                           .width = int(state.range(0)),
                           .height = int(state.range(1))});
    jjc::SJJCFighterInfo list{.num = 1, .nextUpdateTime = std::time(nullptr) + 3600};
    for (int card = 20001; card <= 20005; ++card)
        list.fighterList.push_back({.level = 40, .coatId = card, .name = "Herenna"});
    client.net.dispatch(protocols::encode(list));
    client.frame.guide.noteTold("guide", ui::constants::guideId::firstEnterArena); // no speech
    client.frame.center.call("mainUI", "init");
    client.frame.center.call("arenaUI", "init");
    client.step(0.5);
    state.SetLabel(hashLabel(client.director.picture()));

    std::vector<double> frames;
    for (auto _ : state)
        frames.push_back(1000 * processorSeconds([&] {
                             client.step(1.0 / 30);
                             client.director.render();
                         }));
    std::ranges::sort(frames);
    state.counters["p99_ms"] = frames[frames.size() * 99 / 100];
    state.counters["worst_ms"] = frames.back();
}
BENCHMARK(arenaFrame)
    ->Args({1136, 768})
    ->Args({1920, 1080})
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);

} // namespace
