#pragma once

#include "framework/Forward.h"

namespace Brindle::AppEvents {

/// Begins the game anew: services drop the state of the run, then the first scene is loaded again.
class IRestarter {
public:
    virtual ~IRestarter() = default;
    virtual void RestartGame() = 0;
};

} // namespace Brindle::AppEvents
