#include "framework/ui/events/GameEventAssetListener.h"

namespace Brindle::GameEvent {

void GameEventAssetListener::OnEnable() {
    for (const Signal& signal : _signals)
        if (signal.eventsAsset)
            _subscriptions.push_back(
                signal.eventsAsset->Raised.Subscribe(Bind<&BoundEvent<const IGameEvent&>::Raise>(&signal.target)));
}

} // namespace Brindle::GameEvent
