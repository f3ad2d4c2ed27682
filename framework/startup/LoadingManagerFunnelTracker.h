/*
 * Declares the funnel tracker and its settings. The tracker is passive: after the injection it
 * lives from the events of the loading manager and the app, until Dispose removes its listeners.
 */
#pragma once

#include "framework/Forward.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

#include <string>

namespace Engine {
class FieldVisitor;
}

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::Login {
class IUserService;
}

namespace Brindle::ServerEvents {
class IGameEventTracker;
}

namespace Brindle::GameLoading {

class ILoadingManager;

/// Tells the analytics which steps of the start-up new players get through.
class LoadingManagerFunnelTracker : public Object, public Dependency::IInjectable, public Dependency::IDisposable {
public:
    struct Settings {
        /// Digits that a step's number has at least.
        int StepLength = 7;
        // Number of the first tracked step; with the defaults the steps are 10000, 10100, 10200
        // and so on.
        int StartingId = 10000;
        int Increment = 100;

        void VisitFields(FieldVisitor& fields);
    };

    // Copies the settings, so the tracker doesn't depend on the installer's afterwards.
    explicit LoadingManagerFunnelTracker(const Settings& settings) : _settings(settings) {}
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

private:
    void Init();
    void OnOperationFinishedEvent(const std::string& operationName);
    void OnGameWillRestart();

    ILoadingManager* _loadingManager = nullptr;
    ServerEvents::IGameEventTracker* _eventTracker = nullptr;
    // May be null, unlike the other injected pointers.
    Login::IUserService* _userService = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Settings _settings;
    // Number that the next tracked step gets.
    int _operationsCounter = 0;
    bool _checkedUserRegistered = false;
    // Means something only once _checkedUserRegistered is true.
    bool _trackFunnels = false;
};

} // namespace Brindle::GameLoading
