/*
 * Ties the tutorial configuration to its field names in content, hands the configured components
 * their surroundings and finds a tutorial by name. The name does much of the work: it is a
 * required field, it supplies the identifier where none is given, and it is the key that Load
 * searches by.
 */
#include "framework/ui/tutorials/TutorialConfig.h"

#include "framework/ui/tutorials/components/NoConditionTutorialComponent.h"

#include "engine/base/Fields.h"

namespace Brindle::Tutorial {

void TutorialStepConfig::VisitFields(FieldVisitor& fields) {
    fields.Required("name", Name);
    fields.Field("checkpoint", IsCheckpoint);
    fields.Field("enabled", Enabled);
    fields.Field("always", IsAlwaysWanted);
    fields.Field("action", Action);
}

// A new config starts with a trigger that is a real component, not a null pointer.
TutorialConfig::TutorialConfig() : Trigger(std::make_shared<NoConditionTutorialComponent>()) {}

void TutorialConfig::VisitFields(FieldVisitor& fields) {
    fields.Required("name", Name);
    fields.Field("enabled", Enabled);
    fields.Field("repeatable", Repeatable);
    fields.Field("forceSyncAtStart", ForceSyncAtStart);
    fields.Field("disableStateSyncing", DisableStateSyncing);
    fields.Field("trigger", Trigger);
    fields.Field("known", Known);
    fields.Field("steps", Steps);
    fields.Field("observers", Observers);
    BaseConfig::VisitFields(fields);
}

// Disabled steps are loaded as well. Any of these pointers may be null and is handed to
// LoadComponent as it is.
void TutorialConfig::LoadComponents(ITutorial& tutorial, ITutorialManager& manager) const {
    LoadComponent(Trigger.get(), tutorial, manager);
    LoadComponent(Known.get(), tutorial, manager);
    for (const TutorialStepConfig& step : Steps)
        LoadComponent(step.Action.get(), tutorial, manager);
}

// Needs Name to be filled already. With the name "first_word" and no identifier, the result is
// "tutorials/first_word"; an identifier from content stays as it is.
void TutorialConfig::AfterRead() {
    if (Identifier.empty())
        Identifier = "tutorials/" + Name;
}

void TutorialManagerConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("tutorials", Tutorials.Configs); // as content writes them
    fields.Field("_tutorials", Tutorials);        // for the tree of configs, where each has a record of its own
    fields.Field("saveCompletedTutorials", SaveCompletedTutorials);
    fields.Field("saveTutorialCheckpoints", SaveTutorialCheckpoints);
    fields.Field("observers", Observers);
    BaseConfig::VisitFields(fields);
}

// Null means either that there is no configuration or that no tutorial has this exact name. The
// search looks through each pointer, so the list must hold no null entries;
// TutorialManagerConfig::AfterRead erases them.
std::shared_ptr<TutorialConfig> ITutorialManagerConfigSource::Load(const std::string& name) {
    const auto* config = TutorialManagerConfig();
    if (!config)
        return nullptr;
    const auto& tutorials = config->Tutorials.Configs;
    const auto found = std::ranges::find(tutorials, name, &TutorialConfig::Name);
    return found == tutorials.end() ? nullptr : *found;
}

} // namespace Brindle::Tutorial
