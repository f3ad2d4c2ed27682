#pragma once

#include "framework/dependency/Service.h"
#include "framework/ui/tutorials/ITutorialObserver.h"
#include "framework/ui/tutorials/observers/IAdditionalTrackingDataSource.h"

#include "engine/base/Asset.h"

#include <memory>

namespace Brindle::Tutorial {

/// Tracks the way through a tutorial as an analytics funnel. A step of tracking data can change what is tracked from
/// there to the tutorial's end.
class EventTrackerTutorialObserver : public DataAsset, public ITutorialObserver {
public:
    EventTrackerTutorialObserver();

    void OnTriggered(ITutorial& tutorial) override;
    void OnCheckpointReached(ITutorial& tutorial, const std::string& checkpoint) override;
    void OnStepStarted(ITutorial& tutorial, ITutorialStep& step) override;
    void OnStepCompleted(ITutorial& tutorial, ITutorialStep& step) override;
    void OnCompleted(ITutorial& tutorial) override;
    void OnReset(ITutorial& tutorial) override;

    void VisitFields(FieldVisitor& fields) override;

private:
    using Source = IAdditionalTrackingDataSource;

    template <class... Parameters, class... Args>
    void Track(Source::Operation (Source::*event)(Parameters...), Args&... args);

    std::shared_ptr<Source> _additionalDataSource;
    /// Of the last step that brought one.
    std::shared_ptr<Source> _currentAdditionalDataSource;
    Dependency::ServiceLazyResolve<ServerEvents::IGameEventTracker> _gameEventTracker;
};

} // namespace Brindle::Tutorial
