#pragma once

// A recording: an .ogg or .wav file. It is decoded when it is first heard.

#include "engine/base/Asset.h"

#include <string>

namespace Engine {

class Sound : public Asset {
public:
    explicit Sound(std::string bytes) : _bytes(std::move(bytes)) {}

    const std::string& Bytes() const { return _bytes; }

private:
    std::string _bytes;
};

} // namespace Engine
