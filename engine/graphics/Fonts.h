#pragma once

// The fonts that the game brings with it, and no others: so texts look the same on every machine.

struct _PangoContext;

namespace Engine {

class Fonts {
public:
    /// The family of texts that name none.
    static constexpr const char* kStandardFamily = "Manrope";

    /// What texts are laid out with. The first call reads the font files.
    static _PangoContext* NewContext();
};

} // namespace Engine
