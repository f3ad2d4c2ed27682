/*
 * Makes several components act as one by passing each call on to all of them in list order. The
 * derived types differ only in when the whole counts as completed.
 */
#include "framework/ui/tutorials/components/BaseListTutorialComponent.h"

#include "engine/base/Fields.h"

#include <algorithm>

namespace Brindle::Tutorial {

void BaseListTutorialComponent::Load(ITutorial& tutorial, ITutorialManager& manager) {
    for (const auto& component : _tutorialComponents)
        LoadComponent(component.get(), tutorial, manager);
}

void BaseListTutorialComponent::Start() {
    // Entries must not be null, since they are dereferenced here, in Reset and in both Completed
    // methods.
    for (const auto& component : _tutorialComponents)
        component->Start();
}

void BaseListTutorialComponent::Update(float elapsed) {
    for (const auto& component : _tutorialComponents)
        UpdateComponent(component.get(), elapsed);
}

void BaseListTutorialComponent::Reset() {
    // Guarded one by one, so a component that throws does not keep those after it from being
    // reset.
    for (const auto& component : _tutorialComponents)
        Guard([&] { component->Reset(); });
}

void BaseListTutorialComponent::VisitFields(FieldVisitor& fields) {
    fields.Field("tutorialComponents", _tutorialComponents);
}

// Also true for an empty list, as all_of is.
bool AllTutorialComponent::Completed() const {
    return std::ranges::all_of(Components(), [](const auto& component) { return component->Completed(); });
}

bool AnyTutorialComponent::Completed() const {
    // any_of is false for an empty list, which would then never complete. With one of three
    // components done, this gives true and AllTutorialComponent false.
    return Components().empty() ||
           std::ranges::any_of(Components(), [](const auto& component) { return component->Completed(); });
}

} // namespace Brindle::Tutorial
