/*
 * Builds funnel operations from texts that the content can set. The events differ only in the
 * Texts they hand to Make(), which always returns an operation, so no event is left out with this
 * source.
 */
#include "framework/ui/tutorials/observers/StringAdditionalDataSource.h"

#include <nlohmann/json.hpp>

namespace Brindle::Tutorial {

IAdditionalTrackingDataSource::Operation StringAdditionalDataSource::Make(const Texts& texts) const {
    ServerEvents::FunnelOperation operation;
    operation.Step = texts.Step;
    operation.Type = texts.Type;
    operation.System = _forceSystemEvent;
    // Each operation gets a JSON object of its own, so a change to it doesn't reach the texts or
    // later operations.
    operation.AdditionalData = std::make_shared<nlohmann::ordered_json>(texts.Data.ToMap());
    return operation;
}

void StringAdditionalDataSource::VisitFields(FieldVisitor& fields) {
    fields.Field("forceSystemEvent", _forceSystemEvent);
    fields.Field("onTriggered", _onTriggered);
    fields.Field("onCompleted", _onCompleted);
    fields.Field("onReset", _onReset);
    fields.Field("onStepStarted", _onStepStarted);
    fields.Field("onStepCompleted", _onStepCompleted);
    fields.Field("onCheckpointReached", _onCheckpointReached);
}

void StringAdditionalDataSource::Texts::VisitFields(FieldVisitor& fields) {
    fields.Field("step", Step);
    fields.Field("type", Type);
    fields.Field("data", Data);
}

} // namespace Brindle::Tutorial
