/*
 * Holds a recording's bytes, or a path from which Bytes reads them when first asked.
 */
#include "engine/audio/Sound.h"

#include "engine/base/Files.h"

namespace Engine {

std::shared_ptr<Sound> Sound::InFile(std::filesystem::path file) {
    auto sound = std::make_shared<Sound>(std::string());
    sound->_file = std::move(file);
    return sound;
}

const std::string& Sound::Bytes() const {
    // A failed read leaves _bytes empty, so the next call tries the file again.
    if (_bytes.empty() && !_file.empty())
        _bytes = ReadWholeFile(_file).value_or("");
    return _bytes;
}

} // namespace Engine
