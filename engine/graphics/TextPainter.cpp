/*
 * Draws shaped text into a texture just large enough for it. `Paint` first measures with
 * `CoveredArea`, then opens a canvas of that size and paints from back to front: underlay,
 * outline, letters. Both kinds of painting go through `ForEachRun`, which sets up the canvas for
 * each line and passes on each run with its look and place. `_canvas` is set in `Paint`, so the
 * painting methods work only from there. Inside, y points down; the area given back has y pointing
 * up.
 */
#include "engine/graphics/TextPainter.h"

#include "engine/graphics/CairoCanvas.h"
#include "engine/graphics/Texture.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

Rect Around(const Rect& a, const Rect& b) {
    // An empty area must not count, or its corner would pull the result towards it.
    if (a.IsEmpty() || b.IsEmpty())
        return a.IsEmpty() ? b : a;
    return Rect::FromCorners({std::min(a.x, b.x), std::min(a.y, b.y)},
                             {std::max(a.MaxX(), b.MaxX()), std::max(a.MaxY(), b.MaxY())});
}

Rect Grown(const Rect& area, Vector2 offset, float margin) {
    return {area.x + offset.x - margin, area.y + offset.y - margin, area.width + 2 * margin, area.height + 2 * margin};
}

void SetColor(cairo_t* canvas, const Color& color) {
    cairo_set_source_rgba(canvas, color.r, color.g, color.b, color.a);
}

} // namespace

TextLayout::Picture TextPainter::Paint() {
    const Rect area = CoveredArea();
    if (area.IsEmpty() || _scale <= 0)
        return {};
    // Rounds outwards to whole pixels: at scale 2, an area from -0.3 to 10.2 covers pixels -1 to
    // 21, so the picture is 22 wide and reported as 11 units from -0.5.
    const auto left = static_cast<int>(std::floor(area.x * _scale)),
               top = static_cast<int>(std::floor(area.y * _scale));
    const auto right = static_cast<int>(std::ceil(area.MaxX() * _scale)),
               bottom = static_cast<int>(std::ceil(area.MaxY() * _scale));

    CairoCanvas canvas(right - left, bottom - top);
    _canvas = canvas.Context();
    cairo_translate(_canvas, -left, -top);
    PaintBacking(_text.Style().underlay);
    if (_text.Style().outline.width > 0)
        PaintBacking(_text.Style().outline);
    PaintLetters();
    // The bottom edge becomes the lower corner once y is turned round: pixel 30 at scale 2 is -15.
    return {Texture::FromBitmap(canvas.TakeBitmap()),
            {static_cast<float>(left) / _scale, -static_cast<float>(bottom) / _scale,
             static_cast<float>(right - left) / _scale, static_cast<float>(bottom - top) / _scale}};
}

Rect TextPainter::CoveredArea() const {
    const auto& parts = _text.Text().parts;
    const bool hasStrokes = std::any_of(parts.begin(), parts.end(),
                                        [](const TextPart& part) { return part.look.underline || part.look.strike; });
    Rect letters;
    for (const ShapedText::Line& line : _text.Lines()) {
        PangoRectangle ink;
        pango_layout_line_get_extents(line.letters, &ink, nullptr);
        letters = Around(letters, {line.x + ToUnits(ink.x), line.baseline + ToUnits(ink.y), ToUnits(ink.width),
                                   ToUnits(ink.height)});
        // Strokes also run under spaces, which have no ink, so the whole line counts.
        if (hasStrokes)
            letters = Around(letters, {line.x, line.top, line.width, line.height});
    }
    if (letters.IsEmpty())
        return {};
    Rect area = letters;
    for (const TextBacking* backing : {&_text.Style().underlay, &_text.Style().outline})
        if (backing->color.a > 0)
            area = Around(area, Grown(letters, {backing->offset.x, -backing->offset.y}, backing->width));
    return Grown(area, {}, 1 / _scale); // soft edges reach a little further
}

