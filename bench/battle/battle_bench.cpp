// Whole fights on the real client with its in-battle screen, painted in software at the design
// size. The server runs in the same process: its memory counts, its time does not.
#include "../engine/measure.h"
#include "base/program.h"
#include "battle/figures/figures.h"
#include "ui/constants.h"
#include "visitor.h"

#include <benchmark/benchmark.h>

#include <fstream>

namespace {

constexpr int kMostFrames = 45 * 60 * 15;
constexpr int kFramesOfTheResult = 90;

// The most that was resident since the last call.
double takePeakMegabytes()
{
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word && word != "VmHWM:";) {
    }
    double kilobytes = 0;
    status >> kilobytes;
    std::ofstream("/proc/self/clear_refs") << 5;
    return kilobytes / 1024;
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
// The bars: p99_ms 22, slowest_ms 50, peak_MB 180.
void fights(benchmark::State& state, bool isLive)
{
    tuneAllocatorForPictures();
    takePeakMegabytes();
    Ringside ringside;
    engine::Director& director = ringside.client().director;
    // The frames between fights are painted too: from them the cache learns what it can do without.
    double slowestBetween = 0;
    director.realTime().schedule([&](float) {
        if (director.runningScene().tag() != ui::constants::FIGHTING_TAG)
            slowestBetween = std::max(slowestBetween, processorSeconds([&] { director.render(); }));
    });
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
    // The city's first frame after a fight, which reads its pictures again.
    state.counters["return_ms"] = 1000 * slowestBetween;
    state.counters["peak_MB"] = takePeakMegabytes();
    // The skill AI of a live fight has chance of its own.
    if (!isLive)
        state.SetLabel(fmt::format("hash {:016x}", hashOf(hashes)));
}
BENCHMARK_CAPTURE(fights, computed, false)->Iterations(6)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(fights, live, true)->Iterations(3)->Unit(benchmark::kSecond);

// The first stage with an opening scene from that one on.
int stageWithScene(const cfg::Config& config, int stageId)
{
    for (const cfg::Row* stage : config["cfuben"].rows())
        if (stage->id() >= stageId && stage->number("startScenario") != 0)
            return stage->id();
    throw std::runtime_error(fmt::format("no stage from {} on has a scene", stageId));
}

// Ninety different fights, each after a scene of the story, with visits to the rest of the game
// between them. The bars: peak_MB 180, and no growth from the second twenty fights to the last.
void fightsAndVisits(benchmark::State& state)
{
    tuneAllocatorForPictures();
    takePeakMegabytes();
    Visitor visitor;
    const cfg::Config& config = visitor.client().config;
    std::vector<double> peaks;
    for (auto _ : state) {
        const int number = int(peaks.size());
        const auto bout = boutNumber(config, number, number % 2);
        if (number % 3 == 0)
            visitor.visitChapters();
        visitor.hearScene(stageWithScene(config, bout.stageId));
        watch(visitor, bout, [&](int) { visitor.stepClient(); });
        if (number % 3 == 1) {
            visitor.visitArena(number);
            visitor.visitAtlas();
            visitor.visitAchievements();
            visitor.visitCamp();
        }
        if (number % 15 == 14)
            visitor.returnToTitle();
        peaks.push_back(takePeakMegabytes());
    }
    state.counters["first_20_MB"] = std::ranges::max(std::span(peaks).first(20));
    state.counters["second_20_MB"] = std::ranges::max(std::span(peaks).subspan(20, 20));
    state.counters["last_20_MB"] = std::ranges::max(std::span(peaks).last(20));
    state.counters["peak_MB"] = std::ranges::max(peaks);
}
BENCHMARK(fightsAndVisits)->Iterations(90)->Unit(benchmark::kSecond);

} // namespace
