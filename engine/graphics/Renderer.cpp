/*
 * Turns draw lists into frames through one of three backends: a canvas in memory, a plain window
 * that gets such a canvas copied over, or SDL's renderer. `Draw` converts the list to a
 * `ScreenMesh` in pixels, keeps it in the backend with the background, and hands both to the
 * backend; `Present` then shows the result. The mesh is refilled only when the list's version or
 * the screen's size differs from the last draw. `Capture` draws the kept mesh anew in memory,
 * whichever backend is in use.
 */
#include "engine/graphics/Renderer.h"

#include "engine/base/Exception.h"
#include "engine/graphics/Rasterizer.h"
#include "engine/graphics/ScreenMesh.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/TextureStore.h"

#include <SDL.h>
#include <string>
#include <utility>

namespace Engine {
namespace {

Renderer* current = nullptr;

[[noreturn]] void Fail(const std::string& what) { throw InvalidOperationException(what + ": " + SDL_GetError()); }

Bitmap MakeCanvas(int width, int height) {
    // Widened before multiplying: 100000 x 100000 would overflow an int and could slip past the
    // limit.
    if (width <= 0 || height <= 0 || std::int64_t(width) * height > Bitmap::kMostPixels)
        throw InvalidOperationException("No screen of " + std::to_string(width) + " x " + std::to_string(height) +
                                        " pixels can be made");
    return {width, height};
}

/// Drivers that only play a graphics processor are slower than drawing in memory.
bool HasGraphicsProcessor(SDL_Renderer* renderer) {
    SDL_RendererInfo info;
    SDL_GetRendererInfo(renderer, &info);
    if (!std::string_view(info.name).starts_with("opengl"))
        return !(info.flags & SDL_RENDERER_SOFTWARE);
    constexpr unsigned kDriverName = 0x1F01;
    const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    // When the driver can't be asked for its name, it counts as a graphics processor.
    const char* driver = getString ? getString(kDriverName) : nullptr;
    return !driver || (!SDL_strstr(driver, "llvmpipe") && !SDL_strstr(driver, "softpipe"));
}

/// Nothing can be copied onto a window of Wayland's.
bool HasPlainWindows() { return std::string_view(SDL_GetCurrentVideoDriver()) != "wayland"; }

} // namespace

/// Where frames go.
class Renderer::Backend {
public:
    virtual ~Backend() = default;

    virtual SDL_Point Size() const = 0;
    virtual void Resize(int, int) {}
    virtual void Draw(const ScreenMesh& mesh, const Color& ground) = 0;
    virtual void Present() = 0;

    // What was drawn last.
    ScreenMesh mesh;
    std::uint64_t listVersion = 0;
    int width = 0;
    int height = 0;
    Color background;
};

class Renderer::InMemory : public Backend {
public:
    InMemory(int width, int height) : _canvas(MakeCanvas(width, height)) {}

    SDL_Point Size() const override { return {_canvas.width, _canvas.height}; }
    // What was drawn is lost. If the new size is refused, the exception comes before the
    // assignment and the old canvas stays.
    void Resize(int width, int height) override { _canvas = MakeCanvas(width, height); }
    void Draw(const ScreenMesh& mesh, const Color& ground) override { Rasterize(mesh, ground, _canvas); }
    void Present() override {}

private:
    Bitmap _canvas;
};

/// A window without a graphics processor: frames are drawn in memory and copied over.
class Renderer::OnPlainWindow : public Backend {
public:
    explicit OnPlainWindow(SDL_Window* window) : _window(window) {
        // Must be set before the first `SDL_GetWindowSurface`, or SDL may put a renderer of its
        // own behind the window's surface.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    }

    SDL_Point Size() const override {
        SDL_Point size;
        SDL_GetWindowSizeInPixels(_window, &size.x, &size.y);
        return size;
    }
    void Draw(const ScreenMesh& mesh, const Color& ground) override {
        // `width` and `height` are the base's, just set by `Renderer::Draw`, so the canvas follows
        // the window and is made anew only when its size changes.
        if (_canvas.width != width || _canvas.height != height)
            _canvas = MakeCanvas(width, height);
        Rasterize(mesh, ground, _canvas);
    }
    void Present() override {
        // Asked for on each frame, since resizing a window makes its old surface invalid.
        SDL_Surface* surface = SDL_GetWindowSurface(_window);
        if (!surface)
            Fail("The window can't be drawn on");
        // The window may have changed its size since `Draw`, so only the part that both have is
        // copied. Each side has its own bytes per row.
        SDL_ConvertPixels(std::min(_canvas.width, surface->w), std::min(_canvas.height, surface->h),
                          SDL_PIXELFORMAT_RGBA32, _canvas.pixels.data(),
                          _canvas.width * static_cast<int>(sizeof(Pixel)), surface->format->format, surface->pixels,
                          surface->pitch);
        SDL_UpdateWindowSurface(_window);
    }

private:
    SDL_Window* _window;
    Bitmap _canvas;
};

class Renderer::OnGraphicsProcessor : public Backend {
public:
    explicit OnGraphicsProcessor(SDL_Renderer* renderer)
        : _renderer(renderer, SDL_DestroyRenderer), _textures(renderer) {}

