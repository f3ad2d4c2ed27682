// Ten minutes of play in which a popup opens and closes and the language changes, again and again. What the program
// holds must stay the same after the first minute: whatever grows would end a long evening's play.

#include "engine/assets/Resources.h"
#include "engine/assets/SceneLoader.h"
#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/host/Host.h"
#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/canvas/UIScreenManagerHandler.h"
#include "game/bootstrap/RegisterGame.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

#include <iterator>
#include <sstream>
#include <vector>

namespace {

using namespace Engine;

constexpr int kMinutes = 10;
constexpr int kFramesPerMinute = 60 * 60;
constexpr const char* kLanguages[] = {"english", "spanish", "german", "arabic"};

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

Routine OpenAndClose(int* count) {
    while (!World::Current().FindObject("language_button"))
        co_await NextFrame();
    auto* screens = Brindle::UI::UIScreenManagerHandler::ResolveUIScreenManager();
    const auto popup = Resources::Load<Template>("home/languages");
    for (;; ++*count) {
        screens->PushAndShow(popup);
        while (screens->StackSize() < 2 || screens->UpdatingStack() || screens->AnyScreenTransitioning())
            co_await NextFrame();
        World::Current().FindObject(kLanguages[static_cast<size_t>(*count) % std::size(kLanguages)])->Send("Choose");
        screens->HideTop(false, true);
        while (screens->StackSize() > 1 || screens->UpdatingStack())
            co_await NextFrame();
    }
}

Routine WeighEveryMinute(std::vector<Memory>* minutes) {
    for (;;) {
        minutes->push_back(Memory::Now());
        for (int frame = 0; frame < kFramesPerMinute; ++frame)
            co_await NextFrame();
    }
}

void TenMinutes(benchmark::State& state) {
    LaunchOptions options;
    options.isHeadless = true;
    options.frames = kMinutes * kFramesPerMinute + 1;
    options.width = 108; // drawing is not what is measured
    options.height = 192;
    int count = 0;
    std::vector<Memory> minutes;
    {
        Host host(options);
        Lexmoor::RegisterGame();
        SceneLoader::Load(0);
        World::Current().StartRoutine(OpenAndClose(&count));
        World::Current().StartRoutine(WeighEveryMinute(&minutes));
        for (auto _ : state)
            host.Run();
    }

    const Memory &first = minutes.at(1), &last = minutes.at(kMinutes);
    state.counters["popups"] = count;
    state.counters["held_MB"] = last.held;
    state.counters["held_grown_MB"] = last.held - first.held;
    state.counters["resident_MB"] = last.resident;
    state.counters["resident_grown_MB"] = last.resident - first.resident;
    if (last.held > first.held * 1.05)
        state.SkipWithError("memory grows");
}
BENCHMARK(TenMinutes)->Unit(benchmark::kSecond)->Iterations(1);

} // namespace
