#pragma once

// The sizes in which one picture stands on the screen. A size that stays gets pixels of its own, which are the sharpest
// and the fastest to draw. While a picture grows or shrinks, a size close by serves.

#include "engine/graphics/Forward.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace Engine {

class TextureSizes {
public:
    using Maker = std::function<std::shared_ptr<Texture>(int width)>;

    std::shared_ptr<Texture> Get(int width, const Maker& make);

private:
    /// True when the width was asked for in the last frame that asked at all.
    bool IsResting(int width);
    std::shared_ptr<Texture> FindNear(int width) const;

    std::vector<std::shared_ptr<Texture>> _made; // the last used at the end
    std::vector<int> _asked;                     // in this frame
    std::vector<int> _askedBefore;               // in the last frame that asked
    std::int64_t _frame = -1;
};

} // namespace Engine
