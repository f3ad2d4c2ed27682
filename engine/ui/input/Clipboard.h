#pragma once

// The system's clipboard. The host connects it; without one, copied text stays within the program.

#include <functional>
#include <string>

namespace Engine {

struct Clipboard {
    std::function<std::string()> read;
    std::function<void(const std::string& text)> write;

    static Clipboard& Current();
};

} // namespace Engine
