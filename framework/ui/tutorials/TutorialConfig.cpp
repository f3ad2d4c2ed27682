#include "framework/ui/tutorials/TutorialConfig.h"

#include "framework/ui/tutorials/components/NoConditionTutorialComponent.h"

#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

void TutorialStepConfig::VisitFields(FieldVisitor& fields) {
    fields.Required("name", name);
    fields.Field("checkpoint", checkpoint);
    fields.Field("enabled", enabled);
    fields.Field("action", action);
}

TutorialConfig::TutorialConfig() : trigger(std::make_shared<NoConditionTutorialComponent>()) {}

void TutorialConfig::VisitFields(FieldVisitor& fields) {
    fields.Required("name", name);
    fields.Field("enabled", enabled);
    fields.Field("repeatable", repeatable);
    fields.Field("forceSyncAtStart", forceSyncAtStart);
    fields.Field("disableStateSyncing", disableStateSyncing);
    fields.Field("trigger", trigger);
    fields.Field("steps", steps);
    fields.Field("observers", observers);
}

void TutorialManagerConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("tutorials", tutorials);
    fields.Field("saveCompletedTutorials", saveCompletedTutorials);
    fields.Field("saveTutorialCheckpoints", saveTutorialCheckpoints);
    fields.Field("observers", observers);
}

} // namespace Brindle::Tutorial
