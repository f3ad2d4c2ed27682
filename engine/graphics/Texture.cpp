#include "engine/graphics/Texture.h"

#include "engine/base/Exception.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/CutOuts.h"
#include "engine/graphics/Jpeg.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/TextureSizes.h"
#include "engine/graphics/VectorArt.h"

#include <algorithm>
#include <atomic>
#include <cmath>

namespace Engine {
namespace {

/// More pixels than any screen shows.
constexpr int kWidest = 4096;

std::uint64_t NewVersion() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

void CheckSize(int width, int height, size_t pixels) {
    if (width < 0 || height < 0 || pixels != static_cast<size_t>(width) * static_cast<size_t>(height))
        throw ArgumentException("A texture of " + std::to_string(width) + " x " + std::to_string(height) +
                                " pixels can't be made of " + std::to_string(pixels) + ".");
}

std::uint8_t Multiply(std::uint8_t channel, float factor) {
    return static_cast<std::uint8_t>(std::lround(static_cast<float>(channel) * Clamp01(factor)));
}

} // namespace

Texture::Texture(int width, int height) : _width(width), _height(height), _version(NewVersion()) {}

Texture::~Texture() = default;

std::shared_ptr<Texture> Texture::FromPixels(int width, int height, std::vector<Pixel> pixels) {
    CheckSize(width, height, pixels.size());
    return FromBitmap({width, height, std::move(pixels)});
}

std::shared_ptr<Texture> Texture::FromBitmap(Bitmap bitmap) {
    std::shared_ptr<Texture> texture(new Texture(bitmap.width, bitmap.height));
    texture->_bitmap = std::move(bitmap);
    return texture;
}

std::shared_ptr<Texture> Texture::FromFile(std::string_view bytes) {
    if (IsPng(bytes) || IsJpeg(bytes)) {
        auto bitmap = IsPng(bytes) ? ReadPng(bytes) : ReadJpeg(bytes);
        return bitmap ? FromBitmap(std::move(*bitmap)) : nullptr;
    }
    auto art = VectorArt::Read(bytes);
    if (!art)
        return nullptr;
    std::shared_ptr<Texture> texture(new Texture(art->Width(), art->Height()));
    texture->_vectorArt = std::move(art);
    return texture;
}

const Bitmap& Texture::GetBitmap() const {
    if (_bitmap.pixels.empty() && _vectorArt)
        _bitmap = _vectorArt->Draw(_width, _height);
    return _bitmap;
}

void Texture::SetPixels(int width, int height, std::vector<Pixel> pixels) {
    CheckSize(width, height, pixels.size());
    _width = width;
    _height = height;
    _bitmap = {width, height, std::move(pixels)};
    _vectorArt = nullptr;
    _sizes = nullptr;
    _greyscale = nullptr;
    _cutOuts = nullptr;
    _version = NewVersion();
    ++_repaints;
}

std::string Texture::ToPng() const { return WritePng(GetBitmap()); }

const std::shared_ptr<Texture>& Texture::Greyscale() {
    if (!_greyscale) {
        std::vector<Pixel> pixels = Pixels();
        for (Pixel& pixel : pixels) {
            const auto light = static_cast<std::uint8_t>((299 * pixel.r + 587 * pixel.g + 114 * pixel.b + 500) / 1000);
            pixel = {light, light, light, pixel.a};
        }
        _greyscale = FromPixels(_width, _height, std::move(pixels));
    }
    return _greyscale;
}

const CutOuts& Texture::GetCutOuts() {
    if (!_cutOuts)
        _cutOuts = std::make_unique<CutOuts>(_vectorArt ? CutOuts::Of(*_vectorArt) : CutOuts::Whole(GetBitmap()));
    return *_cutOuts;
}

Task<std::shared_ptr<Texture>> Texture::FromFileAsync(std::string bytes) { co_return FromFile(bytes); }

Task<> Texture::Prepare(float) { co_return; }

std::shared_ptr<Texture> Texture::Resized(int width, int height) const {
    return FromBitmap(_vectorArt ? _vectorArt->Draw(width, height) : _bitmap.Resized(width, height));
}

std::shared_ptr<Texture> Texture::Blurred(float radius, int width, int height) const {
    // A blurred picture keeps no detail: the work is done on a small copy.
    constexpr float kSmallRadius = 4;
    const float shrink = std::max(1.0f, radius / kSmallRadius);
    const auto small = [&](int size) { return std::max(1, static_cast<int>(static_cast<float>(size) / shrink)); };
    const Bitmap copy = GetBitmap().Resized(small(_width), small(_height));
    return FromBitmap(copy.Blurred(radius / shrink).Resized(width, height));
}

std::shared_ptr<Texture> Texture::Tinted(const Color& color) const {
    std::vector<Pixel> pixels = Pixels();
    for (Pixel& pixel : pixels)
        pixel = {Multiply(pixel.r, color.r), Multiply(pixel.g, color.g), Multiply(pixel.b, color.b),
                 Multiply(pixel.a, color.a)};
    return FromPixels(_width, _height, std::move(pixels));
}

Texture::Fitted Texture::ForWidth(float pixelsWide) {
    const int width = static_cast<int>(std::lround(std::min(std::max(1.0f, pixelsWide), static_cast<float>(kWidest))));
    if (width == _width || _width == 0 || (width > _width && !_vectorArt))
        return {shared_from_this(), true};
    if (!_sizes)
        _sizes = std::make_unique<TextureSizes>();
    auto texture = _sizes->Get(width, [this](int size) {
        size = std::min(size, _vectorArt ? kWidest : _width);
        const float height = static_cast<float>(_height) * static_cast<float>(size) / static_cast<float>(_width);
        return Resized(size, std::clamp(static_cast<int>(std::lround(height)), 1, kWidest));
    });
    const bool isFinal = texture->Width() == width;
    return {std::move(texture), isFinal};
}

} // namespace Engine
