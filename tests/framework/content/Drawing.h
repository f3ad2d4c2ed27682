#pragma once

#include <string>

namespace Tests {

/// An empty picture, told from others by its width.
inline std::string Drawing(int width) {
    return R"(<svg xmlns="http://www.w3.org/2000/svg" height="8" width=")" + std::to_string(width) + "\"/>";
}

} // namespace Tests
