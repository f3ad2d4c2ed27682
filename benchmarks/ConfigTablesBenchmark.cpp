// Mapping the game's two thousand English levels onto the classes of a configuration. All must take less than 500 ms,
// the rows between two frames less than 33 ms. Parsing the document isn't counted.

#include "tests/framework/config/gamedata/SampleGame.h"

#include "framework/config/tabular/TableMappingOperation.h"
#include "framework/core/io/FileUtils.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <chrono>

namespace {

using namespace Tests;
using TabularData::TableMappingOperation;
using Milliseconds = std::chrono::duration<double, std::milli>;

void MapLevels(benchmark::State& state) {
    const auto rows =
        Json::ParseToken(IO::FileUtils::ReadAllText("assets/levels/language_english_v3_levels_bundle_data.json"));
    const Json::JsonSerializer serializer;
    double longest = 0;
    for (auto _ : state) {
        SampleConfig config;
        const TabularData::ConfigDescriptor descriptor(config);
        TableMappingOperation operation(*descriptor.GetDocument("levels")->GetTable("levels"), config, serializer);
        operation.Begin(rows, TabularData::TableUpdateMode::Apply, true);
        for (bool isOver = false; !isOver;) {
            const auto start = std::chrono::steady_clock::now();
            isOver = !operation.Step(TableMappingOperation::DefaultAsyncBatch);
            longest = std::max(longest, Milliseconds(std::chrono::steady_clock::now() - start).count());
        }
        benchmark::DoNotOptimize(config.Levels.data());
    }
    state.counters["rows"] = static_cast<double>(rows.size());
    state.counters["longest_batch_ms"] = longest;
}
BENCHMARK(MapLevels)->Unit(benchmark::kMillisecond);

} // namespace
