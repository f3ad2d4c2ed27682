/*
 * An interface with one method for each tutorial event, which returns the funnel operation to
 * track for it. EventTrackerTutorialObserver picks the method through a member pointer, so a new
 * event needs a method here and a call there.
 */
#pragma once

#include "framework/backend/events/IGameEventTracker.h"

#include <optional>
#include <string>

namespace Brindle::Tutorial {

class ITutorial;
class ITutorialStep;

/// Says what analytics hear of a tutorial's progress; none for nothing.
class IAdditionalTrackingDataSource {
public:
    using Operation = std::optional<ServerEvents::FunnelOperation>;

    virtual ~IAdditionalTrackingDataSource() = default;

    virtual Operation OnTriggered(ITutorial& tutorial) = 0;
    virtual Operation OnCompleted(ITutorial& tutorial) = 0;
    virtual Operation OnReset(ITutorial& tutorial) = 0;
    // When the step itself brings a source, that source is already the one asked here.
    virtual Operation OnStepStarted(ITutorial& tutorial, ITutorialStep& step) = 0;
    virtual Operation OnStepCompleted(ITutorial& tutorial, ITutorialStep& step) = 0;
    virtual Operation OnCheckpointReached(ITutorial& tutorial, const std::string& checkpoint) = 0;
};

} // namespace Brindle::Tutorial
