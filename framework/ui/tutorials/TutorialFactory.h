#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/ui/tutorials/ITutorialFactory.h"

#include "engine/base/Object.h"

namespace Brindle::ServerSync {
class ICommandQueue;
}

namespace Brindle::Tutorial {

/// Adds to each tutorial what its configuration says about sending the player's state.
class TutorialFactory : public Object, public ITutorialFactory, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    std::unique_ptr<ITutorial> Create(std::shared_ptr<const TutorialConfig> config, bool completed) override;

private:
    ServerSync::ICommandQueue* _commandQueue = nullptr;
};

} // namespace Brindle::Tutorial
