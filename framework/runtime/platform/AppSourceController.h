#pragma once

#include "framework/Forward.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Ref.h"
#include "platform/JavaObject.h"

namespace Brindle::AppEvents {

class AppSource;
class IAppEventsInternal;

/// Raises the app event for whatever opened the program or called it back.
class IAppSourceController {
public:
    virtual ~IAppSourceController() = default;
};

/// Asks the phone for new sources in the first frame, when all services listen, and after each stay in the background.
class AndroidAppSourceController : public EngineObject, public IAppSourceController, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// Raises every source, also after a handler failed; the errors follow together.
    void UpdateSource();

private:
    void Init();

    IAppEventsInternal* _events = nullptr;
    JavaObjectPtr _appEventHandler;
};

/// For platforms that report their sources from outside.
class EngineAppSourceController : public Object, public IAppSourceController, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void NotifyAppSource(const AppSource& source);

private:
    IAppEventsInternal* _events = nullptr;
};

/// For iOS, whose side of the program reports one source at a time as JSON.
class IosAppSourceController : public EngineAppSourceController {
public:
    /// Text that is no JSON is ignored.
    void OnAppSource(const std::string& json);
};

} // namespace Brindle::AppEvents
