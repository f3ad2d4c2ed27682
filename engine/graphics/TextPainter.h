#pragma once

// Draws shaped text into a texture: shadow, rim, letters and the lines under and through them.

#include "engine/graphics/ShapedText.h"

struct _cairo;

namespace Engine {

class TextPainter {
public:
    /// `scale` is texture pixels per canvas unit.
    TextPainter(const ShapedText& text, float scale) : _text(text), _scale(scale) {}

    TextLayout::Picture Paint();

private:
    /// What the letters and all that belongs to them cover; y grows downwards.
    Rect CoveredArea() const;
    void PaintBacking(const TextBacking& backing);
    void PaintLetters();
    /// Adds the letters' outlines to the canvas' path. Drawn as glyphs they would stand on whole pixels, unevenly.
    void AddLetters(const _PangoGlyphItem& run, float x);
    /// A line along the letters, `above` their feet.
    void PaintStroke(const Color& color, float x, float width, float above, float thickness);
    /// Calls `paint(letters, look, x, width)` for each stretch of letters that look the same, with the canvas moved to
    /// its line.
    template <class Paint>
    void ForEachRun(const Paint& paint) const;

    float ToUnits(int pangoLength) const { return static_cast<float>(pangoLength) * _text.PangoUnit(); }

    const ShapedText& _text;
    float _scale;
    _cairo* _canvas = nullptr;
};

} // namespace Engine
