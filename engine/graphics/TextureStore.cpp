/*
 * Keeps one SDL texture per picture and uploads the pixels again when the picture's version
 * differs from the one noted. `Get` finds or adds the entry and `Load` fills it; `FreeUnused` has
 * to be called now and then, as entries don't keep their pictures alive.
 */
#include "engine/graphics/TextureStore.h"

#include "engine/base/Console.h"
#include "engine/graphics/Texture.h"

#include <SDL_render.h>
#include <string>
#include <utility>

namespace Engine {

// Must run while the renderer still exists, since SDL destroys a renderer's textures together with
// it.
TextureStore::~TextureStore() {
    for (const auto& [original, entry] : _entries)
        if (entry.texture)
            SDL_DestroyTexture(entry.texture);
}

SDL_Texture* TextureStore::Get(const std::shared_ptr<Texture>& texture) {
    // A new picture may get the address of one that is gone. Its version differs, so the old entry
    // is loaded afresh.
    Entry& entry = _entries[texture.get()];
    if (entry.version != texture->Version()) {
        entry.original = texture;
        Load(entry, *texture);
    }
    return entry.texture;
}

void TextureStore::Load(Entry& entry, const Texture& texture) {
    // Noted before anything can fail, so a picture that can't be made is reported once and not in
    // every frame.
    entry.version = texture.Version();
    if (entry.width != texture.Width() || entry.height != texture.Height()) {
        if (SDL_Texture* old = std::exchange(entry.texture, nullptr))
            SDL_DestroyTexture(old);
        entry.width = texture.Width();
        entry.height = texture.Height();
        if (entry.width == 0 || entry.height == 0)
            return;
        entry.texture =
            SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, entry.width, entry.height);
        if (!entry.texture) {
            Console::Error("The picture '" + texture.Name() + "' can't be drawn: " + SDL_GetError());
            return;
        }
        SDL_SetTextureScaleMode(entry.texture, SDL_ScaleModeLinear);
    }
    const auto& pixels = texture.Pixels();
    if (entry.texture)
        SDL_UpdateTexture(entry.texture, nullptr, pixels.data(), entry.width * static_cast<int>(sizeof(Pixel)));
}

void TextureStore::FreeUnused() {
    std::erase_if(_entries, [](const auto& entry) {
        if (!entry.second.original.expired())
            return false;
        // The entry holds a bare pointer, so erasing it alone would leave the SDL texture behind.
        if (entry.second.texture)
            SDL_DestroyTexture(entry.second.texture);
        return true;
    });
}

} // namespace Engine
