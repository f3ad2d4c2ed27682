#pragma once

// The copies of textures that a graphics processor draws from. They are made when first drawn, and again when the
// pixels change.

#include "engine/graphics/Forward.h"

#include <cstdint>
#include <memory>
#include <unordered_map>

struct SDL_Renderer;
struct SDL_Texture;

namespace Engine {

class TextureStore {
public:
    explicit TextureStore(SDL_Renderer* renderer) : _renderer(renderer) {}
    ~TextureStore();
    TextureStore(const TextureStore&) = delete;

    /// None when no copy can be made.
    SDL_Texture* Get(const std::shared_ptr<Texture>& texture);
    /// Frees the copies of textures that are gone.
    void FreeUnused();

private:
    struct Entry {
        SDL_Texture* texture = nullptr;
        std::weak_ptr<Texture> original;
        std::uint64_t version = 0;
        int width = 0;
        int height = 0;
    };
    void Load(Entry& entry, const Texture& texture);

    SDL_Renderer* _renderer;
    std::unordered_map<const Texture*, Entry> _entries;
};

} // namespace Engine
