/*
 * Turns bytes, pixels or drawings into pictures and hands out the copy whose width suits the
 * screen. Pixels live in `_bitmap`; vector art keeps its source and leaves `_bitmap` empty until
 * it is needed at its own size. `ForWidth` asks `TextureSizes` for a copy, which is made at once
 * if the frame's allowance permits; else `Prepare` makes it in the background while another size
 * stands in. `SetPixels` drops what was derived from the old pixels and takes a new version, by
 * which background work and `TextureStore` notice the change.
 */
#include "engine/graphics/Texture.h"

#include "engine/assets/Background.h"
#include "engine/base/Clock.h"
#include "engine/base/Exception.h"
#include "engine/graphics/Bitmap.h"
#include "engine/graphics/CutOuts.h"
#include "engine/graphics/Jpeg.h"
#include "engine/graphics/Png.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/TextureSizes.h"
#include "engine/graphics/VectorArt.h"

#include <algorithm>
#include <atomic>
#include <cmath>

namespace Engine {
namespace {

/// More pixels than any screen shows.
constexpr int kWidest = 4096;

/// The width of the picture that may stand in for a larger one for a moment.
int StandInFor(int width, int height) {
    // Aims at `kFew` pixels in the same shape, but at no more than a third of the width: 1200 x
    // 800 gives a share of 0.204 and a width of 244, while 300 x 300 is held to 100.
    const float share = std::sqrt(static_cast<float>(TextureSizes::kFew) / static_cast<float>(width * height));
    return std::max(1, static_cast<int>(static_cast<float>(width) * std::min(share, 1.0f / 3)));
}

// Starts at 1, so an entry in `TextureStore` that still has version 0 matches no texture. The
// counter is atomic, so two threads can't get the same number.
std::uint64_t NewVersion() {
    static std::atomic<std::uint64_t> last = 0;
    return ++last;
}

void CheckSize(int width, int height, size_t pixels) {
    // The signs are checked first: a negative number cast to `size_t` would become a huge one.
    if (width < 0 || height < 0 || pixels != static_cast<size_t>(width) * static_cast<size_t>(height))
        throw ArgumentException("A texture of " + std::to_string(width) + " x " + std::to_string(height) +
                                " pixels can't be made of " + std::to_string(pixels) + ".");
}

/// Whether a picture of so many pixels can still be made in this frame without being felt.
bool FitsIntoFrame(int pixels) {
    // One allowance for all textures together, refilled by the first call in a new frame. A
    // picture of 300 x 300 takes 90000 of the 160000; a second one is refused and takes nothing,
    // so one of 200 x 200 still fits.
    static std::int64_t frame = -1;
    static int left = 0;
    const std::int64_t now = Clock::Current().FrameCount();
    if (std::exchange(frame, now) != now)
        left = TextureSizes::kMany;
    const bool fits = pixels < left;
    left -= fits ? pixels : 0;
    return fits;
}

Bitmap Draw(const VectorArt& art, bool isGreyscale, int width, int height) {
    Bitmap bitmap = art.Draw(width, height);
    return isGreyscale ? bitmap.Greyscale() : bitmap;
}

} // namespace

Texture::Texture(int width, int height) : _width(width), _height(height), _version(NewVersion()) {}

// Defined here because the header only declares `TextureSizes` and `CutOuts`, and a `unique_ptr`
// needs the whole type to delete it.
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

/// What a file holds. Other than a texture, any thread can make it.
struct Texture::Decoded {
    std::optional<Bitmap> bitmap;
    std::shared_ptr<const VectorArt> art;

