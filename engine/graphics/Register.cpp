/*
 * Turns file bytes into textures and sprites, and enters both kinds with their loaders for
 * `Resources`. A sprite is made from the texture it names plus the borders and pivot read from the
 * first `<svg` tag of its own bytes. The asynchronous loaders await the texture, and the one for
 * sprites then goes through `MakeSprite`, so both ways read borders and pivot alike.
 */
#include "engine/graphics/Register.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteAtlas.h"
#include "engine/graphics/Texture.h"

#include <sstream>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {
namespace {

/// An attribute of the drawing's first tag; empty without one.
std::string ReadAttribute(std::string_view svg, const std::string& attribute) {
    const size_t tag = svg.find("<svg");
    if (tag == std::string_view::npos)
        return {};
    // Without a `>` the length is huge and `substr` stops at the end of the text. The leading
    // space in `opening` keeps `pivot` from matching inside `data-pivot`.
    const std::string_view attributes = svg.substr(tag, svg.find('>', tag) - tag);
    const std::string opening = " " + attribute + "=\"";
    const size_t start = attributes.find(opening);
    if (start == std::string_view::npos)
        return {};
    const std::string_view value = attributes.substr(start + opening.size());
    return std::string(value.substr(0, value.find('"')));
}

// Reading stops at the first thing that is no number: `32 24 x 40` gives 32 and 24, a missing
// attribute gives none.
std::vector<float> ReadNumbers(std::string_view svg, const std::string& attribute) {
    std::istringstream text(ReadAttribute(svg, attribute));
    std::vector<float> numbers;
    for (float number; text >> number;)
        numbers.push_back(number);
    return numbers;
}

/// `<svg data-picture="icons/coin"/>` is another name for that picture: not every disk has links.
std::string PictureOf(const std::string& path, std::string_view bytes) {
    const std::string picture = ReadAttribute(bytes, "data-picture");
    return picture.empty() ? path : picture;
}

std::shared_ptr<Asset> MakeSprite(const std::string& path, const std::string& bytes) {
    const auto texture = Resources::Load<Texture>(PictureOf(path, bytes));
    if (!texture)
        return nullptr;
    // Other counts than one or four leave the default borders, and a pivot without exactly two
    // numbers becomes the centre.
    const auto borders = ReadNumbers(bytes, "data-borders"), pivot = ReadNumbers(bytes, "data-pivot");
    Borders widths;
    if (borders.size() == 1)
        widths = {borders[0], borders[0], borders[0], borders[0]};
    else if (borders.size() == 4)
        widths = {borders[0], borders[1], borders[2], borders[3]};
    return std::make_shared<Sprite>(texture, Rect{0, 0, texture->Size().x, texture->Size().y},
                                    pivot.size() == 2 ? Vector2{pivot[0], pivot[1]} : Vector2{0.5f, 0.5f}, 100, widths);
}

// The arguments are taken by value, since the coroutine still needs them after it was suspended.
Task<std::shared_ptr<Asset>> MakeSpriteAsync(std::string path, std::string bytes) {
    const auto texture = co_await Resources::LoadAsync<Texture>(PictureOf(path, bytes));
    co_return texture ? MakeSprite(path, bytes) : nullptr;
}

std::shared_ptr<Asset> MakeTexture(const std::string&, const std::string& bytes) { return Texture::FromFile(bytes); }

Task<std::shared_ptr<Asset>> MakeTextureAsync(std::string, std::string bytes) {
    co_return co_await Texture::FromFileAsync(std::move(bytes));
}

} // namespace

void RegisterGraphics(Registry& registry) {
    AssetKind::Add(typeid(Texture), {{".svg", ".png", ".jpg"}, MakeTexture, MakeTextureAsync});
    AssetKind::Add(typeid(Sprite), {{".svg", ".png", ".jpg"}, MakeSprite, MakeSpriteAsync});
    registry.Add<SpriteAtlas>("SpriteAtlas");
}

} // namespace Engine
