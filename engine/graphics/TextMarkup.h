#pragma once

// Reads the tags of a text: what remains is the text to show and the look of its parts.

#include "engine/graphics/TextLayout.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

/// How letters look that stand together.
struct LetterLook {
    Color color;
    float size = 0;
    bool isBold = false;
    bool isItalic = false;
    std::optional<Color> underline; // drawn when set
    std::optional<Color> strike;
    std::optional<HorizontalAlignment> alignment; // in place of the text's
    int link = -1;

    bool operator==(const LetterLook&) const = default;
};

struct TextPart {
    size_t start; // in bytes
    LetterLook look;
};

struct MarkedText {
    std::string text;
    std::vector<TextPart> parts; // each reaches to the next one; never empty
    std::vector<std::string> links;

    static MarkedText Read(std::string_view source, const TextStyle& style);

    size_t PartAt(size_t byte) const;
};

} // namespace Engine
