#pragma once

// The frame's input, for code that would rather look than be called.

#include "engine/ui/input/InputFrame.h"

#include <optional>

namespace Engine {

class Input {
public:
    /// Went down in this frame.
    static bool WentDown(Key key);

    // The primary pointer: the first finger, or the mouse with its left button.
    static bool IsPointerHeld();
    static Vector2 PointerPosition();

    /// What the finger or the mouse with this `PointerData::id` has done since the last frame. Its phase is `Ended`
    /// when it was lifted, and it is none when that happened where nobody saw it, as behind another window.
    static std::optional<Touch> Pointer(int id);

    /// The fingers on the screen, without those that `SetMultiTouch` leaves out.
    static const std::vector<Touch>& Touches();
    /// Off: only the first finger counts.
    static void SetMultiTouch(bool isOn);

    /// Nobody has touched anything or come back to the game for a while. What moves only to please rests then, and
    /// saves the battery.
    static bool IsLeftAlone();
    /// The same in seconds of the device's clock, which also pass while the computer sleeps.
    static double SecondsLeftAlone();

    static const InputFrame& Frame();
    /// For so many seconds the frame's press may have waited, behind a slow frame or behind others.
    static double Wait();

    /// Called once a frame, before anybody looks.
    static void Begin(InputFrame frame);
    /// `Wait` of the next frame.
    static void TellWait(double seconds);
};

} // namespace Engine
