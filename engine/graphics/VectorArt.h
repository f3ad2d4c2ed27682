#pragma once

// A drawing of shapes (SVG), which can be made into pixels of any size.

#include "engine/graphics/Bitmap.h"

#include <memory>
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

    Bitmap Draw(int width, int height) const;

private:
    explicit VectorArt(_RsvgHandle* handle);

    _RsvgHandle* _handle;
    int _width = 0;
    int _height = 0;
};

} // namespace Engine
