#pragma once

#include "framework/ui/events/GameEventAsset.h"

#include "engine/assets/BoundEvent.h"
#include "engine/scene/Component.h"

namespace Brindle::GameEvent {

/// A component that wants to know what an event brings.
class IGameEventTarget {
public:
    virtual ~IGameEventTarget() = default;
    virtual void OnEvent(const IGameEvent& event) = 0;
};

/// Passes game events on to what the template names, while it is enabled: `target` to operations, `told` to components
/// that take the event itself.
///
///     GameEventAssetListener {
///         signals: { eventsAsset: "events/level_won", target: trophy.Show, told: star_count }
///     }
///
/// Each event has one signal, which may name several of both.
class GameEventAssetListener : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { _subscriptions.clear(); }
    void VisitFields(FieldVisitor& fields) override { fields.Field("signals", _signals); }

private:
    struct Signal {
        std::shared_ptr<GameEventAsset> EventsAsset;
        BoundEvent<> Target;
        std::vector<Ref<IGameEventTarget>> Told;

        void VisitFields(FieldVisitor& fields) {
            fields.Required("eventsAsset", EventsAsset);
            fields.Field("target", Target);
            fields.Field("told", Told);
        }
        void Raise(const IGameEvent& event) const;
    };

    std::vector<Signal> _signals;
    std::vector<Subscription> _subscriptions;
};

} // namespace Brindle::GameEvent
