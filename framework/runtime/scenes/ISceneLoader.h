#pragma once

#include "framework/Forward.h"

#include "engine/base/Event.h"

#include <memory>

namespace Brindle::ScenesManagement {

class SceneGroupBase;

class IProgressHandler {
public:
    virtual ~IProgressHandler() = default;
    /// From 0 to 1.
    virtual void UpdateProgress(float progress) = 0;
};

/// Loads groups of scenes over several frames. A restart of the game ends what is under way.
class ISceneLoader {
public:
    virtual ~ISceneLoader() = default;

    /// One that is added twice is told twice.
    virtual void AddProgressHandler(IProgressHandler* handler) = 0;
    virtual void RemoveProgressHandler(IProgressHandler* handler) = 0;

    virtual void Load(std::shared_ptr<SceneGroupBase> group) = 0;

    /// The new scenes are there; a loading scene may still hide them.
    virtual Event<>& ScenesLoaded() = 0;
    virtual Event<>& FinishedLoading() = 0;

    // Where the load of a `LoadingSceneGroup` waits. Both settings keep their value from load to load.

    /// Whether the old scenes may go; true unless somebody holds them.
    virtual bool AllowStartUnloading() const = 0;
    virtual void SetAllowStartUnloading(bool isAllowed) = 0;
    /// Whether the loading scene may go; false until somebody lets it.
    virtual bool AllowFinishLoading() const = 0;
    virtual void SetAllowFinishLoading(bool isAllowed) = 0;
};

} // namespace Brindle::ScenesManagement