template <class Paint>
void TextPainter::ForEachRun(const Paint& paint) const {
    for (const ShapedText::Line& line : _text.Lines()) {
        cairo_save(_canvas);
        // A baseline between two rows of pixels would blur every foot of a letter.
        cairo_translate(_canvas, line.x * _scale, std::round(line.baseline * _scale));
        cairo_scale(_canvas, _scale, _scale);
        float x = 0;
        for (const GSList* entry = line.letters->runs; entry; entry = entry->next) {
            const auto& run = *static_cast<const PangoGlyphItem*>(entry->data);
            const float width = ToUnits(pango_glyph_string_get_width(run.glyphs));
            paint(run, _text.LookOf(run), x, width);
            // Advances even when `paint` returned early, so skipped runs keep their space.
            x += width;
        }
        cairo_restore(_canvas);
    }
}

void TextPainter::PaintBacking(const TextBacking& backing) {
    if (backing.color.a <= 0)
        return;
    // Painted solid and then made clear as a whole, or the letters would show through each other.
    cairo_push_group(_canvas);
    // The canvas is not scaled yet at this point, so the offset is turned into pixels here.
    cairo_translate(_canvas, backing.offset.x * _scale, -backing.offset.y * _scale);
    cairo_set_line_join(_canvas, CAIRO_LINE_JOIN_ROUND);
    ForEachRun([&](const PangoGlyphItem& run, const LetterLook& look, float x, float) {
        if (look.color.a <= 0)
            return;
        SetColor(_canvas, backing.color.WithAlpha(look.color.a));
        AddLetters(run, x);
        if (backing.width > 0) {
            // A stroke lies half inside the contour, so a rim of 3 needs a line of 6. The path is
            // kept for the fill, which closes the middle.
            cairo_set_line_width(_canvas, 2 * backing.width);
            cairo_stroke_preserve(_canvas);
        }
        cairo_fill(_canvas);
    });
    // Ending the group also takes back the shift and the line join set since it began.
    cairo_pop_group_to_source(_canvas);
    cairo_paint_with_alpha(_canvas, backing.color.a);
}

void TextPainter::PaintLetters() {
    ForEachRun([&](const PangoGlyphItem& run, const LetterLook& look, float x, float width) {
        // Clear letters can still have visible strokes, which carry colours of their own.
        if (look.color.a > 0) {
            SetColor(_canvas, look.color);
            AddLetters(run, x);
            cairo_fill(_canvas);
        }
        if (!look.underline && !look.strike)
            return;
        PangoFontMetrics* metrics = pango_font_get_metrics(run.item->analysis.font, nullptr);
        if (look.underline)
            PaintStroke(*look.underline, x, width, ToUnits(pango_font_metrics_get_underline_position(metrics)),
                        ToUnits(pango_font_metrics_get_underline_thickness(metrics)));
        if (look.strike)
            PaintStroke(*look.strike, x, width, ToUnits(pango_font_metrics_get_strikethrough_position(metrics)),
                        ToUnits(pango_font_metrics_get_strikethrough_thickness(metrics)));
        // The metrics belong to the caller and would leak without this.
        pango_font_metrics_unref(metrics);
    });
}

void TextPainter::AddLetters(const _PangoGlyphItem& run, float x) {
    const double size = ToUnits(PANGO_SCALE);
    cairo_save(_canvas);
    cairo_translate(_canvas, x, 0);
    cairo_scale(_canvas, size, size);
    cairo_move_to(_canvas, 0, 0);
    pango_cairo_glyph_string_path(_canvas, run.item->analysis.font, run.glyphs);
    // Points enter the path already transformed, so they stay where they are, while the line width
    // of a rim is measured in canvas units again.
    cairo_restore(_canvas);
}

void TextPainter::PaintStroke(const Color& color, float x, float width, float above, float thickness) {
    SetColor(_canvas, color);
    // `above` counts upwards from the baseline, so an underline's negative position lands below
    // it. The stroke is at least one texture pixel thick, 0.5 units at scale 2, or thin ones would
    // fade.
    cairo_rectangle(_canvas, x, -above, width, std::max(thickness, 1 / _scale));
    cairo_fill(_canvas);
}

} // namespace Engine
