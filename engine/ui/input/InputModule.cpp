/*
 * Turns a frame's input into events for scene objects. Keys go to the selected object; fingers, or
 * the mouse when there are none, each update a `PointerData` that is kept by id between frames and
 * remembers what is hovered, pressed and dragged. Comparing it with the new input shows whether to
 * press, drag or release. The last click is shared by all pointers, so that the second half of a
 * double tap does not click on a screen that came up in between.
 */
#include "engine/ui/input/InputModule.h"

#include "engine/base/Clock.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/Initiative.h"
#include "engine/ui/input/Input.h"

#include <algorithm>

namespace Engine {

using namespace Events;

namespace {

constexpr double kDoubleTapSeconds = 0.4;
/// How far apart its halves are, as a part of the screen's width.
constexpr float kDoubleTapDistance = 0.1f;

/// A screen switches all its input on and off, so the outermost group is one. A dialog without a group is its root.
const SceneObject* ScreenOf(const SceneObject& object) {
    const SceneObject *screen = nullptr, *root = nullptr;
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        // Overwritten on the way up, so the outermost group remains: with groups on a panel and on
        // the screen around it, the screen is the result.
        if (above->Get<CanvasGroup>())
            screen = above;
        root = above;
    }
    return screen ? screen : root;
}

} // namespace

void InputModule::Process(const InputFrame& input) {
    // Forgets the pointers without any event, so a press from before the stop gets neither a
    // release nor a click.
    if (std::exchange(_wasStopped, false))
        _pointers.clear();
    ProcessKeys(input);
    // Lost fingers come first: their drags end here, and another finger's can begin in the same
    // frame.
    for (const Touch& touch : LostFingers(input.touches))
        ProcessTouch(touch);
    for (const Touch& touch : input.touches)
        ProcessTouch(touch);
    // While there are touches, the mouse's entries stay as they are. A button that was let go
    // meanwhile is noticed afterwards.
    if (input.touches.empty())
        ProcessMouse(input);
}

EventSystem& InputModule::System() const { return *Get<EventSystem>(); }

// --- Sending ---------------------------------------------------------------------------------------------------------

bool InputModule::Accepts(const SceneObject&, const EventKind&) const { return true; }

SceneObject* InputModule::FindHandler(const EventKind& kind, SceneObject* target) const {
    SceneObject* handler = kind.FindHandler(target);
    // An object that `Accepts` refuses does not swallow the event; the search goes on above it.
    // `Send`, which has a fixed target, drops the event instead.
    while (handler && !Accepts(*handler, kind))
        handler = kind.FindHandler(handler->Parent());
    return handler;
}

void InputModule::Send(const EventKind& kind, SceneObject* target, EventData& event) {
    if (target && Accepts(*target, kind))
        kind.Send(target, event);
}

SceneObject* InputModule::SendUp(const EventKind& kind, SceneObject* target, EventData& event) {
    SceneObject* handler = FindHandler(kind, target);
    kind.Send(handler, event);
    return handler;
}

// --- Keys ------------------------------------------------------------------------------------------------------------

void InputModule::ProcessKeys(const InputFrame& input) {
    const EventSystem& system = System();
    if (!system.Selected())
        return;
    const auto initiative = Initiative::OfPlayer();
    EventData update;
    Send(kUpdateSelected, system.Selected(), update);
    // The selected object hears of the frame before its keys are handled, and can keep all of them
    // from becoming events by setting `isUsed`.
    if (update.isUsed)
        return;
    const auto move = [&](MoveData::Direction direction) {
        MoveData data(direction);
        // The selection is asked for again at each press, because a handler may have moved it. Two
        // arrow presses in one frame can thus take two steps.
        Send(kMove, system.Selected(), data);
    };
    for (const KeyPress& press : input.keys) {
        EventData event;
        switch (press.key) {
        case Key::Left:
            move(MoveData::Direction::Left);
            break;
        case Key::Right:
            move(MoveData::Direction::Right);
            break;
        case Key::Up:
            move(MoveData::Direction::Up);
            break;
        case Key::Down:
            move(MoveData::Direction::Down);
            break;
        case Key::Enter:
            // Arrows repeat while they are held, but enter and escape act once per press.
            if (!press.isRepeat)
                Send(kSubmit, system.Selected(), event);
            break;
        case Key::Escape:
            if (!press.isRepeat)
                Send(kCancel, system.Selected(), event);
            break;
        default:
            break;
        }
    }
}

// --- Pointers --------------------------------------------------------------------------------------------------------

