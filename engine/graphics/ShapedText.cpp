/*
 * Shapes a marked-up text with Pango and places its lines in a box. The constructor does this in a
 * fixed order: `SetUp` gives the layout its text, font and limits, `AddLooks` styles its parts,
 * `CollectLines` picks the lines to show, and `PlaceLines` aligns them. Lengths go to Pango
 * through `ToPango` and come back times `_unit`. The collected lines point into the layout, so
 * they live no longer than this object.
 */
#include "engine/graphics/ShapedText.h"

#include "engine/graphics/Fonts.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

/// Every text is shaped in letters of this size and then scaled: finding the fonts for another size takes milliseconds.
constexpr float kShapedSize = 64 * PANGO_SCALE;

// Pango and the walk in `Characters` need valid UTF-8. This is done before the markup is read,
// since a replaced byte can grow to three and would shift the offsets of the parts.
std::string ToValidText(const std::string& text) {
    if (g_utf8_validate(text.data(), static_cast<gssize>(text.size()), nullptr))
        return text;
    char* valid = g_utf8_make_valid(text.data(), static_cast<gssize>(text.size()));
    std::string result(valid);
    g_free(valid);
    return result;
}

} // namespace

ShapedText::ShapedText(const std::string& text, const TextStyle& style, const TextLayout::Box& box, bool keepsWords)
    : _style(style), _text(MarkedText::Read(ToValidText(text), style)),
      _unit(std::max(style.size, 0.01f) / kShapedSize) {
    PangoContext* context = Fonts::NewContext();
    pango_context_set_base_dir(context, style.isRightToLeft ? PANGO_DIRECTION_RTL : PANGO_DIRECTION_LTR);
    _layout = pango_layout_new(context);
    g_object_unref(context);
    SetUp(box, keepsWords);
    AddLooks();
    CollectLines(box);
    PlaceLines(box);
}

ShapedText::~ShapedText() { g_object_unref(_layout); }

// Pango counts over the whole layout, so a letter in a line that isn't shown counts, too.
bool ShapedText::IsComplete() const { return pango_layout_get_unknown_glyphs_count(_layout) == 0; }

// With a style size of 32 `_unit` is 1/2048, so a box width of 320 becomes 655360 and the style's
// own size 65536. The clamp keeps huge lengths within an int.
int ShapedText::ToPango(float length) const {
    constexpr float kLongest = 1 << 30;
    return static_cast<int>(std::lround(std::clamp(length / _unit, -kLongest, kLongest)));
}

void ShapedText::SetUp(const TextLayout::Box& box, bool keepsWords) {
    PangoFontDescription* font = pango_font_description_new();
    pango_font_description_set_family(font, _style.font.empty() ? Fonts::kStandardFamily : _style.font.c_str());
    pango_font_description_set_absolute_size(font, ToPango(_style.size));
    pango_layout_set_font_description(_layout, font);
    pango_font_description_free(font);
    // Else Pango would take each paragraph's direction from its letters instead of from the style.
    pango_layout_set_auto_dir(_layout, FALSE);
    pango_layout_set_text(_layout, _text.text.data(), static_cast<int>(_text.text.size()));
    pango_layout_set_spacing(_layout, ToPango(_style.size * _style.lineSpacing / 100));

    // What is narrower than a letter is no column: the text runs over it.
    const bool hasColumn = box.width && *box.width >= _style.size;
    // Without a width Pango breaks only at the line breaks in the text and shortens nothing.
    if (!hasColumn || (!_style.isWrapped && _style.overflow == TextOverflow::Overflow))
        return;
    pango_layout_set_width(_layout, ToPango(*box.width));
    pango_layout_set_justify(_layout, _style.horizontal == HorizontalAlignment::Justified);
    // Without wrapping, what a truncated line has too much goes to a next one, which is not shown.
    pango_layout_set_wrap(_layout, !_style.isWrapped ? PANGO_WRAP_CHAR
                                   : keepsWords      ? PANGO_WRAP_WORD
                                                     : PANGO_WRAP_WORD_CHAR);
    // Wrapped text needs a height to know which line is the last; unwrapped, Pango's default
    // shortens each paragraph to one line.
    if (_style.overflow == TextOverflow::Ellipsis && (!_style.isWrapped || box.height)) {
        pango_layout_set_ellipsize(_layout, PANGO_ELLIPSIZE_END);
        if (_style.isWrapped)
            pango_layout_set_height(_layout, ToPango(*box.height));
    }
}

void ShapedText::AddLooks() {
    PangoAttrList* attributes = pango_attr_list_new();
    for (size_t i = 0; i < _text.parts.size(); ++i) {
        const auto add = [&](PangoAttribute* attribute) {
            // Offsets are bytes, and a part ends where the next begins: with starts 0 and 5 the
            // first covers 0 to 5, and the last runs to the end of the text.
            attribute->start_index = static_cast<guint>(_text.parts[i].start);
            attribute->end_index =
                static_cast<guint>(i + 1 < _text.parts.size() ? _text.parts[i + 1].start : G_MAXUINT);
            pango_attr_list_change(attributes, attribute); // joins equal neighbours, so that letters keep their joints
        };
        const LetterLook& look = _text.parts[i].look;
        add(pango_attr_weight_new(look.isBold ? PANGO_WEIGHT_BOLD : PANGO_WEIGHT_NORMAL));
        add(pango_attr_style_new(look.isItalic ? PANGO_STYLE_ITALIC : PANGO_STYLE_NORMAL));
        add(pango_attr_size_new_absolute(ToPango(look.size)));
        // Pango's colour carries the part's number: it keeps the parts apart, and `LookOf` reads it back.
        add(pango_attr_foreground_new(static_cast<guint16>(i), static_cast<guint16>(i >> 16), 0));
    }
    if (_style.letterSpacing != 0)
        pango_attr_list_insert(attributes,
                               pango_attr_letter_spacing_new(ToPango(_style.size * _style.letterSpacing / 100)));
    pango_attr_list_insert(attributes, pango_attr_insert_hyphens_new(FALSE)); // where an address breaks, they would lie
    pango_layout_set_attributes(_layout, attributes);
    pango_attr_list_unref(attributes);
}

