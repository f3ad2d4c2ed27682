// A campaign of 2,000 levels must be made in under five minutes, and a long table must not slow a level down.

#include "tools/level_editor/generation/Campaign.h"
#include "tools/level_editor/words/WordFreqDictionary.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

using namespace Lexmoor::LevelEditor;

struct English {
    English() { Dictionary.OnLanguageChanged(0); }

    WordFreqDictionary Dictionary;
    CampaignCurve Curve = CampaignCurve::Read(DictionariesFolder() / "campaignCurve.json", "en");
};

void GenerateTheCampaign(benchmark::State& state) {
    const English english;
    for (auto _ : state)
        for (CampaignGenerator generator(english.Dictionary, english.Curve, DifficultyHelper(DictionariesFolder()));
             !generator.IsDone();)
            generator.AddLevel();
}
BENCHMARK(GenerateTheCampaign)->Unit(benchmark::kSecond)->Iterations(1);

/// The campaign's later levels are larger, so all levels here are alike. The two counters should be, too.
void GenerateEqualLevels(benchmark::State& state) {
    English english;
    english.Curve.Opening.clear();
    english.Curve.Stretches = {{2000, 3.5f, {{6, 6, ""}, {7, 6, ""}}}};
    for (auto _ : state) {
        CampaignGenerator generator(english.Dictionary, english.Curve, DifficultyHelper(DictionariesFolder()));
        const auto millisecondsPerLevel = [&](int levels) {
            const auto start = std::chrono::steady_clock::now();
            for (int i = 0; i < levels; ++i)
                generator.AddLevel();
            return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count() / levels;
        };
        millisecondsPerLevel(200);
        state.counters["ms_at_201_to_500"] = millisecondsPerLevel(300);
        millisecondsPerLevel(1200);
        state.counters["ms_at_1701_to_2000"] = millisecondsPerLevel(300);
    }
}
BENCHMARK(GenerateEqualLevels)->Unit(benchmark::kSecond)->Iterations(1);

} // namespace
