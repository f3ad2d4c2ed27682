#pragma once

// A recording: an .ogg or .wav file. It is read and decoded when it is first heard.

#include "engine/base/Asset.h"

#include <filesystem>
#include <memory>
#include <string>

namespace Engine {

class Sound : public Asset {
public:
    explicit Sound(std::string bytes) : _bytes(std::move(bytes)) {}
    static std::shared_ptr<Sound> InFile(std::filesystem::path file);

    /// Empty when the file can't be read.
    const std::string& Bytes() const;

private:
    std::filesystem::path _file;
    mutable std::string _bytes;
};

} // namespace Engine
