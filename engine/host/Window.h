#pragma once

// The game's window on the desktop: what the player does with mouse, fingers and keys, and what happens to the window.

#include "engine/base/Exception.h"
#include "engine/ui/input/InputFrame.h"

#include <functional>
#include <memory>
#include <string>

namespace Engine {

struct Bitmap;

ENGINE_EXCEPTION(NoWindowException, InvalidOperationException);

class Window {
public:
    /// Raises a `NoWindowException` where nobody would see it.
    Window(const std::string& title, int width, int height);
    ~Window();

    /// The window's handle for the renderer.
    void* Handle() const;
    void SetIcon(const Bitmap& icon);
    /// Follows the desktop's scale. Where the free space doesn't hold it with its frame, it is smaller in the same
    /// shape.
    void FitDesktop();
    float Dpi() const;
    bool IsMinimized() const;
    /// Whether the desktop has lost the picture since the last call: the window was covered, minimised or resized.
    bool TakeRepaintWish();
    /// Returns when the player has opened the window again or ends the game.
    void WaitWhileMinimized();

    /// Reads what happened since the last call. What concerns the whole program goes to `Application`.
    InputFrame ReadInput();

    /// Calls `action` when the desktop has gone and taken the window along. It may come from within any call to the
    /// window, and none may follow.
    void OnDisplayGone(std::function<void()> action);

private:
    struct State;
    std::unique_ptr<State> _state;
};

} // namespace Engine
