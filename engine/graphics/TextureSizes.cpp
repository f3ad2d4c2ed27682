#include "engine/graphics/TextureSizes.h"

#include "engine/base/Clock.h"
#include "engine/graphics/Texture.h"

#include <algorithm>

namespace Engine {
namespace {

constexpr size_t kMostSizes = 6;
constexpr int kRestingFrames = 5;

} // namespace

std::shared_ptr<Texture> TextureSizes::Get(int width, const Maker& make) {
    const bool isResting = IsResting(width);
    const auto known =
        std::find_if(_made.begin(), _made.end(), [&](const auto& size) { return size->Width() == width; });
    if (known != _made.end()) {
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
    _made.push_back(std::move(size));
    if (_made.size() > std::max(kMostSizes, _wishes.size())) // what the screen shows stays
        _made.erase(_made.begin());
}

bool TextureSizes::Has(int width) const {
    return std::ranges::any_of(_made, [&](const auto& size) { return size->Width() == width; });
}

std::shared_ptr<Texture> TextureSizes::Closest(int width) const {
    const auto distance = [&](const auto& size) {
        return std::pair(size->Width() < width, std::abs(size->Width() - width));
    };
    return _made.empty() ? nullptr : *std::ranges::min_element(_made, {}, distance);
}

bool TextureSizes::IsResting(int width) {
    const std::int64_t frame = Clock::Current().FrameCount();
    if (frame != _frame) {
        std::erase_if(_wishes, [this](const Wish& wish) { return wish.lastFrame != _frame; });
        _frame = frame;
    }
    const auto known =
        std::find_if(_wishes.begin(), _wishes.end(), [&](const Wish& wish) { return wish.width == width; });
    if (known != _wishes.end()) {
        known->frames += known->lastFrame != frame;
        known->lastFrame = frame;
        return known->frames >= kRestingFrames;
    }
    // The size that it had a frame ago, if it is the same picture that moves.
    const bool isMoving = std::any_of(_wishes.begin(), _wishes.end(), [&](const Wish& wish) {
        return wish.lastFrame != frame && wish.width < width * 2 && width < wish.width * 2;
    });
    _wishes.push_back({width, isMoving ? 1 : kRestingFrames, frame});
    return !isMoving;
}

std::shared_ptr<Texture> TextureSizes::FindNear(int width) const {
    std::shared_ptr<Texture> nearest;
    for (const auto& size : _made) {
        const bool suffices = size->Width() * 10 >= width * 9 && size->Width() <= width * 2;
        if (suffices && (!nearest || size->Width() < nearest->Width()))
            nearest = size;
    }
    return nearest;
}

} // namespace Engine
