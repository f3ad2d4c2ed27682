#pragma once

// The user interface's share of a frame. The host calls the three steps in this order, with the scene's own steps
// between the first and the second.

#include "engine/ui/Forward.h"

namespace Engine {

class DrawList;

class UiSystem {
public:
    /// Pointer and key events, before anything else happens in the frame.
    static void ProcessInput(const InputFrame& input);
    /// Places what follows rules, after the late updates.
    static void Layout();
    /// What the frame shows. While its version stays, nothing has changed and nothing needs drawing.
    static const DrawList& Draw();
};

} // namespace Engine
