#pragma once

// Knows what lies under the pointer and which object the keys go to. The input module beside it turns what the host saw
// into events.

#include "engine/ui/input/EventData.h"

#include <vector>

namespace Engine {

class InputModule;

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

    static constexpr float kUsualDragThreshold = 10;
    /// How many pixels a pressed finger must move before it drags. For the mouse it is the usual one at least.
    float DragThreshold() const { return _dragThreshold; }
    void SetDragThreshold(float pixels) { _dragThreshold = pixels; }

    /// Taps the object's centre, as a key of the computer that stands for one on the screen does. False when something
    /// lies over it.
    bool Tap(const SceneObject& object);

    /// `InputModule::IsSecondHalf`.
    bool IsSecondHalf(const SceneObject& target, Vector2 position) const;

    /// Turns the frame's input into events.
    void Process(const InputFrame& input);

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    InputModule* Module() const;

    Ref<SceneObject> _selected;
    float _dragThreshold = kUsualDragThreshold;
};

} // namespace Engine
