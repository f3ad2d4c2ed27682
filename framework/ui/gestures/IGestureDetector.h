#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"

namespace Brindle::GestureDetector {

/// Tells when two fingers spread or close. Positions are screen pixels.
class IGestureDetector {
public:
    virtual ~IGestureDetector() = default;

    virtual Event<Vector2, Vector2>& OnPinchStart() = 0;
    /// Every frame while two fingers are down. While nobody listens to it, start and end are silent as well.
    virtual Event<Vector2, Vector2>& OnPinch() = 0;
    virtual Event<>& OnPinchEnd() = 0;
};

} // namespace Brindle::GestureDetector
