#include "framework/ui/events/GameEventAssetListener.h"

#include "framework/core/logging/Log.h"

#include <set>

namespace Brindle::GameEvent {

void GameEventAssetListener::OnEnable() {
    std::set<std::shared_ptr<GameEventAsset>> assets;
    for (const Signal& signal : _signals) {
        const auto& asset = signal.EventsAsset;
        if (!asset)
            continue;
        if (assets.insert(asset).second)
            _subscriptions.push_back(
                asset->Raised.Subscribe(Bind<&BoundEvent<const IGameEvent&>::Raise>(&signal.Target)));
        else
            Log::e("GameEventAssetListener", "A second signal for '" + asset->EventName + "' is left out", this);
    }
}

} // namespace Brindle::GameEvent