const LetterLook& ShapedText::LookOf(const _PangoGlyphItem& letters) const {
    size_t part = 0;
    for (const GSList* entry = letters.item->analysis.extra_attrs; entry; entry = entry->next)
        if (const auto* attribute = static_cast<PangoAttribute*>(entry->data);
            attribute->klass->type == PANGO_ATTR_FOREGROUND) {
            // Part 70000 was stored as red 4464 and green 1, and 4464 + 65536 gives 70000 again.
            const PangoColor& number = reinterpret_cast<const PangoAttrColor*>(attribute)->color;
            part = static_cast<size_t>(number.red) | static_cast<size_t>(number.green) << 16;
        }
    return _text.parts[std::min(part, _text.parts.size() - 1)].look;
}

void ShapedText::CollectLines(const TextLayout::Box& box) {
    // Pango makes a line even of an empty text; leaving here keeps the list empty.
    if (_text.text.empty())
        return;
    const bool isTruncated = _style.overflow == TextOverflow::Truncate;
    PangoLayoutIter* line = pango_layout_get_iter(_layout);
    do {
        PangoLayoutLine* letters = pango_layout_iter_get_line_readonly(line);
        PangoRectangle area;
        pango_layout_iter_get_line_extents(line, nullptr, &area);
        const Line added{letters,
                         0,
                         static_cast<float>(area.y) * _unit,
                         static_cast<float>(pango_layout_iter_get_baseline(line)) * _unit,
                         static_cast<float>(area.width) * _unit,
                         static_cast<float>(area.height) * _unit};
        // Only the first line of each paragraph is kept; the rest is what ran over the width.
        if (isTruncated && !_style.isWrapped && !letters->is_paragraph_start)
            continue;
        if (isTruncated && box.height && added.top + added.height > *box.height && !_lines.empty())
            break;
        _lines.push_back(added);
    } while (pango_layout_iter_next_line(line));
    pango_layout_iter_free(line);
}

void ShapedText::PlaceLines(const TextLayout::Box& box) {
    if (_lines.empty())
        return;
    for (const Line& line : _lines)
        _size.x = std::max(_size.x, line.width);
    _size.y = _lines.back().top + _lines.back().height;
    const float boxWidth = box.width.value_or(_size.x);
    // Negative when the text is higher than the box: 100 - 140 = -40 moves a middle text up by 20,
    // so that it sticks out evenly on both sides.
    const float freeHeight = box.height ? *box.height - _size.y : 0;
    const float down = _style.vertical == VerticalAlignment::Top      ? 0
                       : _style.vertical == VerticalAlignment::Middle ? freeHeight / 2
                                                                      : freeHeight;
    for (Line& line : _lines) {
        // The look at a line's first letter aligns the whole line. Left and justified lines keep x
        // at 0.
        const LetterLook& look = _text.parts[_text.PartAt(static_cast<size_t>(line.letters->start_index))].look;
        const HorizontalAlignment alignment = look.alignment.value_or(_style.horizontal);
        if (alignment == HorizontalAlignment::Center)
            line.x = (boxWidth - line.width) / 2;
        else if (alignment == HorizontalAlignment::Right)
            line.x = boxWidth - line.width;
        line.top += down;
        line.baseline += down;
    }
}

std::vector<TextLayout::Character> ShapedText::Characters() const {
    std::vector<TextLayout::Character> characters;
    const char* const text = _text.text.c_str();
    size_t number = 0;
    for (const char* letter = text; *letter; letter = g_utf8_next_char(letter)) {
        const auto index = static_cast<int>(letter - text);
        // Lines and letters both run forward, so `number` never goes back. Letters behind the last
        // shown line count to that line.
        while (number + 1 < _lines.size() && _lines[number + 1].letters->start_index <= index)
            ++number;
        const Line& line = _lines[number];
        int start = 0, end = 0;
        pango_layout_line_index_to_x(line.letters, index, FALSE, &start);
        pango_layout_line_index_to_x(line.letters, index, TRUE, &end);
        // From right to left a letter's start lies right of its end.
        const float left = static_cast<float>(std::min(start, end)) * _unit,
                    right = static_cast<float>(std::max(start, end)) * _unit;
        // Here y grows upwards: a line with top 40 and height 40 gives y -80, its lower edge.
        characters.push_back({{line.x + left, -line.top - line.height, right - left, line.height},
                              static_cast<int>(number),
                              _text.parts[_text.PartAt(static_cast<size_t>(index))].look.link});
    }
    return characters;
}

} // namespace Engine
