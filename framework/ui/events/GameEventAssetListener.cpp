/*
 * Connects each signal to its asset while the component is enabled; a raised event reaches the
 * signal's target first, then the told components in order.
 */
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
        // Each subscription points into `_signals`, so that vector must not change while the
        // component is enabled.
        if (assets.insert(asset).second)
            _subscriptions.push_back(asset->Raised.Subscribe(Bind<&Signal::Raise>(&signal)));
        else
            Log::e("GameEventAssetListener", "A second signal for '" + asset->EventName + "' is left out", this);
    }
}

void GameEventAssetListener::Signal::Raise(const IGameEvent& event) const {
    Target();
    for (const auto& told : Told)
        if (told)
            told->OnEvent(event);
}

} // namespace Brindle::GameEvent
