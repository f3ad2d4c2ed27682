#pragma once

#include "framework/Forward.h"

namespace Brindle::UI {

/// Keeps all taps from the screens while the game is busy.
class IUIInteractionBlocker {
public:
    virtual ~IUIInteractionBlocker() = default;

    /// True while taps are blocked.
    virtual bool InteractionEnabled() const = 0;
    virtual void SetInteractionEnabled(bool value) = 0;
    /// Blocks for so many seconds, or lets taps through for so long; then it is again as `SetInteractionEnabled` said.
    /// Several calls don't add up: each ends when its own time is over.
    virtual void SetEnabledFor(bool value, float duration) = 0;
};

} // namespace Brindle::UI
