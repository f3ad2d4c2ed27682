// A full game screen, drawn by the renderer and, side by side, by bare SDL calls that show the same rectangles.
// The window benchmarks need a display; there is none on a build machine unless a virtual one runs.

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/TextLayout.h"
#include "engine/graphics/Texture.h"

#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>

#include <map>
#include <vector>

namespace {

using namespace Engine;

constexpr int kWidth = 1080;
constexpr int kHeight = 1920;

// A rectangle in pixels, counted from the top left corner with y downwards, and the colour that
// its texture is multiplied with.
struct Picture {
    std::shared_ptr<Texture> texture;
    SDL_Rect area;
    Color color = kWhite;
};

// A disc with a soft rim. The alpha comes from the squared radius less the squared distance from
// the middle: at size 96 the middle has 2304 / 8 = 288, cut to 255; 40 pixels away it is (2304 -
// 1600) / 8 = 88; outside the disc the value is negative and becomes 0.
std::shared_ptr<Texture> MakeDisc(int size) {
    std::vector<Pixel> pixels;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const int fromRim = size * size / 4 - (x - size / 2) * (x - size / 2) - (y - size / 2) * (y - size / 2);
            pixels.push_back({static_cast<std::uint8_t>(x), static_cast<std::uint8_t>(y), 90,
                              static_cast<std::uint8_t>(std::clamp(fromRim / 8, 0, 255))});
        }
    return Texture::FromPixels(size, size, std::move(pixels));
}

/// A background, a board of tiles with letters, a row of icons, some lines of text.
std::vector<Picture> MakeScreen() {
    std::vector<Picture> pictures;
    const auto background =
        Texture::FromPixels(kWidth, kHeight, std::vector<Pixel>(kWidth * kHeight, {90, 150, 210, 255}));
    pictures.push_back({background, {0, 0, kWidth, kHeight}});
    const auto tile = MakeDisc(96);
    // Ten to a row: i = 23 is column 3 of row 2, at x = 340 and y = 400. All 80 share one texture.
    for (int i = 0; i < 80; ++i)
        pictures.push_back({tile, {40 + i % 10 * 100, 200 + i / 10 * 100, 96, 96}, {1, 0.9f, 0.8f, 1}});
    // The letters follow all the tiles because pictures are drawn in the order of the list. Each
    // sits 20 pixels right of and below its tile's corner.
    for (int i = 0; i < 80; ++i) {
        TextStyle style;
        style.size = 64;
        style.isBold = true;
        const auto letter = TextLayout(std::string(1, static_cast<char>('A' + i % 26)), style, {}).Draw(1).texture;
        pictures.push_back({letter, {60 + i % 10 * 100, 220 + i / 10 * 100, letter->Width(), letter->Height()}});
    }
    // Forty discs from 60 to 99 pixels wide, each with pixels of its own, so here the texture
    // changes with every picture.
    for (int i = 0; i < 40; ++i) {
        const auto icon = MakeDisc(60 + i);
        pictures.push_back({icon, {20 + i % 10 * 104, 1100 + i / 10 * 104, 60 + i, 60 + i}, {1, 1, 1, 0.8f}});
    }
    for (int i = 0; i < 12; ++i) {
        const auto line =
            TextLayout("A line of text on the screen, number " + std::to_string(i), {}, {}).Draw(1).texture;
        pictures.push_back({line, {60, 1540 + i * 30, line->Width(), line->Height()}, {0.1f, 0.1f, 0.3f, 1}});
    }
    return pictures;
}

// Turns pixels into the renderer's units, where the middle of the screen is 0, y points up and the
// top edge is at kHalfHeight. Pixel y = 0 gives 960 * unit, which is just kHalfHeight; y = 1920
// gives its negative.
DrawList MakeList(const std::vector<Picture>& pictures) {
    DrawList list;
    const float unit = 2 * Renderer::kHalfHeight / kHeight;
    for (const auto& [texture, area, color] : pictures) {
        const auto at = [&](int x, int y) {
            return Vector2{static_cast<float>(x - kWidth / 2) * unit, static_cast<float>(kHeight / 2 - y) * unit};
        };
        const int right = area.x + area.w, bottom = area.y + area.h;
        // The corners go from bottom left over top left and top right to bottom right. The
        // texture's second coordinate is 0 at the bottom and 1 at the top, against the direction
        // of the pixel rows.
        list.AddQuad(texture, {{{at(area.x, bottom), color, {0, 0}},
                                {at(area.x, area.y), color, {0, 1}},
                                {at(right, area.y), color, {1, 1}},
                                {at(right, bottom), color, {1, 0}}}});
    }
    return list;
}

