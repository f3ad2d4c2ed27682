/*
 * Times container work by pairing Before and After callbacks: the first restarts the stopwatch of
 * its kind, the second stops it and files the result under a name. Each kind has its own timer, so
 * an injection inside an instantiation does not disturb the creation time. Phases are appended as
 * they end, while the other kinds go through Record, which merges and sorts.
 */
#include "framework/dependency/diagnostics/DependencyProfiler.h"

#include "framework/dependency/Describe.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/base/TypeName.h"

#include <algorithm>
#include <chrono>

namespace Brindle::Dependency {
namespace {

// Record merges by name, so the full type name and the tag keep different bindings apart.
std::string FullNameOf(const BindingKey& key) {
    const std::string tag = key.Tag.value_or("");
    return TypeName(*key.Type) + (tag.empty() ? "" : "[" + tag + "]");
}

} // namespace

// An empty function is replaced here, so the callbacks can call _now without a check.
DependencyProfiler::DependencyProfiler(std::function<double()> now) : _now(std::move(now)) {
    if (!_now)
        _now = [] {
            return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
        };
}

void DependencyProfiler::Stopwatch::Restart(double now) {
    _start = now;
    _isRunning = true;
}

// A stop without a new start returns the former result. If the outer step starts at 0 s, the inner
// one at 2 s and stops at 5 s, the outer stop at 9 s still gives 3000. Fractions of a millisecond
// are cut off.
std::int64_t DependencyProfiler::Stopwatch::Stop(double now) {
    if (std::exchange(_isRunning, false))
        _elapsed = now - _start;
    return static_cast<std::int64_t>(_elapsed * 1000);
}

// Keeps Entries in falling order. With A at 5 and B at 3, another 4 ms for B makes 7 and moves B
// ahead of A. A run below one millisecond is dropped before the sum, so many short runs of one
// name leave no entry.
void DependencyProfiler::Timer::Record(std::string name, double now) {
    std::int64_t milliseconds = Watch.Stop(now);
    if (milliseconds == 0)
        return;
    const auto same = std::ranges::find(Entries, name, &TimedEntry::Name);
    if (same != Entries.end()) {
        milliseconds += same->Milliseconds;
        // The old entry must go before the search for the new place, or the name would be listed
        // twice.
        Entries.erase(same);
    }
    const auto behind =
        std::ranges::find_if(Entries, [&](const TimedEntry& entry) { return entry.Milliseconds <= milliseconds; });
    Entries.insert(behind, {std::move(name), milliseconds});
}

std::string DependencyProfiler::ToString() const {
    std::string text;
    for (const TimedEntry& phase : Phases())
        text += phase.Name + ": " + std::to_string(phase.Milliseconds) + " ms\n";
    return text;
}

void DependencyProfiler::StartPhase(InstallationPhase) { _phases.Watch.Restart(_now()); }
void DependencyProfiler::EndPhase(InstallationPhase phase) {
    // Does not use Record, so phases of 0 ms stay in and a repeated phase gets a line of its own.
    _phases.Entries.push_back({EnumName(phase), _phases.Watch.Stop(_now())});
}

void DependencyProfiler::BeforeInstall(IInstaller&) { _installers.Watch.Restart(_now()); }
void DependencyProfiler::AfterInstall(IInstaller& installer) { _installers.Record(Describe(installer), _now()); }

void DependencyProfiler::BeforeInitialize(IInitializable&) { _initializers.Watch.Restart(_now()); }
void DependencyProfiler::AfterInitialize(IInitializable& initializable) {
    _initializers.Record(Describe(initializable), _now());
}

void DependencyProfiler::BeforeInject(Object&) { _injectors.Watch.Restart(_now()); }
void DependencyProfiler::AfterInject(Object& instance) { _injectors.Record(Describe(instance), _now()); }

void DependencyProfiler::BeforeInstantiation(const BindingKey&) { _creations.Watch.Restart(_now()); }
void DependencyProfiler::AfterInstantiation(const BindingKey& key, Object*) {
    _creations.Record(FullNameOf(key), _now());
}

void DependencyProfiler::BeforeSetup(const BindingKey&) { _setups.Watch.Restart(_now()); }
void DependencyProfiler::AfterSetup(const BindingKey& key) { _setups.Record(FullNameOf(key), _now()); }

} // namespace Brindle::Dependency
