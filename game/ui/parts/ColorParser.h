#pragma once

// Colours in the configuration: "#RRGGBBAA" and its shorter forms, or [r, g, b, a] from 0 to 1.

#include "game/ui/Forward.h"

#include "engine/base/Math.h"

#include <vector>

namespace Lexmoor {

class ColorParser {
public:
    // False when no colour is given; `color` is the default then, or white.
    static bool DeserializeColor(const Attr& attr, Color& color) { return DeserializeColor(attr, kWhite, color); }
    static bool DeserializeColor(const Attr& attr, const Color& defaultColor, Color& color);
    static Attr SerializeColor(const Color& color);
};

class ColorGradientParser {
public:
    /// A list of one colour, of top and bottom, or of all corners gives the four that `Graphic::SetGradient` takes.
    static bool DeserializeColorGradient(const Attr& attr, const Color& defaultColor, std::vector<Color>& gradient);
};

/// From a list of two "#" colours; white where one is missing.
struct VerticalGradientColor {
    Color TopColor;
    Color BottomColor;

    explicit VerticalGradientColor(const Attr& colors);
};

} // namespace Lexmoor
