#pragma once

// Work handed to the main thread, where all game logic lives. Drained once at the start of every frame.

#include <functional>

namespace Engine {

class MainThread {
public:
    /// The calling thread becomes the main thread.
    static void Claim();
    static bool IsCurrent();

    /// Runs `action` in the next frame's step, also when called on the main thread.
    static void Post(std::function<void()> action);
    /// Runs `action` at once on the main thread, else in the next frame's step.
    static void Run(std::function<void()> action);
    /// Runs `action` on the main thread once `seconds` of real time have passed.
    static void PostAfter(double seconds, std::function<void()> action);

    /// Runs what was posted before this call and what is due. An error is logged; the others still run.
    static void RunPosted();
};

} // namespace Engine
