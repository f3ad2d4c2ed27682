/*
 * A tracking source that ignores which tutorial, step or checkpoint an event is about. Each event
 * has a Texts field with a default step name, and its method passes that field to Make(). The
 * content can replace the texts through VisitFields(), so the defaults hold just where it doesn't.
 */
#pragma once

#include "framework/core/collections/EngineSerializedDictionary.h"
#include "framework/ui/tutorials/observers/IAdditionalTrackingDataSource.h"

#include "engine/base/Asset.h"

namespace Brindle::Tutorial {

/// The same texts for every tutorial and step, as the content gives them.
class StringAdditionalDataSource : public DataAsset, public IAdditionalTrackingDataSource {
public:
    Operation OnTriggered(ITutorial&) override { return Make(_onTriggered); }
    Operation OnCompleted(ITutorial&) override { return Make(_onCompleted); }
    Operation OnReset(ITutorial&) override { return Make(_onReset); }
    Operation OnStepStarted(ITutorial&, ITutorialStep&) override { return Make(_onStepStarted); }
    Operation OnStepCompleted(ITutorial&, ITutorialStep&) override { return Make(_onStepCompleted); }
    Operation OnCheckpointReached(ITutorial&, const std::string&) override { return Make(_onCheckpointReached); }

    void VisitFields(FieldVisitor& fields) override;

private:
    // The fields below fill this by position, so Step has to stay the first member.
    struct Texts {
        std::string Step;
        std::string Type = "tutorial";
        Collections::EngineSerializedDictionary<std::string, std::string> Data = {};

        void VisitFields(FieldVisitor& fields);
    };

    Operation Make(const Texts& texts) const;

    // One flag for all the events of this source.
    bool _forceSystemEvent = false;
    // Only Step is given: the operation gets the step "tutorial_triggered", the type "tutorial"
    // and no data unless the content adds some.
    Texts _onTriggered{"tutorial_triggered"};
    Texts _onCompleted{"tutorial_completed"};
    Texts _onReset{"tutorial_reset"};
    Texts _onStepStarted{"step_started"};
    Texts _onStepCompleted{"step_completed"};
    Texts _onCheckpointReached{"checkpoint_reached"};
};

} // namespace Brindle::Tutorial
