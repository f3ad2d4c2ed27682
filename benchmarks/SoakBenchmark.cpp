// Ten minutes of play in which a popup and a level open and close and the language changes, again and again. What the
// program holds must stay the same after the first minute: whatever grows would end a long evening's play.

#include "benchmarks/PlayedGame.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"

#include <iterator>
#include <malloc.h>
#include <sstream>
#include <unistd.h>
#include <vector>

namespace {

using namespace Brindle;
using namespace Engine;

constexpr int kMinutes = 10;
constexpr int kRoundsPerMinute = 8;
constexpr const char* kLanguages[] = {"en", "es", "de", "ar"};

/// In megabytes.
struct Memory {
    double held;     // by the program
    double resident; // as the system sees it

    static Memory Now() {
        const auto info = mallinfo2();
        std::istringstream pages(*ReadWholeFile("/proc/self/statm"));
        double all = 0, resident = 0;
        pages >> all >> resident;
        return {static_cast<double>(info.uordblks + info.hblkhd) / 1e6,
                resident * static_cast<double>(getpagesize()) / 1e6};
    }
};

void TenMinutes(benchmark::State& state) {
    Lexmoor::PlayedGame game(state, 30);
    std::vector<Memory> minutes{Memory::Now()};
    for (auto _ : state) {
        for (int round = 0; round < kRoundsPerMinute; ++round) {
            game.BeginMeasuring(); // or the stopwatch itself would grow
            Service<Locale::ILocalizationManager>().SelectLanguage(kLanguages[round % std::ssize(kLanguages)]);
            game.Play("key Escape\nwait ConfirmationPopup\nframes 40\nkey Escape\ngone ConfirmationPopup\n"
                      "tap play\nwait wheel\nframes 180\nkey Escape\nwait SwipyMenu\nframes 180");
        }
        minutes.push_back(Memory::Now());
    }

    const Memory &first = minutes.at(1), &last = minutes.at(kMinutes);
    state.counters["held_MB"] = last.held;
    state.counters["held_grown_MB"] = last.held - first.held;
    state.counters["resident_MB"] = last.resident;
    state.counters["resident_grown_MB"] = last.resident - first.resident;
    if (last.held > first.held * 1.05)
        state.SkipWithError("memory grows");
}
PLAYED_BENCHMARK(TenMinutes)
    ->Unit(benchmark::kSecond)
    ->Iterations(kMinutes)
    ->Arg(108); // drawing is not what is measured

} // namespace
