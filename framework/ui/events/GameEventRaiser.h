#pragma once

#include "framework/dependency/Service.h"
#include "framework/ui/events/IGameEventDispatcher.h"

#include "engine/scene/Component.h"

#include <memory>

namespace Brindle::GameEvent {

/// Raises the event that the template wrote, at the start or when asked to.
class GameEventRaiser : public Component {
public:
    void Raise();

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<IGameEvent> _event;
    bool _raiseOnStart = false;
    Dependency::ServiceLazyResolve<IGameEventDispatcher> _gameEventDispatcher;
};

} // namespace Brindle::GameEvent