void InputModule::ProcessMouse(const InputFrame& input) {
    // One that was let go where nobody saw it is on nothing, so that it clicks nothing.
    const RaycastResult top = input.hasMouse ? FindTop(input.mouse) : RaycastResult{};
    for (const auto button : {InputFrame::Left, InputFrame::Right, InputFrame::Middle}) {
        // Left, right and middle become -1, -2 and -3, which no finger has.
        const int id = -1 - button;
        PointerData& mouse = _pointers.try_emplace(id, id).first->second;
        const bool wasHeld = mouse.isHeld;
        mouse.button = button;
        mouse.scroll = input.scroll;
        mouse.isHeld = input.buttons[button];
        MoveTo(mouse, input.mouse, top);
        // One button does the hovering for all three, or enter and exit would come three times.
        if (button == InputFrame::Left)
            Hover(mouse, mouse.raycast.object);
        Drag(mouse); // a quick swipe may end in the same frame
        if (mouse.isHeld && !wasHeld)
            Press(mouse);
        else if (!mouse.isHeld && wasHeld)
            Release(mouse);
    }
    // All three entries carry the same scroll, so only the left one's is sent.
    ProcessScroll(_pointers.at(-1));
}

void InputModule::ProcessScroll(PointerData& mouse) {
    if (mouse.scroll != Vector2{})
        SendUp(kScroll, mouse.raycast.object, mouse);
}

void InputModule::ProcessTouch(const Touch& touch) {
    PointerData& finger = _pointers.try_emplace(touch.id, touch.id).first->second;
    MoveTo(finger, touch.position, FindTop(touch.position));
    Hover(finger, finger.raycast.object);
    // The first sight of a finger is its press, whatever its phase. A tap that is reported only
    // when it has `Ended` is pressed and released within this call.
    if (!std::exchange(finger.isHeld, true))
        Press(finger);
    Drag(finger);
    if (touch.phase != Touch::Phase::Ended)
        return;
    Release(finger);
    ProcessTouchEnd(finger);
    _pointers.erase(touch.id);
}

std::vector<Touch> InputModule::LostFingers(const std::vector<Touch>& touches) {
    // A list of its own, because `ProcessTouch` erases fingers from `_pointers`, which is being
    // walked here.
    std::vector<Touch> lost;
    for (auto& [id, finger] : _pointers) {
        const auto isIt = [id](const Touch& touch) { return touch.id == id; };
        if (id < 0 || std::any_of(touches.begin(), touches.end(), isIt))
            continue;
        // Ends at its last known place without a click. The objects still get their pointer-up
        // and, after a drag, the drop and the end of it.
        finger.isClickable = false;
        lost.push_back({.id = id, .position = finger.position, .phase = Touch::Phase::Ended});
    }
    return lost;
}

// Works with a pointer of its own, outside `_pointers`, and sends no enter or exit. True means
// that the object or something inside it was on top, not that a click was sent: `Press` still
// refuses the second half of a double tap.
bool InputModule::Tap(const SceneObject& object) {
    PointerData finger(0);
    const Transform& transform = object.GetTransform();
    finger.position = Screen::Current().ToPixel(transform.ToWorld(transform.GetRect().Center()));
    finger.raycast = FindTop(finger.position);
    const SceneObject* top = finger.raycast.object;
    if (!top || (top != &object && !top->IsDescendantOf(object)))
        return false;
    Press(finger);
    Release(finger);
    return true;
}

// A lifted finger is over nothing, so what it hovered gets its exit here, while the entry still
// exists.
void InputModule::ProcessTouchEnd(PointerData& finger) { Hover(finger, nullptr); }

RaycastResult InputModule::FindTop(Vector2 position) {
    PointerData pointer(0);
    pointer.position = position;
    EventSystem::RaycastAll(pointer, _hits);
    // Returned as a copy, since the next search overwrites `_hits`. Over nothing, its object is
    // null.
    return _hits.empty() ? RaycastResult{} : _hits.front();
}

bool InputModule::IsSecondHalf(const SceneObject& target, Vector2 position) const {
    // What comes to light after a slow frame may have been done at its beginning, before there was anything new to see.
    const double wait = std::max<double>(Clock::Current().RealDeltaTime(), Input::Wait());
    // The earliest moment at which the press may have happened. After a click at 10.0 s, one that
    // is seen at 10.6 s with a wait of 0.3 s counts as 10.3 s, which is within the 0.4 s.
    const double time = Clock::Current().RealTimeSinceStart() - wait;
    // It must be soon, near and on another screen than the last click; with a width of 1000, near
    // is less than 100. Quick taps on the same screen all remain clicks.
    return _lastClick && time - _lastClick->time < kDoubleTapSeconds &&
           (position - _lastClick->position).Length() < kDoubleTapDistance * Screen::Current().Width() &&
           _lastClick->screen != ScreenOf(target);
}

void InputModule::MoveTo(PointerData& pointer, Vector2 position, const RaycastResult& top) {
    pointer.delta = position - pointer.position;
    pointer.position = position;
    pointer.raycast = top;
}

