#include "engine/graphics/Renderer.h"

#include "engine/base/Exception.h"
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

SDL_Color ToSdl(const Color& color) {
    const auto byte = [](float channel) { return static_cast<Uint8>(Clamp01(channel) * 255 + 0.5f); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

} // namespace

struct Renderer::Backend {
    explicit Backend(SDL_Renderer* renderer, SDL_Surface* screen = nullptr)
        : renderer(renderer), screen(screen), textures(std::make_unique<TextureStore>(renderer)) {
        SDL_RendererInfo info;
        SDL_GetRendererInfo(renderer, &info);
        isSoftware = info.flags & SDL_RENDERER_SOFTWARE;
    }
    ~Backend() {
        textures.reset();
        SDL_DestroyRenderer(renderer);
        SDL_FreeSurface(screen);
    }
    Backend(const Backend&) = delete;

    static std::unique_ptr<Backend> Headless(int width, int height);
    void Draw(const ScreenMesh& mesh, const Color& background);
    Bitmap ReadPixels(int width, int height);

    SDL_Renderer* renderer;
    SDL_Surface* screen; // headless only
    bool isSoftware;
    std::unique_ptr<TextureStore> textures;

    // What was drawn last.
    ScreenMesh mesh;
    std::uint64_t listVersion = 0;
    int width = 0;
    int height = 0;
    Color background;
};

std::unique_ptr<Renderer::Backend> Renderer::Backend::Headless(int width, int height) {
    // The order of channels is that of the textures: SDL copies such pixels fastest.
    SDL_Surface* screen = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_XBGR8888);
    SDL_Renderer* renderer = screen ? SDL_CreateSoftwareRenderer(screen) : nullptr;
    if (!renderer) {
        SDL_FreeSurface(screen);
        Fail("No screen of " + std::to_string(width) + " x " + std::to_string(height) + " pixels can be made");
    }
    return std::make_unique<Backend>(renderer, screen);
}

void Renderer::Backend::Draw(const ScreenMesh& shown, const Color& ground) {
    const SDL_Color clear = ToSdl(ground);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, clear.r, clear.g, clear.b, clear.a);
    SDL_RenderClear(renderer);
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
    const ScreenVertex* vertices = shown.Vertices().data();
    std::optional<ScreenMesh::Area> clip;
    for (const ScreenMesh::Run& run : shown.Runs()) {
        if (run.clip && (run.clip->width <= 0 || run.clip->height <= 0))
            continue;
        if (clip != run.clip) {
            clip = run.clip;
            const SDL_Rect area = clip ? SDL_Rect{clip->x, clip->y, clip->width, clip->height} : SDL_Rect{};
            SDL_RenderSetClipRect(renderer, clip ? &area : nullptr);
        }
        SDL_Texture* texture = nullptr;
        if (run.texture) {
            const TextureStore::Copy& copy = textures->Get(run.texture);
            if (!copy.texture)
                continue;
            texture = copy.texture;
            SDL_SetTextureBlendMode(texture, copy.isOpaque && run.isOpaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
        }
        SDL_RenderGeometryRaw(renderer, texture, &vertices->x, sizeof(ScreenVertex),
                              reinterpret_cast<const SDL_Color*>(vertices->color), sizeof(ScreenVertex), &vertices->u,
                              sizeof(ScreenVertex), static_cast<int>(shown.Vertices().size()),
                              shown.Indices().data() + run.firstIndex, run.indexCount, sizeof(int));
    }
}

Bitmap Renderer::Backend::ReadPixels(int width, int height) {
    Bitmap bitmap(width, height);
    if (SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGBA32, bitmap.pixels.data(),
                             width * static_cast<int>(sizeof(Pixel))) != 0)
        Fail("The screen can't be read");
    return bitmap;
}

std::unique_ptr<Renderer> Renderer::CreateHeadless(int width, int height) {
    return std::unique_ptr<Renderer>(new Renderer(Backend::Headless(width, height)));
}

std::unique_ptr<Renderer> Renderer::CreateForWindow(void* sdlWindow) {
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_Renderer* renderer = SDL_CreateRenderer(static_cast<SDL_Window*>(sdlWindow), -1, SDL_RENDERER_PRESENTVSYNC);
    if (!renderer)
        Fail("The window can't be drawn on");
    return std::unique_ptr<Renderer>(new Renderer(std::make_unique<Backend>(renderer)));
}

Renderer::Renderer(std::unique_ptr<Backend> backend) : _backend(std::move(backend)) { current = this; }

Renderer::~Renderer() {
    if (current == this)
        current = nullptr;
}

Renderer* Renderer::Current() { return current; }

int Renderer::Width() const {
    int width = 0;
    SDL_GetRendererOutputSize(_backend->renderer, &width, nullptr);
    return width;
}

int Renderer::Height() const {
    int height = 0;
    SDL_GetRendererOutputSize(_backend->renderer, nullptr, &height);
    return height;
}

void Renderer::Resize(int width, int height) {
    if (_backend->screen && (width != Width() || height != Height()))
        _backend = Backend::Headless(width, height);
}

void Renderer::Draw(const DrawList& list, const Color& background) {
    Backend& backend = *_backend;
    const int width = Width(), height = Height();
    if (backend.listVersion != list.Version() || backend.width != width || backend.height != height) {
        backend.listVersion = list.Version();
        backend.width = width;
        backend.height = height;
        backend.mesh.Fill(list, width, height, backend.isSoftware);
        backend.textures->FreeUnused();
    }
    backend.background = background;
    backend.Draw(backend.mesh, background);
}

void Renderer::Present() { SDL_RenderPresent(_backend->renderer); }

std::shared_ptr<Texture> Renderer::Capture() {
    // What was shown may be gone from the memory it was drawn in.
    _backend->Draw(_backend->mesh, _backend->background);
    return Texture::FromBitmap(_backend->ReadPixels(Width(), Height()));
}

std::shared_ptr<Texture> Renderer::DrawToTexture(const DrawList& list, int width, int height) {
    Backend& backend = *_backend;
    SDL_Texture* target =
        SDL_CreateTexture(backend.renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
    if (!target)
        Fail("No texture of " + std::to_string(width) + " x " + std::to_string(height) + " pixels can be made");
    ScreenMesh mesh;
    mesh.Fill(list, width, height, backend.isSoftware);
    SDL_SetRenderTarget(backend.renderer, target);
    backend.Draw(mesh, kClear);
    Bitmap bitmap = backend.ReadPixels(width, height);
    SDL_SetRenderTarget(backend.renderer, nullptr);
    SDL_DestroyTexture(target);
    DividePixelsByAlpha(bitmap.pixels);
    SpreadColors(bitmap);
    return Texture::FromBitmap(std::move(bitmap));
}

} // namespace Engine
