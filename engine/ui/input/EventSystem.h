#pragma once

// Knows what lies under the pointer and which object the keys go to. The input module beside it turns what the host saw
// into events.

#include "engine/ui/input/EventData.h"

#include <vector>

namespace Engine {

class EventSystem : public Component {
public:
    /// The enabled one; none when no scene has any, and then nothing reacts to the pointer.
    static EventSystem* Current();

    /// Fills `results` with everything under the pointer, the topmost first.
    static void RaycastAll(const PointerData& pointer, std::vector<RaycastResult>& results);

    /// The object that the keys go to.
    SceneObject* Selected() const { return _selected; }
    void SetSelected(SceneObject* object) {
        EventData event;
        SetSelected(object, event);
    }
    void SetSelected(SceneObject* object, EventData& event);

    /// How many pixels a pressed pointer must move before it drags.
    float DragThreshold() const { return _dragThreshold; }
    void SetDragThreshold(float pixels) { _dragThreshold = pixels; }

    /// Turns the frame's input into events.
    void Process(const InputFrame& input);

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Ref<SceneObject> _selected;
    float _dragThreshold = 10;
};

} // namespace Engine
