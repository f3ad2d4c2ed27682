#pragma once

// The bytes of a text or data file, as they are.

#include "engine/base/Asset.h"

#include <string>
#include <utility>

namespace Engine {

class TextAsset : public Asset {
public:
    explicit TextAsset(std::string text) : _text(std::move(text)) {}

    const std::string& Text() const { return _text; }

private:
    std::string _text;
};

} // namespace Engine
