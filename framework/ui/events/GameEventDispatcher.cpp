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

void GameEventDispatcher::RegisterAssets() {
    for (const GameEventsGroup* group : _eventsGroups)
        for (const auto& asset : group->EventAssets)
            if (asset)
                RegisterAsset(*asset);
}

void GameEventDispatcher::RegisterAsset(GameEventAsset& asset) {
    const auto sample = DataAssetRegistry::Current().Make(asset.EventName);
    if (const auto* event = As<IGameEvent>(sample.get()))
        _assets.push_back(Register(typeid(*event), Bind<&Event<const IGameEvent&>::Raise>(&asset.Raised)));
    else
        Log::e("Could not register event '" + asset.EventName + "'");
}

void GameEventDispatcher::Report(const std::exception_ptr& error) const {
    if (_exceptionReporter)
        _exceptionReporter->ReportHandledException(error);
    else
        Log::x(error);
}

} // namespace Brindle::GameEvent
