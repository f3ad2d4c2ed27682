#pragma once

// What an event tells its handlers.

#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/input/InputFrame.h"

#include <vector>

namespace Engine {

class Raycaster;

class EventData : public Object {
public:
    /// Set by a handler that wants nobody else to act on the same input.
    bool isUsed = false;
};

/// A step with the arrow keys.
class MoveData : public EventData {
public:
    enum class Direction { Left, Right, Up, Down };

    explicit MoveData(Direction direction) : direction(direction) {}

    Direction direction;
};

/// Something that lies under a pointer.
struct RaycastResult {
    Ref<SceneObject> object;
    const Raycaster* raycaster = nullptr;
    /// Place among all graphics, from back to front; what is no graphic lies behind them.
    int depth = -1;
    float distance = 0; // from the camera; decides between equal depths
    Vector3 worldPosition;
    Vector3 worldNormal;
};

/// One finger, or one button of the mouse. Lives as long as the finger is down, or the mouse is there.
class PointerData : public EventData {
public:
    explicit PointerData(int id) : id(id) {}

    /// Fingers count from 0, the mouse's buttons are -1 (left), -2 and -3.
    int id;
    InputFrame::Button button = InputFrame::Left;

    Vector2 position;      // screen pixels
    Vector2 delta;         // since the last frame
    Vector2 pressPosition; // where it went down
    Vector2 scroll;

    RaycastResult raycast; // what lies under it now

    Ref<SceneObject> pressed;              // took the press
    Ref<SceneObject> clickTarget;          // gets the click if the pointer is still on it when it goes up
    Ref<SceneObject> dragged;              // gets the drag events; a handler may pass the drag on by changing it
    Ref<SceneObject> entered;              // the topmost thing under the pointer
    std::vector<Ref<SceneObject>> hovered; // that one and everything above it, the innermost first

    bool isHeld = false;
    bool isClickable = false; // cleared by a drag that took the press away
    bool isDragging = false;
    bool usesDragThreshold = true; // a handler of "initialize potential drag" may clear it
};

} // namespace Engine
