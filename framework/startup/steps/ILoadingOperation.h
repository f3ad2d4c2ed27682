#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::GameLoading {

/// One step of the start-up. While it is the current one it is updated every frame until it says that it has finished.
class ILoadingOperation {
public:
    virtual ~ILoadingOperation() = default;

    /// From 0 to 1.
    virtual float Progress() const = 0;
    /// For traces and logs.
    virtual std::string Name() const = 0;
    /// For the player.
    virtual std::string Message() const = 0;

    virtual void Start() = 0;
    /// Seconds of the frame.
    virtual void Update(float elapsed) = 0;

    virtual bool HasStarted() const = 0;
    virtual bool HasFinished() const = 0;
    virtual bool IsWaitingForUserInteraction() const = 0;
};

} // namespace Brindle::GameLoading
