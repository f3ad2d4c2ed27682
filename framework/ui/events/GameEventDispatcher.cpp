/*
 * Keeps one `Event` for each event class and raises the one that matches the class of the event it
 * is given. Listeners come in by class or by name, and both ways end in the same wrapper, which
 * catches what a listener throws. The assets of the injected groups are registered as listeners
 * too, and raise the event again for their own subscribers.
 */
#include "framework/ui/events/GameEventDispatcher.h"

#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IExceptionReporter.h"
#include "framework/dependency/Injector.h"
#include "framework/ui/events/GameEventAsset.h"

#include "engine/assets/DataAssets.h"

namespace Brindle::GameEvent {

void GameEventDispatcher::InjectMembers(Dependency::Injector& injector) {
    injector.OptionalList(_eventsGroups);
    injector.Optional(_exceptionReporter);
    injector.Initializer<&GameEventDispatcher::RegisterAssets>(this);
}

void GameEventDispatcher::Raise(const IGameEvent& event) {
    // `typeid` of a reference gives the class of the object itself, so an event derived from
    // `LevelWon` does not find the listeners of `LevelWon`.
    const auto found = _listeners.find(typeid(event));
    if (found != _listeners.end())
        found->second.Raise(event);
}

Subscription GameEventDispatcher::Register(std::type_index eventClass, GameEventListener listener) {
    return _listeners[eventClass].Subscribe([this, listener = std::move(listener)](const IGameEvent& event) {
        try {
            listener(event);
        } catch (...) {
            Report(std::current_exception());
        }
    });
}

Subscription GameEventDispatcher::Register(const std::string& eventName, GameEventListener listener) {
    // The sample is made only to learn its class, which becomes the same key that `Raise` looks
    // up.
    const auto sample = DataAssetRegistry::Current().Make(eventName);
    if (const auto* event = As<IGameEvent>(sample.get()))
        return Register(typeid(*event), std::move(listener));
    Log::e("Could not register event '" + eventName + "'");
    return {};
}

void GameEventDispatcher::RegisterAssets() {
    // Keeping the subscriptions in `_assets` keeps the assets listening as long as the dispatcher
    // exists.
    for (const GameEventsGroup* group : _eventsGroups)
        for (const auto& asset : group->EventAssets)
            if (asset)
                _assets.push_back(Register(asset->EventName, Bind<&Event<const IGameEvent&>::Raise>(&asset->Raised)));
}

void GameEventDispatcher::Report(const std::exception_ptr& error) const {
    if (_exceptionReporter)
        _exceptionReporter->ReportHandledException(error);
    else
        Log::x(error);
}

} // namespace Brindle::GameEvent
