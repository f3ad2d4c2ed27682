#pragma once

// Text, shaped and broken into lines. Measures at once and draws itself into a texture when asked.
//
// Rich-text tags: <b> <i> <u> <s>, <color=#RRGGBB[AA]> or a colour's name, <alpha=#AA>, <size=N> or N%,
// <align="center">, <link="id">, <br>, <lt> for a "<". `</color>` also ends an <alpha>. Unknown tags show as they
// stand.

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/graphics/Forward.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class ShapedText;

enum class HorizontalAlignment { Left, Center, Right, Justified };
ENUM_NAMES(HorizontalAlignment, Left, Center, Right, Justified)
enum class VerticalAlignment { Top, Middle, Bottom };
ENUM_NAMES(VerticalAlignment, Top, Middle, Bottom)
enum class TextOverflow { Overflow, Ellipsis, Truncate };
ENUM_NAMES(TextOverflow, Overflow, Ellipsis, Truncate)

/// A second drawing of the letters behind them: a shadow, or a rim when `width` is set.
struct TextBacking {
    Color color = kClear;
    Vector2 offset;
    float width = 0;

    bool operator==(const TextBacking&) const = default;
};

struct TextStyle {
    std::string font; // a family of the game's fonts; empty is the standard one
    float size = 40;
    bool isBold = false;
    bool isItalic = false;
    bool hasTags = true;
    bool isWrapped = true;
    bool isRightToLeft = false; // lines run from the right; the text is in reading order all the same
    Color color = kWhite;       // of the letters that no tag colours; backings keep their own
    float lineSpacing = 0;      // added between lines, in percent of the size
    float letterSpacing = 0;    // added between letters, likewise
    HorizontalAlignment horizontal = HorizontalAlignment::Left;
    VerticalAlignment vertical = VerticalAlignment::Top;
    TextOverflow overflow = TextOverflow::Overflow;
    TextBacking underlay;
    TextBacking outline;

    bool operator==(const TextStyle&) const = default;
};

class TextLayout {
public:
    /// Lays `text` out in `box`; a width or height of none is without limit.
    struct Box {
        std::optional<float> width;
        std::optional<float> height;
    };
    TextLayout(const std::string& text, const TextStyle& style, Box box);
    ~TextLayout();

    /// The space the text takes, in canvas units, trailing spaces included.
    Vector2 Size() const;

    struct Character {
        Rect box; // relative to the layout's top left corner; y points up
        int line;
        int link; // index into `Links`, -1 for none
    };
    /// The visible characters in text order; tags don't count.
    const std::vector<Character>& Characters() const;
    /// The ids of the links, in text order.
    const std::vector<std::string>& Links() const;

    /// The letters with their own colours on a clear ground; plain text is white, to be tinted when drawn.
    /// `scale` is texture pixels per canvas unit. `area` tells where the picture lies, relative to the box's top left.
    struct Picture {
        std::shared_ptr<Texture> texture;
        Rect area;
    };
    Picture Draw(float scale) const;

private:
    std::unique_ptr<ShapedText> _shaped;
    mutable std::optional<std::vector<Character>> _characters; // once somebody asked
};

/// What a player typed, made fit to stand in a text with tags: it shows as it was typed.
std::string EscapeMarkup(std::string_view text);
/// What is wrong with a text's tags, "doesn't close its <b>"; empty when nothing is.
std::string FaultOfTags(std::string_view text);

/// Whether the fonts have all its letters. One that they lack shows as a box with its number.
bool CanShow(const std::string& text);

/// The largest size between `min` and `max` at which the text fits the box.
float FitTextSize(const std::string& text, const TextStyle& style, Vector2 box, float min, float max);

} // namespace Engine
