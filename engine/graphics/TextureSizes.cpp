/*
 * Keeps the copies of one picture at different widths and decides when a new one is worth making.
 * `Get` first notes the wish through `IsResting`: a width at rest gets an exact copy, a changing
 * one makes do with a copy close by or gets one with room to grow. `Add` limits the number of
 * copies per picture, and `FreeLongUnused` goes through the registry of all instances to limit the
 * large ones together.
 */
#include "engine/graphics/TextureSizes.h"

#include "engine/base/Clock.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"

#include <algorithm>
#include <functional>
#include <set>

namespace Engine {
namespace {

constexpr size_t kMostSizes = 6;
constexpr int kRestingFrames = 5;
/// So many screens full of pixels do all large sizes keep together.
constexpr int kMostScreens = 6;
/// What was asked for in this many frames is still on its way to the screen.
constexpr int kFreshFrames = 60;

std::set<TextureSizes*>& All() {
    static auto& all = *new std::set<TextureSizes*>; // outlives every picture
    return all;
}

bool IsLarge(const Texture& size) { return size.Width() * size.Height() > TextureSizes::kFew; }

} // namespace

TextureSizes::TextureSizes() { All().insert(this); }

TextureSizes::~TextureSizes() { All().erase(this); }

std::shared_ptr<Texture> TextureSizes::Get(int width, const Maker& make) {
    const bool isResting = IsResting(width);
    // `IsResting` has just set `_frame` to the current frame, so it must run first.
    _lastUse = _frame;
    const auto known =
        std::find_if(_made.begin(), _made.end(), [&](const auto& size) { return size->Width() == width; });
    if (known != _made.end()) {
        // Moves the copy to the end, so that `Add` drops the one unused for longest from the
        // front.
        std::rotate(known, known + 1, _made.end());
        return _made.back();
    }
    if (!isResting)
        if (auto near = FindNear(width))
            return near;
    // What grows will soon be larger still.
    auto made = make(isResting ? width : width * 3 / 2);
    if (made)
        Add(made);
    return made;
}

void TextureSizes::Add(std::shared_ptr<Texture> size) {
    // Must be read before the pointer is moved away.
    const bool isLarge = IsLarge(*size);
    _made.push_back(std::move(size));
    _lastUse = Clock::Current().FrameCount();
    if (_made.size() > std::max(kMostSizes, _wishes.size())) // what the screen shows stays
        _made.erase(_made.begin());
    if (isLarge)
        FreeLongUnused();
}

void TextureSizes::FreeLongUnused() {
    const Renderer* screen = Renderer::Current();
    if (!screen)
        return;
    const int most = screen->Width() * screen->Height() * kMostScreens;
    std::vector<TextureSizes*> all(All().begin(), All().end());
    // The latest used come first, so the limit is reached among those unused for longest.
    std::ranges::sort(all, std::greater(), &TextureSizes::_lastUse);
    const std::int64_t fresh = Clock::Current().FrameCount() - kFreshFrames;
    int pixels = 0;
    for (TextureSizes* sizes : all)
        std::erase_if(sizes->_made, [&](const auto& size) {
            if (!IsLarge(*size))
                return false;
            // Counts freed copies too: once the limit is passed, each further large copy may go,
            // if it is neither fresh nor held elsewhere.
            pixels += size->Width() * size->Height();
            return pixels > most && sizes->_lastUse < fresh && size.use_count() == 1; // what the screen shows stays
        });
}

bool TextureSizes::Has(int width) const {
    return std::ranges::any_of(_made, [&](const auto& size) { return size->Width() == width; });
}

std::shared_ptr<Texture> TextureSizes::Closest(int width) const {
    // Pairs compare their first part first, so wide enough beats too narrow, and then the distance
    // counts. Of 100, 300 and 500, a wish for 200 gets 300 and one for 600 gets 500.
    const auto distance = [&](const auto& size) {
        return std::pair(size->Width() < width, std::abs(size->Width() - width));
    };
    return _made.empty() ? nullptr : *std::ranges::min_element(_made, {}, distance);
}

bool TextureSizes::IsResting(int width) {
    const std::int64_t frame = Clock::Current().FrameCount();
    if (frame != _frame) {
        // `_frame` is still the previous asking frame here, so wishes that were not repeated in it
        // are dropped.
        std::erase_if(_wishes, [this](const Wish& wish) { return wish.lastFrame != _frame; });
        _frame = frame;
    }
    const auto known =
        std::find_if(_wishes.begin(), _wishes.end(), [&](const Wish& wish) { return wish.width == width; });
    if (known != _wishes.end()) {
        // Several requests in the same frame count once.
        known->frames += known->lastFrame != frame;
        known->lastFrame = frame;
        return known->frames >= kRestingFrames;
    }
    // The size that it had a frame ago, if it is the same picture that moves.
    const bool isMoving = std::any_of(_wishes.begin(), _wishes.end(), [&](const Wish& wish) {
        return wish.lastFrame != frame && wish.width < width * 2 && width < wish.width * 2;
    });
    // A moving width starts at 1 and rests after four more frames; any other rests at once.
    _wishes.push_back({width, isMoving ? 1 : kRestingFrames, frame});
    return !isMoving;
}

std::shared_ptr<Texture> TextureSizes::FindNear(int width) const {
    std::shared_ptr<Texture> nearest;
    for (const auto& size : _made) {
        // From nine tenths of the width to twice it: for 200, copies from 180 to 400 serve, and
        // the smallest of them is taken.
        const bool suffices = size->Width() * 10 >= width * 9 && size->Width() <= width * 2;
        if (suffices && (!nearest || size->Width() < nearest->Width()))
            nearest = size;
    }
    return nearest;
}

} // namespace Engine
