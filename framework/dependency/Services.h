#pragma once

// The way to the services for code that the container does not make:
//
//     if (auto* tracker = Services::Resolve<IEventTracker>())
//         tracker->Track("...");
//
// Filled by the start-up scene (ServicesConfigurer.h) before any other code runs; lives until the program ends.

#include "framework/dependency/IResolutionContainer.h"
#include "framework/dependency/Listeners.h"

#include "engine/base/Event.h"

#include <memory>

namespace Brindle::Dependency {

class DependencyContainer;
class IInstaller;
class InitializableManager;
class IServiceInitializer;

class Services {
public:
    /// None before the first set-up began.
    static Services* Instance();

    // Raise an `InvalidOperationException` before the first set-up.
    template <class T>
    static T* Resolve(Tag tag = {}) {
        return Container().Resolve<T>(std::move(tag));
    }
    template <class T>
    static std::vector<T*> ResolveList(Tag tag = {}) {
        return Container().ResolveList<T>(std::move(tag));
    }

    /// Gets the container at the start of a first set-up, before anything is in it.
    static inline Callback<DependencyContainer&> BeforeSetup;
    /// Runs a set-up; all but the first one only add installers and initialize what is new.
    void Initialize(const std::shared_ptr<const IServiceInitializer>& initializer);
    /// Disposes all services; the next set-up is a first one again.
    void Clear();

    bool DidFailToInitialize() const { return _didFailToInitialize; }
    /// Raised when `DidFailToInitialize` changes.
    Event<> InitializationFailed;

    /// Grows with every `Clear`: what was resolved before is gone.
    static int Generation();

private:
    friend class ServicesConfigurer;

    Services();
    ~Services();

    static Services*& Slot();
    static IResolutionContainer& Container();

    void SetUp(const std::shared_ptr<const IServiceInitializer>& initializer);
    void ChangePhase(std::optional<InstallationPhase> phase);
    void SetFailed();

    std::unique_ptr<DependencyContainer> _container;
    std::unique_ptr<InitializableManager> _initializables;
    /// Of the first set-up.
    std::shared_ptr<const IServiceInitializer> _globalInitializer;
    std::optional<InstallationPhase> _phase;
    std::shared_ptr<IInstaller> _globalInstaller;
    bool _globalLoaded = false;
    bool _didFailToInitialize = false;
};

} // namespace Brindle::Dependency