/// The same screen by one SDL call for each picture.
class BareScreen {
public:
    // Textures and colours are prepared here, so that Draw, the timed part, only has to set them
    // and copy.
    BareScreen(SDL_Renderer* renderer, const std::vector<Picture>& pictures) : _renderer(renderer) {
        for (const Picture& picture : pictures) {
            // A reference into the map: a texture seen for the first time gets a null entry, which
            // is filled below. Pictures with the same Texture thus share one SDL texture.
            SDL_Texture*& texture = _textures[picture.texture.get()];
            if (!texture) {
                texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC,
                                            picture.texture->Width(), picture.texture->Height());
                // The last argument is the length of a row in bytes, four for each pixel.
                SDL_UpdateTexture(texture, nullptr, picture.texture->Pixels().data(), picture.texture->Width() * 4);
                SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
                SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
            }
            // Cuts off the fraction: 1 becomes 255 and 0.9 becomes 229. Channels have to lie
            // between 0 and 1 to fit into a byte.
            const auto byte = [](float channel) { return static_cast<Uint8>(channel * 255); };
            const Color& color = picture.color;
            _copies.push_back({texture, picture.area, {byte(color.r), byte(color.g), byte(color.b), byte(color.a)}});
        }
    }
    // Has to run before the renderer is destroyed, since SDL frees a renderer's textures along
    // with it. DrawBare keeps this order by holding the screen in a local variable.
    ~BareScreen() {
        for (const auto& [original, texture] : _textures)
            SDL_DestroyTexture(texture);
    }

    void Draw() const {
        SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 255);
        SDL_RenderClear(_renderer);
        for (const Copy& copy : _copies) {
            // Colour and alpha stay with the texture, which several pictures may share, so both
            // are set again before each copy.
            SDL_SetTextureColorMod(copy.texture, copy.color.r, copy.color.g, copy.color.b);
            SDL_SetTextureAlphaMod(copy.texture, copy.color.a);
            SDL_RenderCopy(_renderer, copy.texture, nullptr, &copy.area);
        }
        SDL_RenderPresent(_renderer);
    }

private:
    struct Copy {
        // Borrowed from _textures, which keeps it until the destructor.
        SDL_Texture* texture;
        SDL_Rect area;
        SDL_Color color;
    };

    SDL_Renderer* _renderer;
    std::map<const Texture*, SDL_Texture*> _textures;
    std::vector<Copy> _copies;
};

/// A window without vertical synchronisation; none where there is no display.
class Window {
public:
    Window() {
        // Has to be set before a renderer is created. With synchronisation on, presenting would
        // wait for the display and hide the time that drawing takes.
        SDL_SetHint(SDL_HINT_RENDER_VSYNC, "0");
        if (SDL_Init(SDL_INIT_VIDEO) == 0)
            _window = SDL_CreateWindow("Benchmark", 0, 0, kWidth, kHeight, SDL_WINDOW_OPENGL);
    }
    ~Window() {
        // Renderers on this window must be gone by now. The benchmarks declare their Window first,
        // so it is destroyed last.
        SDL_DestroyWindow(_window);
        SDL_Quit();
    }

    // Null marks the benchmark as skipped; callers must check for it before they create a
    // renderer.
    SDL_Window* Get(benchmark::State& state) const {
        if (!_window)
            state.SkipWithError("no display");
        return _window;
    }

private:
    SDL_Window* _window = nullptr;
};

// The list is built once, ahead of the loop, so this times the drawing of a list that stays the
// same. ChangingList covers the other case.
void Draw(benchmark::State& state, Renderer& renderer) {
    const DrawList list = MakeList(MakeScreen());
    for (auto _ : state) {
        renderer.Draw(list, kBlack);
        renderer.Present();
    }
}

void DrawBare(benchmark::State& state, SDL_Renderer* renderer) {
    const BareScreen screen(renderer, MakeScreen());
    for (auto _ : state)
        screen.Draw();
}

void InMemory(benchmark::State& state) { Draw(state, *Renderer::CreateHeadless(kWidth, kHeight)); }
BENCHMARK(InMemory)->Unit(benchmark::kMicrosecond);

void InMemoryBareSdl(benchmark::State& state) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, kWidth, kHeight, 32, SDL_PIXELFORMAT_XBGR8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    DrawBare(state, renderer);
    // The renderer draws into the surface, so it has to go first.
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
}
BENCHMARK(InMemoryBareSdl)->Unit(benchmark::kMicrosecond);

void OnWindow(benchmark::State& state) {
    const Window window;
    if (SDL_Window* handle = window.Get(state))
        Draw(state, *Renderer::CreateForWindow(handle));
}
BENCHMARK(OnWindow)->Unit(benchmark::kMicrosecond);

void OnWindowBareSdl(benchmark::State& state) {
    const Window window;
    SDL_Window* handle = window.Get(state);
    if (!handle)
        return;
    // With -1 SDL takes the first driver that fits the flags.
    SDL_Renderer* renderer = SDL_CreateRenderer(handle, -1, 0);
    DrawBare(state, renderer);
    SDL_DestroyRenderer(renderer);
}
BENCHMARK(OnWindowBareSdl)->Unit(benchmark::kMicrosecond);

/// A list that changes in every frame.
void ChangingList(benchmark::State& state) {
    // The pictures are made only once; the time covers building the list as well as what the
    // renderer does with a new one.
    const auto pictures = MakeScreen();
    const auto renderer = Renderer::CreateHeadless(16, 16); // next to nothing to fill
    for (auto _ : state) {
        const DrawList list = MakeList(pictures);
        renderer->Draw(list, kBlack);
        renderer->Present();
    }
}
BENCHMARK(ChangingList)->Unit(benchmark::kMicrosecond);

} // namespace
