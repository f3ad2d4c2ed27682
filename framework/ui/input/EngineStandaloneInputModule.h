#pragma once

#include "framework/Forward.h"

#include "engine/ui/input/InputModule.h"

namespace Brindle::EventSystems {

/// The engine's input module, whose own object hears what others are sent: each event, right after its target.
/// Enter and exit while the pointer moves are left out, and so is what happens during a drag.
class EngineStandaloneInputModule : public InputModule {
protected:
    void Send(const EventKind& kind, SceneObject* target, EventData& event) override;
    SceneObject* SendUp(const EventKind& kind, SceneObject* target, EventData& event) override;
    void Drag(PointerData& pointer) override;
    void ProcessTouchEnd(PointerData& finger) override;

private:
    void Mirror(const EventKind& kind, EventData& event);

    bool _isDragging = false;
};

} // namespace Brindle::EventSystems
