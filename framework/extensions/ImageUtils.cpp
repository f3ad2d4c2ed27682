/*
 * Writes a texture to a file as PNG and reports failure by return value.
 */
#include "framework/extensions/ImageUtils.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/logging/ErrorText.h"

#include "engine/graphics/Texture.h"

namespace Brindle::IO {

ErrorPtr ImageUtils::SaveTextureToFile(const Texture& texture, const std::string& fileName) {
    // Covers both encoding and writing, so an exception from either becomes an `Error`; null means
    // success.
    try {
        FileUtils::WriteAllBytes(fileName, texture.ToPng());
        return nullptr;
    } catch (...) {
        return std::make_shared<Error>("Could not write the file. " +
                                       ErrorHandling::FullTextOf(std::current_exception()));
    }
}

} // namespace Brindle::IO
