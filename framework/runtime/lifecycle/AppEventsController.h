#pragma once

#include "framework/Forward.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Brindle::AppEvents {

class IAppEventsInternal;

/// Passes on what the engine tells about the program: pauses, low memory, the end.
class AppEventsController : public Component, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Listen();
    void OnPaused(bool isPaused);

    IAppEventsInternal* _events = nullptr;
    std::vector<Subscription> _subscriptions;
};

} // namespace Brindle::AppEvents
