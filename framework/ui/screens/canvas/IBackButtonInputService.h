/*
 * Lets listeners subscribe to back presses without knowing which input raises them.
 */
#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"

namespace Brindle::UI {

class IBackButtonInputService {
public:
    virtual ~IBackButtonInputService() = default;
    virtual Event<>& BackButtonPressed() = 0;
};

} // namespace Brindle::UI
