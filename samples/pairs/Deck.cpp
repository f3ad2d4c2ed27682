/*
 * Loads the pictures one after another; their order matters, as the index is the pair's number.
 */
#include "samples/pairs/Deck.h"

#include "engine/assets/Resources.h"
#include "engine/graphics/Sprite.h"

namespace Pairs {

Engine::Task<> Deck::Load() {
    _pictures.clear();
    for (const char* name : {"star", "heart", "moon", "drop", "sun", "leaf", "gem", "bell"})
        _pictures.push_back(co_await Engine::Resources::LoadAsync<Engine::Sprite>(std::string("cards/") + name));
}

} // namespace Pairs
