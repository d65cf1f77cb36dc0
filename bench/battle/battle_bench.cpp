// Whole fights on the real client with its in-battle screen, painted in software at the design
// size. The server runs in the same process: its memory counts, its time does not.
#include "../engine/measure.h"
#include "base/program.h"
#include "battle/figures/figures.h"
#include "support/ringside/ringside.h"

#include <benchmark/benchmark.h>
#include <sys/resource.h>
#include <unistd.h>

#include <fstream>

namespace {

constexpr int kMostFrames = 45 * 60 * 15;
constexpr int kFramesOfTheResult = 90;
constexpr double kMegabyte = 1024 * 1024;

double peakMegabytes()
{
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return double(usage.ru_maxrss) / 1024;
}

double residentMegabytes()
{
    double pages = 0;
    std::ifstream("/proc/self/statm") >> pages >> pages;
    return pages * double(sysconf(_SC_PAGESIZE)) / kMegabyte;
}

// Every number gives another hero on another stage of the story, against monsters of his level.
Ringside::Bout boutNumber(const cfg::Config& config, int number, bool isLive)
{
    constexpr int kChapters = 16;
    const int stageId = 10001 + 100 * (number % kChapters) + number % 12;
    const battle::Team monsters = battle::stageTeam(config, stageId);
    return {.stageId = stageId,
            .cardId = 20001 + number % 40,
            .playerLevel = monsters.empty() ? 1 : monsters.front().pubInfo.level + 4,
            .seed = std::uint64_t(number + 1),
            .isLive = isLive};
}

// Calls `frame` from the end of the loading scene until the result screen has come to rest.
void watch(Ringside& ringside, const Ringside::Bout& bout, const std::function<void(int)>& frame)
{
    ringside.start(bout);
    for (int number = 0, ofResult = 0; ofResult < kFramesOfTheResult; ++number) {
        if (number == kMostFrames)
            throw std::runtime_error(fmt::format("stage {} does not end", bout.stageId));
        ringside.stepServer();
        frame(number);
        ofResult += ringside.showsResult();
    }
    ringside.leave();
}

// A frame's time is that of all painting threads together, which is what one core would need.
// The bars: p99_ms 22, slowest_ms 50, peak_MB 200.
void fights(benchmark::State& state, bool isLive)
{
    tuneAllocatorForPictures();
    Ringside ringside;
    engine::Director& director = ringside.client().director;
    std::vector<double> frames;
    std::string hashes;
    int number = 0;
    for (auto _ : state) {
        const auto bout = boutNumber(ringside.client().config, 3 * number++, isLive);
        watch(ringside, bout, [&](int frame) {
            frames.push_back(1000 * processorSeconds([&] {
                                 ringside.stepClient();
                                 director.render();
                             }));
            if (frame % 300 == 0)
                hashes += hashLabel(director.picture());
        });
    }
    std::ranges::sort(frames);
    state.counters["frames"] = double(frames.size());
    state.counters["median_ms"] = frames[frames.size() / 2];
    state.counters["p99_ms"] = frames[frames.size() * 99 / 100];
    state.counters["slowest_ms"] = frames.back();
    state.counters["peak_MB"] = peakMegabytes();
    // The skill AI of a live fight has chance of its own.
    if (!isLive)
        state.SetLabel(fmt::format("hash {:016x}", hashOf(hashes)));
}
BENCHMARK_CAPTURE(fights, computed, false)->Iterations(6)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(fights, live, true)->Iterations(3)->Unit(benchmark::kSecond);

// Fifty different fights, of which one frame a second is painted. The bar: no more is held after
// the last ten than after the second ten.
void fiftyFights(benchmark::State& state)
{
    tuneAllocatorForPictures();
    Ringside ringside;
    std::vector<double> held;
    for (auto _ : state) {
        const int number = int(held.size());
        watch(ringside, boutNumber(ringside.client().config, number, number % 2), [&](int frame) {
            ringside.stepClient();
            if (frame % 45 == 0)
                ringside.client().director.render();
        });
        held.push_back(residentMegabytes());
    }
    const auto mostOfTen = [&](int first) {
        return std::ranges::max(std::span(held).subspan(first, 10));
    };
    state.counters["after_20_MB"] = mostOfTen(10);
    state.counters["after_50_MB"] = mostOfTen(40);
    state.counters["peak_MB"] = peakMegabytes();
    state.counters["pictures_held"] = double(ringside.client().director.textures().size());
}
BENCHMARK(fiftyFights)->Iterations(50)->Unit(benchmark::kSecond);

} // namespace