    // What is neither PNG nor JPEG is tried as a drawing. When that fails too, both members stay
    // empty and `FromDecoded` gives none.
    explicit Decoded(std::string_view bytes) {
        if (IsPng(bytes) || IsJpeg(bytes))
            bitmap = IsPng(bytes) ? ReadPng(bytes) : ReadJpeg(bytes);
        else
            art = VectorArt::Read(bytes);
    }
};

std::shared_ptr<Texture> Texture::FromDecoded(Decoded decoded) {
    if (!decoded.art)
        return decoded.bitmap ? FromBitmap(std::move(*decoded.bitmap)) : nullptr;
    // No pixels are drawn yet: `GetBitmap` or `ForWidth` does so for the size that is really
    // needed.
    std::shared_ptr<Texture> texture(new Texture(decoded.art->Width(), decoded.art->Height()));
    texture->_vectorArt = std::move(decoded.art);
    return texture;
}

std::shared_ptr<Texture> Texture::FromFile(std::string_view bytes) { return FromDecoded(Decoded(bytes)); }

Task<std::shared_ptr<Texture>> Texture::FromFileAsync(std::string bytes) {
    const auto decoded =
        co_await Background::Files().Run([bytes = std::move(bytes)] { return std::make_shared<Decoded>(bytes); });
    const auto texture = FromDecoded(std::move(*decoded));
    const Renderer* screen = Renderer::Current();
    if (texture && texture->_vectorArt && screen) {
        // Nobody knows yet how large it will be shown. Large pictures mostly cover the screen.
        const Vector2 size = texture->Size();
        // The width at which the picture fills the screen in both directions. On 1920 x 1080, a
        // drawing of 4000 x 2000 needs 2160 to reach the full height, so 2160 is prepared instead
        // of 4000.
        const float covering =
            std::max(static_cast<float>(screen->Width()), static_cast<float>(screen->Height()) * size.x / size.y);
        if (size.x * size.y >= TextureSizes::kMany)
            co_await texture->Prepare(std::min(size.x, covering));
    }
    co_return texture;
}

bool Texture::IsOpaque() const {
    if (!_isOpaque)
        _isOpaque = GetBitmap().IsOpaque();
    return *_isOpaque;
}

// Empty pixels are the sign that vector art was not drawn yet. The result is kept, so only the
// first call is slow.
const Bitmap& Texture::GetBitmap() const {
    if (_bitmap.pixels.empty() && _vectorArt)
        _bitmap = Draw(*_vectorArt, _isGreyscale, _width, _height);
    return _bitmap;
}

void Texture::SetPixels(int width, int height, std::vector<Pixel> pixels) {
    // Comes before any change, so a wrong size throws and leaves the texture as it was.
    CheckSize(width, height, pixels.size());
    _width = width;
    _height = height;
    _bitmap = {width, height, std::move(pixels)};
    _vectorArt = nullptr;
    _isOpaque.reset();
    _sizes = nullptr;
    _greyscale = nullptr;
    _cutOuts = nullptr;
    _version = NewVersion();
    ++_repaints;
}

std::string Texture::ToPng() const { return WritePng(GetBitmap()); }

// Vector art shares its source with the grey texture, which can then be drawn sharply at any size
// too. The reference is to the member that `SetPixels` empties, so copy the pointer to keep it.
const std::shared_ptr<Texture>& Texture::Greyscale() {
    if (!_greyscale && _vectorArt) {
        _greyscale.reset(new Texture(_width, _height));
        _greyscale->_vectorArt = _vectorArt;
        _greyscale->_isGreyscale = true;
    } else if (!_greyscale) {
        _greyscale = FromBitmap(GetBitmap().Greyscale());
    }
    return _greyscale;
}

const CutOuts& Texture::GetCutOuts() {
    if (!_cutOuts)
        _cutOuts = std::make_unique<CutOuts>(_vectorArt ? CutOuts::Of(*_vectorArt) : CutOuts::Whole(GetBitmap()));
    return *_cutOuts;
}

std::shared_ptr<Texture> Texture::Resized(int width, int height) const {
    return FromBitmap(_vectorArt ? Draw(*_vectorArt, _isGreyscale, width, height) : _bitmap.Resized(width, height));
}

std::shared_ptr<Texture> Texture::Blurred(float radius, int width, int height) const {
    // A blurred picture keeps no detail: the work is done on a small copy.
    constexpr float kSmallRadius = 2;
    // A radius of 10 shrinks by 5: a picture of 500 x 300 is blurred as 100 x 60 with a radius of
    // 2, then brought to the wanted size. Radii up to 2 don't shrink.
    const float shrink = std::max(1.0f, radius / kSmallRadius);
    const auto small = [&](int size) { return std::max(1, static_cast<int>(static_cast<float>(size) / shrink)); };
    const auto made = _sizes ? _sizes->Closest(small(_width)) : nullptr;
    // A size made earlier saves starting from the full picture, but `Closest` may give a narrower
    // one, which would lose detail.
    const auto copy = (made && made->Width() >= small(_width) ? *made : *this).Resized(small(_width), small(_height));
    return FromBitmap(copy->GetBitmap().Blurred(radius / shrink).Resized(width, height));
}

// Keeps the shape: 800 x 600 at a width of 400 gives 300. The limit is applied before rounding, so
// a very tall picture can't overflow, and a very flat one keeps one row.
int Texture::HeightFor(int width) const {
    const float height = static_cast<float>(_height) * static_cast<float>(width) / static_cast<float>(_width);
    return std::clamp(static_cast<int>(std::lround(std::min(height, static_cast<float>(kWidest)))), 1, kWidest);
}

// Pixels are not enlarged beyond their own width, as that adds no detail; drawings may grow up to
// `kWidest`.
int Texture::FittingWidth(float pixelsWide) const {
    const int width = static_cast<int>(std::lround(std::min(std::max(1.0f, pixelsWide), static_cast<float>(kWidest))));
    return _vectorArt ? width : std::min(width, _width);
}

TextureSizes& Texture::Sizes() {
    if (!_sizes)
        _sizes = std::make_unique<TextureSizes>();
    return *_sizes;
}

Texture::Fitted Texture::ForWidth(float pixelsWide) {
    const int width = FittingWidth(pixelsWide);
    const bool hasPixels = !_vectorArt || !_bitmap.pixels.empty();
    // At its own width the texture serves as its own copy, unless it is a drawing whose pixels
    // would take too long for this frame.
    if (width == _width && (hasPixels || FitsIntoFrame(_width * _height))) {
        GetBitmap();
        return {shared_from_this(), true};
    }
    auto texture = Sizes().Get(width, [this](int size) -> std::shared_ptr<Texture> {
        // `Get` may ask for more than `width` while the picture changes size, so the limits are
        // applied again.
        size = FittingWidth(static_cast<float>(size));
        if (FitsIntoFrame(size * HeightFor(size)))
            return Resized(size, HeightFor(size));
        const auto near = _sizes->Closest(size);
        const int standIn = StandInFor(size, HeightFor(size));
        // A drawing without pixels has nothing to show, so a small copy is made now, even beyond
        // the allowance. It is skipped when a copy at least that wide exists.
        if (_bitmap.pixels.empty() && (!near || near->Width() < standIn))
            _sizes->Add(Resized(standIn, HeightFor(standIn)));
        // One preparation at a time: a picture that keeps changing size would otherwise start one
        // in every frame. The captured pointer keeps the texture alive until the flag is cleared.
        if (!std::exchange(_isBeingPrepared, true))
            Prepare(static_cast<float>(size)).Then([self = shared_from_this()](const Task<>&) {
                self->_isBeingPrepared = false;
            });
        return nullptr;
    });
    if (!texture)
        texture = _bitmap.pixels.empty() ? _sizes->Closest(width) : shared_from_this();
    const bool isFinal = texture->Width() == width;
    return {std::move(texture), isFinal};
}

Task<> Texture::Prepare(float pixelsWide) {
    const int width = FittingWidth(pixelsWide);
    if ((width == _width && !_bitmap.pixels.empty()) || width == 0 || Sizes().Has(width))
        co_return;
    // Holds the texture across the wait, when its last owner may let go of it.
    const auto self = shared_from_this();
    const std::uint64_t version = _version;
    // The work gets its own copy of the pixels, or a share in the unchanging art, so `SetPixels`
    // can't disturb it.
    const auto bitmap = co_await Background::Pictures().Run([art = _vectorArt, isGreyscale = _isGreyscale,
                                                             pixels = _vectorArt ? Bitmap() : _bitmap, width,
                                                             height = HeightFor(width)] {
        return std::make_shared<Bitmap>(art ? Draw(*art, isGreyscale, width, height) : pixels.Resized(width, height));
    });
    // Pixels set in the meantime make the result outdated, and another call may have brought the
    // same width first.
    if (version == _version && !Sizes().Has(width))
        Sizes().Add(FromBitmap(std::move(*bitmap)));
}

} // namespace Engine
