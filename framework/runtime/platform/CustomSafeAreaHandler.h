#pragma once

#include "framework/runtime/platform/CustomSafeArea.h"

#include <optional>

namespace Brindle::SafeArea {

/// The safe area that views follow, and the one that developers keep in the device's preferences.
class CustomSafeAreaHandler {
public:
    /// The device's own, in pixels.
    Rect Current() const;
    /// Before the services are set up nothing is kept.
    SafeArea::CustomSafeArea& CustomSafeArea();

private:
    std::optional<SafeArea::CustomSafeArea> _customSafeArea;
};

} // namespace Brindle::SafeArea
