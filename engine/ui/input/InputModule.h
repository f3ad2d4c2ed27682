#pragma once

// Turns the frame's input into events. Modules with other rules derive from this one: every event but enter, exit and
// selection leaves through `Send` or `SendUp`.

#include "engine/ui/input/EventKind.h"
#include "engine/ui/input/InputFrame.h"

#include <map>
#include <optional>

namespace Engine {

class EventSystem;

class InputModule : public Component {
public:
    /// The frame's events. The event system calls it on the first enabled module beside it.
    virtual void Process(const InputFrame& input);

    /// `EventSystem::Tap`.
    bool Tap(const SceneObject& object);

    /// Whether a tap there is the second half of a double one, whose first half was meant for another screen: it clicks
    /// nothing that has come up, or to light, since.
    bool IsSecondHalf(const SceneObject& target, Vector2 position) const;

    void OnDisable() override { _wasStopped = true; }

protected:
    /// Whether the object may take events of the kind; those above it are asked next.
    virtual bool Accepts(const SceneObject& object, const EventKind& kind) const;
    /// Sends the event to the object itself.
    virtual void Send(const EventKind& kind, SceneObject* target, EventData& event);
    /// Sends the event to the nearest object that takes it, from `target` upwards, and returns that one.
    virtual SceneObject* SendUp(const EventKind& kind, SceneObject* target, EventData& event);
    SceneObject* FindHandler(const EventKind& kind, SceneObject* target) const;

    /// Begins or continues a drag when the pointer has moved.
    virtual void Drag(PointerData& pointer);
    /// The wheel, once a frame, after the mouse's buttons.
    virtual void ProcessScroll(PointerData& mouse);
    /// A lifted finger is on nothing any more.
    virtual void ProcessTouchEnd(PointerData& finger);

private:
    EventSystem& System() const;
    void ProcessKeys(const InputFrame& input);
    void ProcessMouse(const InputFrame& input);
    void ProcessTouch(const Touch& touch);
    /// Those that were lifted where nobody saw it, as behind another window. They tap nothing.
    std::vector<Touch> LostFingers(const std::vector<Touch>& touches);
    RaycastResult FindTop(Vector2 position);
    static void MoveTo(PointerData& pointer, Vector2 position, const RaycastResult& top);
    float DragThreshold(const PointerData& pointer) const;
    void Press(PointerData& pointer);
    void Release(PointerData& pointer);
    static void Hover(PointerData& pointer, SceneObject* target);

    struct Click {
        Ref<const SceneObject> screen;
        Vector2 position;
        double time;
    };

    std::map<int, PointerData> _pointers;
    std::optional<Click> _lastClick;
    bool _wasStopped = false;
    std::vector<RaycastResult> _hits;
};

} // namespace Engine
