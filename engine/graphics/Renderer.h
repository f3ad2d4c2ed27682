#pragma once

// Draws lists of triangles, on a window or into memory. The camera sees `kHalfHeight` world units up and down from the
// world's origin at the screen's centre.

#include "engine/base/Math.h"
#include "engine/graphics/Forward.h"

#include <memory>

namespace Engine {

class Renderer {
public:
    /// World units from the screen's centre to its upper edge.
    static constexpr float kHalfHeight = 5;

    /// Draws into memory, in software: for tests, pictures and machines without a display.
    static std::unique_ptr<Renderer> CreateHeadless(int width, int height);
    /// Draws on an SDL window, on its graphics processor where there is one.
    static std::unique_ptr<Renderer> CreateForWindow(void* sdlWindow);
    ~Renderer();
    Renderer(const Renderer&) = delete;

    /// The one made last; none before.
    static Renderer* Current();

    /// Screen size in pixels.
    int Width() const;
    int Height() const;
    /// Headless only: a window brings its size with it.
    void Resize(int width, int height);

    /// A list that has not changed since the last call costs no more than its draw calls.
    void Draw(const DrawList& list, const Color& background);
    /// Shows what was drawn.
    void Present();

    /// A copy of what was drawn last.
    std::shared_ptr<Texture> Capture();

private:
    class Backend;
    class InMemory;
    class OnPlainWindow;
    class OnGraphicsProcessor;

    explicit Renderer(std::unique_ptr<Backend> backend);

    std::unique_ptr<Backend> _backend;
};

} // namespace Engine
