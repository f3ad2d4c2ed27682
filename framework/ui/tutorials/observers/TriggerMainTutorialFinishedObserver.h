#pragma once

#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/tutorials/ITutorialObserver.h"

#include "engine/base/Asset.h"

namespace Brindle::Tutorial {

/// Tells the program that the main tutorial is over when the observed one is.
class TriggerMainTutorialFinishedObserver : public DataAsset, public ITutorialObserver {
public:
    void OnCompleted(ITutorial&) override { _appEventsInternal->TriggerMainTutorialFinished(); }

private:
    Dependency::ServiceLazyResolve<AppEvents::IAppEventsInternal> _appEventsInternal;
};

} // namespace Brindle::Tutorial
