#pragma once

// The game's window on the desktop: what the player does with mouse, fingers and keys, and what happens to the window.

#include "engine/ui/input/InputFrame.h"

#include <memory>
#include <string>

namespace Engine {

class Window {
public:
    Window(const std::string& title, int width, int height);
    ~Window();

    /// The window's handle for the renderer.
    void* Handle() const;
    /// Drawing size in pixels.
    Vector2 Size() const;
    float Dpi() const;
    bool IsMinimized() const;
    void Minimize();

    /// Reads what happened since the last call. Life-cycle events go to `Application`, a wish to close ends the game.
    InputFrame ReadInput();

private:
    struct State;
    std::unique_ptr<State> _state;
};

} // namespace Engine
