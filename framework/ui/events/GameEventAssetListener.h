#pragma once

#include "framework/ui/events/GameEventAsset.h"

#include "engine/assets/BoundEvent.h"
#include "engine/scene/Component.h"

namespace Brindle::GameEvent {

/// Calls what the template bound to game events, while it is enabled:
///
///     GameEventAssetListener {
///         signals: { eventsAsset: "events/level_won", target: trophy.Show }
///     }
///
/// Each event has one signal, which may name several targets.
class GameEventAssetListener : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { _subscriptions.clear(); }
    void VisitFields(FieldVisitor& fields) override { fields.Field("signals", _signals); }

private:
    struct Signal {
        std::shared_ptr<GameEventAsset> EventsAsset;
        BoundEvent<const IGameEvent&> Target;

        void VisitFields(FieldVisitor& fields) {
            fields.Required("eventsAsset", EventsAsset);
            fields.Field("target", Target);
        }
    };

    std::vector<Signal> _signals;
    std::vector<Subscription> _subscriptions;
};

} // namespace Brindle::GameEvent
