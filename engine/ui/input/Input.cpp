/*
 * Holds the frame's input in one shared state and answers questions about it. `Begin` thins out
 * the touches, works out their movement against the previous frame, notes whether anybody used the
 * game and drops the back key under a blindfold; only then does it store the frame and derive the
 * primary pointer from it. `TellWait` has to come before the `Begin` that it is meant for.
 */
#include "engine/ui/input/Input.h"

#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/ui/input/Blindfold.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

// Seconds of unscaled time that must have passed since the last use before `IsLeftAlone` holds.
constexpr double kPatience = 10;

struct State {
    InputFrame frame;
    double wait = 0;
    double nextWait = 0;
    double usedAt = 0;
    std::int64_t usedAtUtc = 0;
    bool isNew = true;
    bool isMultiTouch = true;
    int primaryFinger = -1;
    bool isHeld = false;
    Vector2 position;

    void NoteUse() {
        usedAt = Clock::Current().UnscaledTime();
        usedAtUtc = Clock::Current().UtcTicks();
    }
    /// Coming back to the game is a use of it. When it ends there, the next one begins anew.
    const Subscription pauses = Application::Current().paused.Subscribe([this](bool isPaused) {
        NoteUse();
        isNew = isPaused;
    });
};

State& Current() {
    static State state;
    return state;
}

template <class T>
const Touch* FindTouch(const T& touches, int id) {
    const auto found = std::find_if(touches.begin(), touches.end(), [&](const Touch& touch) { return touch.id == id; });
    return found == touches.end() ? nullptr : &*found;
}

// Only the mouse's position is compared with the frame before. A held button, a resting finger or
// a repeating key is a use in every frame.
bool IsUse(const InputFrame& now, const InputFrame& before) {
    return now.mouse != before.mouse || now.buttons != decltype(now.buttons)() || now.scroll != Vector2() ||
           !now.touches.empty() || !now.keys.empty();
}

/// Follows the first finger until it is lifted; without fingers, the mouse.
void FollowPrimaryPointer(State& state) {
    const auto& touches = state.frame.touches;
    const Touch* finger = FindTouch(touches, state.primaryFinger);
    // When the followed finger is gone, the first of those that remain takes over.
    if (!finger && !touches.empty())
        finger = &touches.front();
    state.primaryFinger = finger ? finger->id : -1;
    // A lifted finger is still listed in its last frame: it gives the position but no longer
    // counts as held.
    state.isHeld = finger ? finger->phase != Touch::Phase::Ended : state.frame.buttons[InputFrame::Left];
    state.position = finger ? finger->position : state.frame.mouse;
}

} // namespace

bool Input::WentDown(Key key) {
    const auto& keys = Current().frame.keys;
    return std::any_of(keys.begin(), keys.end(),
                       [&](const KeyPress& press) { return press.key == key && !press.isRepeat; });
}

bool Input::IsPointerHeld() { return Current().isHeld; }

Vector2 Input::PointerPosition() { return Current().position; }

std::optional<Touch> Input::Pointer(int id) {
    const InputFrame& frame = Current().frame;
    if (id >= 0) {
        const Touch* finger = FindTouch(frame.touches, id);
        return finger ? std::optional(*finger) : std::nullopt;
    }
    if (!frame.hasMouse)
        return std::nullopt;
    // The mouse's ids count down from -1, so -1 becomes index 0 and -3 becomes 2. No id may be
    // lower than -3.
    const bool isHeld = frame.buttons[static_cast<size_t>(-1 - id)];
    return Touch{.id = id,
                 .position = frame.mouse,
                 .phase = isHeld ? Touch::Phase::Moved : Touch::Phase::Ended,
                 .way = frame.way};
}

const std::vector<Touch>& Input::Touches() { return Current().frame.touches; }

void Input::SetMultiTouch(bool isOn) { Current().isMultiTouch = isOn; }

bool Input::IsLeftAlone() { return Clock::Current().UnscaledTime() - Current().usedAt > kPatience; }

double Input::SecondsLeftAlone() {
    // Ticks are ten-millionths of a second: 25,000,000 of them make 2.5 seconds.
    return static_cast<double>(Clock::Current().UtcTicks() - Current().usedAtUtc) / 1e7;
}

const InputFrame& Input::Frame() { return Current().frame; }

double Input::Wait() { return Current().wait; }

void Input::TellWait(double seconds) { Current().nextWait = seconds; }

void Input::Begin(InputFrame frame) {
    State& state = Current();
    // Taken over and reset, so that a wait counts for one frame only.
    state.wait = std::exchange(state.nextWait, 0);
    if (!state.isMultiTouch && frame.touches.size() > 1) {
        // Keeps the finger that is followed already, even if another one is listed first, or the
        // pointer would jump.
        const Touch* first = FindTouch(frame.touches, state.primaryFinger);
        frame.touches = {first ? *first : frame.touches.front()};
    }
    for (Touch& touch : frame.touches) {
        // `state.frame` is still the previous frame here, so this must come before the new one is
        // stored. A finger that went from x = 100 to 130 gets a delta of 30; one that has just
        // begun gets none from here, even if its id was in use before.
        const Touch* before = FindTouch(state.frame.touches, touch.id);
        if (before && touch.phase != Touch::Phase::Began)
            touch.delta = touch.position - before->position;
        touch.deltaTime = Clock::Current().UnscaledDeltaTime();
    }
    // A time before the last use means another clock. Without a new note, the time left alone
    // would be negative until that clock caught up.
    const bool isAnotherClock = Clock::Current().UnscaledTime() < state.usedAt;
    if (IsUse(frame, state.frame) || std::exchange(state.isNew, false) || isAnotherClock)
        state.NoteUse();
    const auto isBackKey = [](const KeyPress& press) { return press.key == Key::Escape; };
    // Comes after the use was noted, so a back key that is swallowed here still counts as one. The
    // scene is searched for blindfolds only when the key is there.
    if (std::ranges::any_of(frame.keys, isBackKey) && Blindfold::IsAnyOn())
        std::erase_if(frame.keys, isBackKey);
    state.frame = std::move(frame);
    FollowPrimaryPointer(state);
}

} // namespace Engine
