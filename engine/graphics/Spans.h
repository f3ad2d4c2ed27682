#pragma once

// The inner loops of drawing without a graphics processor: each works on one run of pixels, four at a time.
// What is drawn on holds colours multiplied with their alpha, or is opaque; what is drawn does not.

#include "engine/base/Math.h"
#include "engine/graphics/Bitmap.h"

#include <span>

namespace Engine::Spans {

inline constexpr Pixel kUntinted{255, 255, 255, 255};

void Fill(std::span<Pixel> to, Pixel color);
/// Lays one colour over the pixels.
void Cover(std::span<Pixel> to, Pixel color);
/// Lays pixels of `from` over `to`, each multiplied with the tint.
void Blend(std::span<Pixel> to, const Pixel* from, Pixel tint);
/// Multiplies the pixels with a colour that goes from `first` to `last`.
void Shade(std::span<Pixel> pixels, const Color& first, const Color& last);

// Places count in pixels from the centre of the first one. Between pixels they are mixed; the edges go on for ever.

/// Takes pixels along a line through the picture.
void Sample(std::span<Pixel> to, const Bitmap& picture, Vector2 start, Vector2 step);
/// The same along one row.
void Stretch(std::span<Pixel> to, std::span<const Pixel> row, float start, float step);
/// What lies `way` (0 to 1) between two rows.
void Mix(std::span<Pixel> to, const Pixel* from, const Pixel* next, float way);

} // namespace Engine::Spans
