#include "engine/graphics/TextureSizes.h"

#include "engine/base/Clock.h"
#include "engine/graphics/Texture.h"

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

constexpr size_t kMostSizes = 6;

bool Contains(const std::vector<int>& widths, int width) {
    return std::find(widths.begin(), widths.end(), width) != widths.end();
}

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
    _made.push_back(make(isResting ? width : width * 3 / 2));
    if (_made.size() > kMostSizes)
        _made.erase(_made.begin());
    return _made.back();
}

bool TextureSizes::IsResting(int width) {
    if (const auto frame = Clock::Current().FrameCount(); _frame != frame) {
        _frame = frame;
        _askedBefore = std::exchange(_asked, {});
    }
    if (!Contains(_asked, width))
        _asked.push_back(width);
    return _askedBefore.empty() || Contains(_askedBefore, width);
}

std::shared_ptr<Texture> TextureSizes::FindNear(int width) const {
    std::shared_ptr<Texture> nearest;
    for (const auto& size : _made) {
        const bool suffices = size->Width() * 10 >= width * 9 && size->Width() <= width * 3;
        if (suffices && (!nearest || size->Width() < nearest->Width()))
            nearest = size;
    }
    return nearest;
}

} // namespace Engine
