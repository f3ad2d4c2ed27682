#include "framework/ui/events/GameEventAssetListener.h"

namespace Brindle::GameEvent {

void GameEventAssetListener::OnEnable() {
    for (const Signal& signal : _signals)
        if (signal.EventsAsset)
            _subscriptions.push_back(
                signal.EventsAsset->Raised.Subscribe(Bind<&BoundEvent<const IGameEvent&>::Raise>(&signal.Target)));
}

} // namespace Brindle::GameEvent