    SDL_Point Size() const override {
        SDL_Point size;
        SDL_GetRendererOutputSize(_renderer.get(), &size.x, &size.y);
        return size;
    }
    void Draw(const ScreenMesh& mesh, const Color& ground) override {
        SDL_Renderer* renderer = _renderer.get();
        _textures.FreeUnused();
        const Pixel clear = ToPixel(ground);
        // The clip of the last frame still holds in SDL. Lifting it makes SDL agree with the empty
        // `clip` below, which the loop relies on to skip needless changes.
        SDL_RenderSetClipRect(renderer, nullptr);
        SDL_SetRenderDrawColor(renderer, clear.r, clear.g, clear.b, clear.a);
        SDL_RenderClear(renderer);
        SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
        std::optional<ScreenMesh::Area> clip;
        for (const ScreenMesh::Run& run : mesh.Runs()) {
            if (run.clip && (run.clip->width <= 0 || run.clip->height <= 0))
                continue;
            if (clip != run.clip) {
                clip = run.clip;
                const SDL_Rect area = clip ? SDL_Rect{clip->x, clip->y, clip->width, clip->height} : SDL_Rect{};
                SDL_RenderSetClipRect(renderer, clip ? &area : nullptr);
            }
            DrawRun(mesh, run);
        }
    }
    void Present() override { SDL_RenderPresent(_renderer.get()); }

private:
    void DrawRun(const ScreenMesh& mesh, const ScreenMesh::Run& run) {
        SDL_Texture* texture = run.texture ? _textures.Get(run.texture) : nullptr;
        // A texture that can't be had drops its run; drawn without one, it would show as plain
        // coloured shapes.
        if (run.texture && !texture)
            return;
        // The mode stays with the texture, and a faded run may have used the same one before, so
        // it is set for each run. Skipping the blend needs both opaque vertices and an opaque
        // texture.
        if (texture)
            SDL_SetTextureBlendMode(texture,
                                    run.isOpaque && run.texture->IsOpaque() ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
        const ScreenVertex* vertices = mesh.Vertices().data();
        // The indices count from the first vertex of the whole mesh, so all vertices are passed
        // and only the indices are cut to the run. Positions, colours and texture places are read
        // out of the same array, one `ScreenVertex` apart.
        SDL_RenderGeometryRaw(_renderer.get(), texture, &vertices->x, sizeof(ScreenVertex),
                              reinterpret_cast<const SDL_Color*>(&vertices->color), sizeof(ScreenVertex), &vertices->u,
                              sizeof(ScreenVertex), static_cast<int>(mesh.Vertices().size()),
                              mesh.Indices().data() + run.firstIndex, run.indexCount, sizeof(std::uint32_t));
    }

    // Declared before the store, so that the store is destroyed while the renderer still lives.
    std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> _renderer;
    TextureStore _textures;
};

std::unique_ptr<Renderer> Renderer::CreateHeadless(int width, int height) {
    return std::unique_ptr<Renderer>(new Renderer(std::make_unique<InMemory>(width, height)));
}

std::unique_ptr<Renderer> Renderer::CreateForWindow(void* sdlWindow) {
    auto* window = static_cast<SDL_Window*>(sdlWindow);
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    // Whoever names a driver in SDL's way gets it, even a slow one.
    if (renderer && (HasGraphicsProcessor(renderer) || SDL_GetHint(SDL_HINT_RENDER_DRIVER) || !HasPlainWindows()))
        return std::unique_ptr<Renderer>(new Renderer(std::make_unique<OnGraphicsProcessor>(renderer)));
    // A window can't have a renderer and a surface at once, so the slow renderer must go first.
    if (renderer)
        SDL_DestroyRenderer(renderer);
    return std::unique_ptr<Renderer>(new Renderer(std::make_unique<OnPlainWindow>(window)));
}

Renderer::Renderer(std::unique_ptr<Backend> backend) : _backend(std::move(backend)) { current = this; }

Renderer::~Renderer() {
    // With A made before B, destroying A leaves B current, and destroying B leaves none even while
    // A lives.
    if (current == this)
        current = nullptr;
}

Renderer* Renderer::Current() { return current; }

int Renderer::Width() const { return _backend->Size().x; }

int Renderer::Height() const { return _backend->Size().y; }

void Renderer::Resize(int width, int height) { _backend->Resize(width, height); }

void Renderer::Draw(const DrawList& list, const Color& background) {
    Backend& backend = *_backend;
    const auto [width, height] = backend.Size();
    if (backend.listVersion != list.Version() || backend.width != width || backend.height != height) {
        backend.listVersion = list.Version();
        backend.width = width;
        backend.height = height;
        backend.mesh.Fill(list, width, height);
    }
    backend.background = background;
    backend.Draw(backend.mesh, background);
}

void Renderer::Present() { _backend->Present(); }

std::shared_ptr<Texture> Renderer::Capture() {
    Bitmap canvas = MakeCanvas(Width(), Height());
    Rasterize(_backend->mesh, _backend->background, canvas);
    return Texture::FromBitmap(std::move(canvas));
}

} // namespace Engine
