#pragma once

// Runs the steps that take the program from its launch to the game, one after the other:
//
//     _loadingManager->SetGameOperationsSource([this] { return CreateLoadingOperations(); });   // the game's own steps
//     _loadingManager->StartLoading();

#include "framework/Forward.h"

#include "engine/base/Event.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Brindle::GameLoading {

class ILoadingOperation;

class ILoadingManager {
public:
    using Operations = std::vector<std::shared_ptr<ILoadingOperation>>;

    virtual ~ILoadingManager() = default;

    /// Begins with the first step, also when a loading is under way.
    virtual void StartLoading() = 0;

    /// Asked at every start for the steps that follow those of the framework.
    virtual void SetGameOperationsSource(std::function<Operations()> source) = 0;

    /// From 0 to 1, over all steps.
    virtual Event<float>& ProgressChangedEvent() = 0;
    virtual Event<const std::string&>& MessageChangedEvent() = 0;
    virtual Event<>& AllOperationsLoadedEvent() = 0;
    /// Raised with the name of each finished step.
    virtual Event<const std::string&>& OperationFinishedEvent() = 0;
};

} // namespace Brindle::GameLoading
