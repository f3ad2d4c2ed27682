#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/ui/events/IGameEventDispatcher.h"

#include "engine/base/Object.h"

#include <exception>
#include <unordered_map>
#include <vector>

namespace Brindle::Logging {
class IExceptionReporter;
}

namespace Brindle::GameEvent {

class GameEventsGroup;

class GameEventDispatcher : public Object, public IGameEventDispatcher, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    void Raise(const IGameEvent& event) override;
    using IGameEventDispatcher::Register;
    Subscription Register(std::type_index eventClass, GameEventListener listener) override;
    /// By the name under which the event's class is registered as a data asset. An unknown one is logged, and its
    /// listener hears nothing.
    [[nodiscard]] Subscription Register(const std::string& eventName, GameEventListener listener);

private:
    void RegisterAssets();
    void Report(const std::exception_ptr& error) const;

    std::unordered_map<std::type_index, Event<const IGameEvent&>> _listeners;
    std::vector<GameEventsGroup*> _eventsGroups;
    std::vector<Subscription> _assets;
    Logging::IExceptionReporter* _exceptionReporter = nullptr;
};

} // namespace Brindle::GameEvent
