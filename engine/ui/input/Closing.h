#pragma once

#include <functional>

namespace Engine {

/// Asked when the user closes the window: false keeps it open. None always agrees.
struct Closing {
    static inline std::function<bool()> isAllowed;
};

} // namespace Engine
