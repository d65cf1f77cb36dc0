#include "cfg/config.h"

#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <malloc.h>

namespace {

// Loads and checks every table. The bar is 30 ms for 19,000 rows.
void loadAllTables(benchmark::State& state)
{
    // Whether the heap is given back between two loads depends on the tables' sizes by chance, and
    // fetching its pages again would add up to as much again. So it is never given back.
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    for (auto _ : state)
        benchmark::DoNotOptimize(cfg::Config(NIMBREL_SOURCE_DIR "/cfg").mistakes().size());

    const cfg::Config config(NIMBREL_SOURCE_DIR "/cfg");
    if (!config.mistakes().empty())
        state.SkipWithError(config.mistakes().front().c_str());
    int rows = 0;
    std::uint64_t hash = kEmptyHash;
    for (const cfg::Table* table : config.tables())
        for (const cfg::Row* row : table->rows()) {
            rows += &row->schema() == &table->schema();
            const std::string_view name = row->has("name") ? row->text("name") : "";
            hash = hashOf(fmt::format("{} {}", row->id(), name), hash);
        }
    state.SetLabel(fmt::format("{} rows, hash {:016x}", rows, hash));
}
BENCHMARK(loadAllTables)->Unit(benchmark::kMillisecond);

} // namespace
