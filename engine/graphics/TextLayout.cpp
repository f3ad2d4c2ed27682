/*
 * Puts a small front before `ShapedText`, which is built in the constructor and answers for size,
 * characters and links, while `TextPainter` draws it. `FitTextSize` shapes the text anew for each
 * size it tries.
 */
#include "engine/graphics/TextLayout.h"

#include "engine/graphics/ShapedText.h"
#include "engine/graphics/TextPainter.h"

#include <algorithm>

namespace Engine {

TextLayout::TextLayout(const std::string& text, const TextStyle& style, Box box)
    : _shaped(std::make_unique<ShapedText>(text, style, box)) {}

// Stands here because `unique_ptr` needs the complete `ShapedText` to delete it.
TextLayout::~TextLayout() = default;

Vector2 TextLayout::Size() const { return _shaped->Size(); }

const std::vector<TextLayout::Character>& TextLayout::Characters() const {
    if (!_characters)
        _characters = _shaped->Characters();
    return *_characters;
}

const std::vector<std::string>& TextLayout::Links() const { return _shaped->Text().links; }

TextLayout::Picture TextLayout::Draw(float scale) const { return TextPainter(*_shaped, scale).Paint(); }

bool CanShow(const std::string& text) { return ShapedText(EscapeMarkup(text), {}, {}).IsComplete(); }

float FitTextSize(const std::string& text, const TextStyle& style, Vector2 box, float min, float max) {
    constexpr float kPrecision = 0.5f;
    constexpr float kTolerance = 0.01f;
    const auto fits = [&](float size) {
        TextStyle tried = style;
        tried.size = size;
        // With the height unlimited as well, the full need is measured and nothing is cut to fit.
        tried.overflow = TextOverflow::Overflow;
        const Vector2 needed = ShapedText(text, tried, {box.x, std::nullopt}, true).Size();
        return needed.x <= box.x + kTolerance && needed.y <= box.y + kTolerance;
    };
    if (max <= min || fits(max))
        return std::max(min, max);
    // `max` is always a size that didn't fit. From 10 to 40 with 27 as the true limit, this ends
    // at 26.875.
    while (max - min > kPrecision) {
        const float middle = (min + max) / 2;
        (fits(middle) ? min : max) = middle;
    }
    return min;
}

} // namespace Engine
