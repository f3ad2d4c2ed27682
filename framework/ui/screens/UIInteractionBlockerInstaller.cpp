/*
 * Binds UIInteractionBlocker behind IUIInteractionBlocker and hands it the template that
 * VisitFields has filled into Settings.
 */
#include "framework/ui/screens/UIInteractionBlockerInstaller.h"

#include "framework/extensions/MissingReferenceException.h"
#include "framework/ui/screens/canvas/UIInteractionBlocker.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Brindle::UI {

void UIInteractionBlockerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // The callback captures this and reads Settings when it runs, so the installer must still
    // exist then and its fields must have been filled in.
    container.Bind<IUIInteractionBlocker>().ToSingle<UIInteractionBlocker>(
        [this](auto&, UIInteractionBlocker& blocker) {
            if (!Settings.InteractionBlockerTemplate)
                throw MissingReferenceException("The template of the interaction blocker is missing");
            blocker.InteractionBlockerTemplate = Settings.InteractionBlockerTemplate;
        });
}

void UIInteractionBlockerInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("blocker", Settings.InteractionBlockerTemplate);
    Installer::VisitFields(fields);
}

} // namespace Brindle::UI
