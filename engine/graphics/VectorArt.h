#pragma once

// A drawing of shapes (SVG), which can be made into pixels of any size.

#include "engine/base/Math.h"
#include "engine/graphics/Bitmap.h"

#include <memory>
#include <mutex>
#include <string>
#include <string_view>

struct _RsvgHandle;

namespace Engine {

class VectorArt {
public:
    /// None when the bytes are no such drawing.
    static std::shared_ptr<const VectorArt> Read(std::string_view bytes);
    ~VectorArt();
    VectorArt(const VectorArt&) = delete;

    /// As its author drew it.
    int Width() const { return _width; }
    int Height() const { return _height; }

    /// Any thread may draw.
    Bitmap Draw(int width, int height) const;

    const std::string& Source() const { return _source; }
    /// What the element with the id covers, from the top left corner downwards.
    Rect AreaOf(const std::string& id) const;

private:
    VectorArt(_RsvgHandle* handle, std::string_view source);

    _RsvgHandle* _handle;
    mutable std::mutex _isInUse; // the handle
    std::string _source;
    int _width = 0;
    int _height = 0;
};

} // namespace Engine
