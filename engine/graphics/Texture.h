#pragma once

// A picture of pixels. Made from a file, from code, or by drawing into it.
// Vector art keeps its source and is drawn anew for every size that the screen needs:
//
//     mesh.texture = texture->ForWidth(pixelsWide).texture;   // before it goes into a draw list

#include "engine/base/Asset.h"
#include "engine/base/Math.h"
#include "engine/base/Task.h"
#include "engine/graphics/Bitmap.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct CutOuts;
class TextureSizes;
class VectorArt;

class Texture : public Asset, public std::enable_shared_from_this<Texture> {
public:
    /// Rows from the top; `pixels` holds width * height of them.
    static std::shared_ptr<Texture> FromPixels(int width, int height, std::vector<Pixel> pixels);
    static std::shared_ptr<Texture> FromBitmap(Bitmap bitmap);
    /// PNG, JPEG or SVG bytes; none when they are none of these or are damaged.
    static std::shared_ptr<Texture> FromFile(std::string_view bytes);
    /// The same in the background, where a drawing also gets its first pixels.
    static Task<std::shared_ptr<Texture>> FromFileAsync(std::string bytes);
    ~Texture() override;

    /// As its author drew it.
    int Width() const { return _width; }
    int Height() const { return _height; }
    Vector2 Size() const { return {static_cast<float>(_width), static_cast<float>(_height)}; }

    const std::vector<Pixel>& Pixels() const { return GetBitmap().pixels; }
    void SetPixels(int width, int height, std::vector<Pixel> pixels);
    /// Counts the calls of `SetPixels`: what shows the texture must be drawn again then.
    static std::uint64_t Repaints() { return _repaints; }
    const Bitmap& GetBitmap() const;
    bool IsOpaque() const;
    std::string ToPng() const;

    /// The same picture without colour; made once and kept.
    const std::shared_ptr<Texture>& Greyscale();
    /// Copies of the picture, drawn out or averaged to the size.
    std::shared_ptr<Texture> Resized(int width, int height) const;
    /// `radius` is in pixels of this picture.
    std::shared_ptr<Texture> Blurred(float radius, int width, int height) const;

    struct Fitted {
        std::shared_ptr<Texture> texture;
        bool isFinal; // else one of another size stands in for now: ask again in the next frame
    };
    /// The same picture with the pixels to show it in when the whole of it is that wide on the screen.
    /// Cheap to ask in every frame. A large size, and what is too much for one frame, is made in the background while
    /// another size stands in.
    Fitted ForWidth(float pixelsWide);

    /// Makes the pixels for that width in the background, so that the first frame that shows them does not wait.
    Task<> Prepare(float pixelsWide);

    /// The picture taken apart for a figure; made once and kept.
    const CutOuts& GetCutOuts();

    /// Changes with the pixels. No two textures ever have the same one.
    std::uint64_t Version() const { return _version; }

private:
    struct Decoded;

    Texture(int width, int height);
    static std::shared_ptr<Texture> FromDecoded(Decoded decoded);
    int HeightFor(int width) const;
    /// The width of the pixels that show it best at that width.
    int FittingWidth(float pixelsWide) const;
    TextureSizes& Sizes();

    static inline std::uint64_t _repaints = 0;

    int _width;
    int _height;
    mutable Bitmap _bitmap; // vector art draws it when somebody asks
    mutable std::optional<bool> _isOpaque;
    bool _isBeingPrepared = false; // for `ForWidth`
    std::uint64_t _version;
    std::shared_ptr<const VectorArt> _vectorArt;
    bool _isGreyscale = false; // how the art is drawn
    std::unique_ptr<TextureSizes> _sizes;
    std::shared_ptr<Texture> _greyscale;
    std::unique_ptr<const CutOuts> _cutOuts;
};

} // namespace Engine
