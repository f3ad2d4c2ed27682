#pragma once

// The sizes in which one picture stands on the screen. A size that stays gets pixels of its own, which are the sharpest
// and the fastest to draw. While a picture grows or shrinks, a size close by serves. Of the large ones, all pictures
// together keep a few screens full.

#include "engine/graphics/Forward.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace Engine {

class TextureSizes {
public:
    using Maker = std::function<std::shared_ptr<Texture>(int width)>;
    /// A frame would feel the making of so many pixels.
    static constexpr int kMany = 400 * 400;
    /// So few a picture keeps, to have something to show at once.
    static constexpr int kFew = 200 * 200;

    TextureSizes();
    ~TextureSizes();
    TextureSizes(const TextureSizes&) = delete;

    /// None when a size must be made and `make` gives none.
    std::shared_ptr<Texture> Get(int width, const Maker& make);

    void Add(std::shared_ptr<Texture> size);
    bool Has(int width) const;
    /// The smallest that is as wide, else the widest; none when none was made.
    std::shared_ptr<Texture> Closest(int width) const;

private:
    struct Wish {
        int width;
        int frames; // in a row that asked for it
        std::int64_t lastFrame;
    };

    /// Notes the wish; true when the width has come to rest.
    bool IsResting(int width);
    std::shared_ptr<Texture> FindNear(int width) const;
    static void FreeLongUnused();

    std::vector<std::shared_ptr<Texture>> _made; // the last used at the end
    std::vector<Wish> _wishes;                   // of this frame and the one before it
    std::int64_t _frame = -1;                    // the last one that asked for any width
    std::int64_t _lastUse = 0;                   // the frame that last asked for a size, or brought one
};

} // namespace Engine
