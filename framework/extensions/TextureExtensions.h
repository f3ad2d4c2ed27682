#pragma once

#include "framework/Forward.h"

namespace Engine {
class Texture;
}

namespace Brindle::EngineExtensions {

/// Changes the size of a picture in place. The work is shared out between the processors; the call returns when the
/// picture is finished.
class TextureExtensions {
public:
    /// Takes the pixel at each place as it is.
    static void ScalePoint(Texture& tex, int newWidth, int newHeight);
    /// Mixes the four pixels around each place.
    static void ScaleBilinear(Texture& tex, int newWidth, int newHeight);
};

} // namespace Brindle::EngineExtensions
