#pragma once

#include "framework/core/logging/Error.h"

namespace Engine {
class Texture;
}

namespace Brindle::IO {

class ImageUtils {
public:
    /// Writes the picture as PNG; none on success.
    static ErrorPtr SaveTextureToFile(const Texture& texture, const std::string& fileName);
};

} // namespace Brindle::IO
