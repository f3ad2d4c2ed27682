#pragma once

// A text in letters and lines, as Pango shapes it. The lines are placed here, since each may be aligned on its own.
// Lengths are canvas units; y grows downwards from the upper edge of the box.

#include "engine/graphics/TextLayout.h"
#include "engine/graphics/TextMarkup.h"

#include <memory>
#include <string>
#include <vector>

struct _PangoLayout;
struct _PangoLayoutLine;
struct _PangoGlyphItem;

namespace Engine {

class ShapedText {
public:
    struct Line {
        _PangoLayoutLine* letters;
        float x;
        float top;
        float baseline;
        float width;
        float height;
    };

    /// With `keepsWords` a word that is wider than the box stays whole.
    ShapedText(const std::string& text, const TextStyle& style, const TextLayout::Box& box, bool keepsWords = false);
    ~ShapedText();
    ShapedText(const ShapedText&) = delete;

    const TextStyle& Style() const { return _style; }
    const MarkedText& Text() const { return _text; }
    /// The lines to show.
    const std::vector<Line>& Lines() const { return _lines; }
    Vector2 Size() const { return _size; }
    /// No letter is missing in the fonts.
    bool IsComplete() const;

    /// Canvas units per unit of Pango's.
    float PangoUnit() const { return _unit; }
    const LetterLook& LookOf(const _PangoGlyphItem& letters) const;
    std::vector<TextLayout::Character> Characters() const;

private:
    void SetUp(const TextLayout::Box& box, bool keepsWords);
    void AddLooks();
    int ToPango(float length) const;
    void CollectLines(const TextLayout::Box& box);
    void PlaceLines(const TextLayout::Box& box);

    TextStyle _style;
    MarkedText _text;
    float _unit;
    _PangoLayout* _layout;
    std::vector<Line> _lines;
    Vector2 _size;
};

} // namespace Engine
