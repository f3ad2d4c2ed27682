#pragma once

// Tells the program what happened in the game, by the event's class:
//
//     _levelWon = _dispatcher->Register<LevelWon>(Bind<&Trophies::OnLevelWon>(this));
//     _dispatcher->Raise(LevelWon(3));

#include "framework/ui/events/IGameEvent.h"

#include "engine/base/Event.h"

#include <typeindex>

namespace Brindle::GameEvent {

using GameEventListener = Callback<const IGameEvent&>;

class IGameEventDispatcher {
public:
    virtual ~IGameEventDispatcher() = default;

    /// An error of a listener is reported; the others hear of the event all the same.
    virtual void Raise(const IGameEvent& event) = 0;

    /// Hears events of exactly this class, not of derived ones, while the subscription lives.
    template <class T>
    [[nodiscard]] Subscription Register(Callback<const T&> listener) {
        return Register(typeid(T), [=](const IGameEvent& event) { listener(dynamic_cast<const T&>(event)); });
    }
    [[nodiscard]] virtual Subscription Register(std::type_index eventClass, GameEventListener listener) = 0;
};

} // namespace Brindle::GameEvent
