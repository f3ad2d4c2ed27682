#pragma once

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/Listeners.h"
#include "framework/dependency/diagnostics/IDependencyProfiler.h"

#include "engine/base/Object.h"

#include <functional>

namespace Brindle::Dependency {

/// Measures what the container does. Steps of one kind that run inside one another share a stopwatch: the outer one
/// is recorded with the time of the inner one.
class DependencyProfiler final : public Object,
                                 public IDependencyProfiler,
                                 public IInstallationListener,
                                 public IInitializationListener,
                                 public IInjectionListener,
                                 public IDependencyPhaseListener,
                                 public IDependencyBindingListener {
public:
    /// `now` gives seconds. Without it they are real ones, also where the game's clock stands still between frames.
    explicit DependencyProfiler(std::function<double()> now = nullptr);

    /// One line per phase.
    std::string ToString() const;

    const TimedEntries& Phases() const override { return _phases.Entries; }
    const TimedEntries& Installations() const override { return _installers.Entries; }
    const TimedEntries& Initializations() const override { return _initializers.Entries; }
    const TimedEntries& Creations() const override { return _creations.Entries; }
    const TimedEntries& Setups() const override { return _setups.Entries; }
    const TimedEntries& Injections() const override { return _injectors.Entries; }

    void BeforeInstall(IInstaller& installer) override;
    void AfterInstall(IInstaller& installer) override;
    void BeforeInitialize(IInitializable& initializable) override;
    void AfterInitialize(IInitializable& initializable) override;
    void BeforeInject(Object& instance) override;
    void AfterInject(Object& instance) override;
    void StartPhase(InstallationPhase phase) override;
    void EndPhase(InstallationPhase phase) override;
    void BeforeInstantiation(const BindingKey& key) override;
    void AfterInstantiation(const BindingKey& key, Object* instance) override;
    void BeforeSetup(const BindingKey& key) override;
    void AfterSetup(const BindingKey& key) override;

private:
    class Stopwatch {
    public:
        void Restart(double now);
        /// The time between the last start and the first stop after it.
        std::int64_t Stop(double now);

    private:
        double _start = 0;
        double _elapsed = 0;
        bool _isRunning = false;
    };

    struct Timer {
        Stopwatch Watch = {};
        TimedEntries Entries = {};

        /// Adds up the times of one name.
        void Record(std::string name, double now);
    };

    std::function<double()> _now;
    Timer _phases;
    Timer _installers;
    Timer _initializers;
    Timer _creations;
    Timer _setups;
    Timer _injectors;
};

} // namespace Brindle::Dependency