void InputModule::Press(PointerData& pointer) {
    SceneObject* target = pointer.raycast.object;
    // A new finger's delta does not come from a movement on the screen. Cleared, it cannot start a
    // drag.
    pointer.delta = {};
    pointer.pressPosition = pointer.position;
    pointer.isClickable = true;
    pointer.isDragging = false;
    pointer.usesDragThreshold = true;
    // A press elsewhere, or on nothing, takes the selection away. This precedes pointer-down, so
    // that a handler of that can select its object without losing it here.
    if (FindHandler(kSelect, target) != System().Selected())
        System().SetSelected(nullptr, pointer);

    SceneObject* pressed = SendUp(kPointerDown, target, pointer);
    const bool isMeant = target && !IsSecondHalf(*target, pointer.position);
    // A second half still sends pointer-down, but without a click target its release clicks
    // nothing.
    pointer.clickTarget = isMeant ? FindHandler(kPointerClick, target) : nullptr;
    pointer.pressed = pressed ? pressed : pointer.clickTarget.Get();
    // Only a candidate until `isDragging` is set. It is stored before the event below, whose
    // handler may change it.
    pointer.dragged = FindHandler(kDrag, target);
    if (pointer.dragged)
        Send(kInitializePotentialDrag, pointer.dragged, pointer);
}

void InputModule::Release(PointerData& pointer) {
    SceneObject* target = pointer.raycast.object;
    Send(kPointerUp, pointer.pressed, pointer);
    const bool isDropped = pointer.dragged && pointer.isDragging;
    // The handler is looked up again where the pointer is now. Sliding from a button's label to
    // its edge keeps the click; sliding to its neighbour loses it.
    if (pointer.isClickable && pointer.clickTarget && FindHandler(kPointerClick, target) == pointer.clickTarget) {
        // Noted before the click is sent, because its handler may open another screen or move the
        // target.
        _lastClick = {ScreenOf(*target), pointer.position, Clock::Current().RealTimeSinceStart()};
        const auto initiative = Initiative::OfPlayer();
        Send(kPointerClick, pointer.clickTarget, pointer);
    } else if (isDropped) {
        SendUp(kDrop, target, pointer);
    }
    // Comes after the drop, so the receiver hears of it while the drag is still on.
    if (isDropped)
        Send(kEndDrag, pointer.dragged, pointer);
    // The mouse's entries live on after a release, so nothing of this press may remain in them.
    pointer.isClickable = false;
    pointer.isDragging = false;
    pointer.pressed = nullptr;
    pointer.clickTarget = nullptr;
    pointer.dragged = nullptr;
}

/// A mouse trembles as far on every display, and so does a finger on one of unknown density.
float InputModule::DragThreshold(const PointerData& pointer) const {
    const float threshold = System().DragThreshold();
    const bool isFinger = pointer.id >= 0;
    // With a threshold of 25, both use 25. With 4, a finger uses 4 and the mouse 10; with 0, both
    // use 10.
    return isFinger && threshold > 0 ? threshold : std::max(threshold, EventSystem::kUsualDragThreshold);
}

void InputModule::Drag(PointerData& pointer) {
    if (!pointer.dragged || pointer.delta == Vector2{})
        return;
    if (!pointer.isDragging) {
        const float threshold = pointer.usesDragThreshold ? DragThreshold(pointer) : 0;
        // Compares squares: 6 pixels across and 8 up make 100, which is just enough for a
        // threshold of 10.
        if ((pointer.position - pointer.pressPosition).SquaredLength() < threshold * threshold)
            return;
        // One at a time, or two fingers would pull the same list. The next one's turn comes when the first is lifted.
        const auto isDragging = [](const auto& other) { return other.second.isDragging && other.second.dragged; };
        if (std::ranges::none_of(_pointers, isDragging)) {
            Send(kBeginDrag, pointer.dragged, pointer);
            pointer.isDragging = true;
        }
    }
    // A list that starts to scroll takes the press away from the button under the finger.
    if (pointer.isClickable && pointer.pressed != pointer.dragged) {
        // Also reached by a finger that waits for another one's drag to end: past the threshold it
        // loses its press all the same. `clickTarget` stays set, but `Release` ignores it once
        // `isClickable` is false.
        Send(kPointerUp, pointer.pressed, pointer);
        pointer.isClickable = false;
        pointer.pressed = nullptr;
    }
    if (pointer.isDragging)
        Send(kDrag, pointer.dragged, pointer);
}

/// Tells the objects that the pointer left or reached, with everything above them.
void InputModule::Hover(PointerData& pointer, SceneObject* target) {
    // Even if it is over nothing as before, entries left in `hovered` must still get their exits.
    if (pointer.entered == target && (target || pointer.hovered.empty()))
        return;
    const auto before = std::exchange(pointer.hovered, {});
    pointer.entered = target;
    for (SceneObject* object = target; object; object = object->Parent())
        pointer.hovered.push_back(object);
    const auto now = pointer.hovered; // handlers may destroy and move things
    const auto contains = [](const auto& list, const auto& object) {
        return std::find(list.begin(), list.end(), object) != list.end();
    };
    // Going from one button to another on the same panel, the first gets an exit and then the
    // second an enter; the panel is in both lists and hears nothing. `Accepts` is not asked here.
    for (const auto& object : before)
        if (!contains(now, object))
            kPointerExit.Send(object, pointer);
    for (const auto& object : now)
        if (!contains(before, object))
            kPointerEnter.Send(object, pointer);
}

} // namespace Engine
