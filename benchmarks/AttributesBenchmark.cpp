// The game reads megabytes of configuration at every start: its own trees, side by side with the JSON library's.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/attributes/JsonAttrSerializer.h"

#include "engine/base/Random.h"

#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

#include <cstdlib>
#include <malloc.h>
#include <new>

namespace {

// Raised by each call of the operator new below, whoever makes it, so only the difference between
// two readings tells something about a stretch of code.
std::int64_t allocations = 0;

/// Freed memory stays with the process: giving it back and forth takes longer than what is measured.
const bool kKeepsMemory = mallopt(M_MMAP_THRESHOLD, 1 << 30) && mallopt(M_TRIM_THRESHOLD, 1 << 30);

} // namespace

// Replaces the allocator of the whole program, the benchmark library included. The memory comes
// from malloc, so both forms of delete below have to give it back with free.
void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

using namespace Brindle::Attributes;

AttrDic MakeOffer(Engine::Random& random, int index) {
    AttrDic rewards;
    rewards.SetValue("gold", random.Range(10, 5000));
    rewards.SetValue("hint_power_up", random.Range(0, 9));
    AttrList words;
    for (int i = 0; i < 6; ++i) {
        std::string word;
        // The length is drawn once, in the loop's initializer, and then one letter for each step.
        // The order of the draws decides all later values, so moving a draw changes the whole
        // configuration.
        for (int length = random.Range(3, 9); length > 0; --length)
            word += static_cast<char>('a' + random.Range(0, 26));
        words.AddValue(word);
    }
    AttrDic offer;
    offer.SetValue("id", "offer_" + std::to_string(index));
    // Off for every third offer: index 0, 3 and 6 give false, 1 and 2 give true.
    offer.SetValue("enabled", index % 3 != 0);
    // Multiples of a quarter are exact in binary and have short decimal texts, such as 7.25.
    offer.SetValue("price", random.Range(1, 100) * 0.25);
    offer.SetValue("start_time", std::int64_t{1'700'000'000'000} + index);
    // The quotes must be escaped in JSON and the dash is three bytes of UTF-8, so strings are more
    // than a plain copy for parsers and writers.
    offer.SetValue("title",
                   "A chest of \"plenty\" for the words of the moor \xE2\x80\x93 no. " + std::to_string(index));
    offer.SetValue("priority", random.Range(0, 100));
    offer.SetValue("chance", static_cast<double>(random.Value()));
    offer.Set("rewards", rewards);
    offer.Set("words", words);
    offer.Set("condition", {});
    return offer;
}

/// About two megabytes of tables like those of the game.
AttrDic MakeConfiguration() {
    // The fixed seed gives the same tables in each run, so that times can be compared.
    Engine::Random random(1);
    AttrDic tables;
    for (int table = 0; table < 20; ++table) {
        AttrDic rows;
        for (int row = 0; row < 300; ++row)
            rows.Set("row_" + std::to_string(row), MakeOffer(random, row));
        tables.Set("table_" + std::to_string(table), rows);
    }
    return tables;
}

// Serialized on the first call and kept until the program ends, so all benchmarks here work on the
// same text.
const std::string& Configuration() {
    static const std::string text = JsonAttrSerializer().Serialize(MakeConfiguration());
    return text;
}

// Belongs after the loop, when the number of iterations is final; the library turns the total into
// bytes per second.
void CountBytes(benchmark::State& state) {
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(Configuration().size()));
}

void ParseTree(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(JsonAttrParser().Parse(Configuration()));
    CountBytes(state);
}
BENCHMARK(ParseTree)->Unit(benchmark::kMillisecond);

void ParseWithLibrary(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(nlohmann::ordered_json::parse(Configuration()));
    CountBytes(state);
}
BENCHMARK(ParseWithLibrary)->Unit(benchmark::kMillisecond);

void WriteTree(benchmark::State& state) {
    // Parsed ahead of the loop, so that only the writing is timed.
    const Attr tree = JsonAttrParser().Parse(Configuration());
    for (auto _ : state)
        benchmark::DoNotOptimize(JsonAttrSerializer().Serialize(tree));
    CountBytes(state);
}
BENCHMARK(WriteTree)->Unit(benchmark::kMillisecond);

void WriteWithLibrary(benchmark::State& state) {
    const auto tree = nlohmann::ordered_json::parse(Configuration());
    for (auto _ : state)
        benchmark::DoNotOptimize(tree.dump());
    CountBytes(state);
}
BENCHMARK(WriteWithLibrary)->Unit(benchmark::kMillisecond);

void LookUp(benchmark::State& state) {
    const AttrDic tree = JsonAttrParser().Parse(Configuration()).AsDic();
    // Read after parsing, so that the tree's own allocations don't count. The counter is the sum
    // over all iterations, not a mean.
    const std::int64_t before = allocations;
    for (auto _ : state)
        benchmark::DoNotOptimize(tree["table_7"].AsDic()["row_123"].AsDic().GetValue("priority").ToInt());
    state.counters["allocations"] = static_cast<double>(allocations - before);
}
BENCHMARK(LookUp);

void LookUpWithLibrary(benchmark::State& state) {
    // The three keys below must exist: on a const tree the library's operator[] doesn't insert a
    // missing one.
    const auto tree = nlohmann::ordered_json::parse(Configuration());
    for (auto _ : state)
        benchmark::DoNotOptimize(tree["table_7"]["row_123"]["priority"].get<int>());
}
BENCHMARK(LookUpWithLibrary);

} // namespace
