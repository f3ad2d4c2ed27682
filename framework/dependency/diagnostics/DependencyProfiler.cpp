#include "framework/dependency/diagnostics/DependencyProfiler.h"

#include "framework/dependency/Describe.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/base/Clock.h"
#include "engine/base/TypeName.h"

#include <algorithm>

namespace Brindle::Dependency {
namespace {

std::string NameOf(const BindingKey& key) {
    const std::string tag = key.Tag.value_or("");
    return TypeName(*key.Type) + (tag.empty() ? "" : "[" + tag + "]");
}

} // namespace

void DependencyProfiler::Stopwatch::Restart() {
    _start = Clock::Current().RealTimeSinceStart();
    _isRunning = true;
}

std::int64_t DependencyProfiler::Stopwatch::Stop() {
    if (std::exchange(_isRunning, false))
        _elapsed = Clock::Current().RealTimeSinceStart() - _start;
    return static_cast<std::int64_t>(_elapsed * 1000);
}

void DependencyProfiler::Timer::Record(std::string name) {
    std::int64_t milliseconds = Watch.Stop();
    if (milliseconds == 0)
        return;
    const auto same = std::ranges::find(Entries, name, &TimedEntry::Name);
    if (same != Entries.end()) {
        milliseconds += same->Milliseconds;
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

void DependencyProfiler::StartPhase(InstallationPhase) { _phases.Watch.Restart(); }
void DependencyProfiler::EndPhase(InstallationPhase phase) {
    _phases.Entries.push_back({EnumName(phase), _phases.Watch.Stop()});
}

void DependencyProfiler::BeforeInstall(IInstaller&) { _installers.Watch.Restart(); }
void DependencyProfiler::AfterInstall(IInstaller& installer) { _installers.Record(Describe(installer)); }

void DependencyProfiler::BeforeInitialize(IInitializable&) { _initializers.Watch.Restart(); }
void DependencyProfiler::AfterInitialize(IInitializable& initializable) {
    _initializers.Record(Describe(initializable));
}

void DependencyProfiler::BeforeInject(Object&) { _injectors.Watch.Restart(); }
void DependencyProfiler::AfterInject(Object& instance) { _injectors.Record(Describe(instance)); }

void DependencyProfiler::BeforeInstantiation(const BindingKey&) { _creations.Watch.Restart(); }
void DependencyProfiler::AfterInstantiation(const BindingKey& key, Object*) { _creations.Record(NameOf(key)); }

void DependencyProfiler::BeforeSetup(const BindingKey&) { _setups.Watch.Restart(); }
void DependencyProfiler::AfterSetup(const BindingKey& key) { _setups.Record(NameOf(key)); }

} // namespace Brindle::Dependency
