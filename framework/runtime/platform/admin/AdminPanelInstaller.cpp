/*
 * Describes the installer's settings to a field visitor: one "settings" entry, with the panel's
 * values named inside it.
 */
#include "framework/runtime/platform/admin/AdminPanelInstaller.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Brindle::AdminPanel {

void AdminPanelInstaller::VisitFields(FieldVisitor& fields) {
    // The installer's own field goes first, then those of its base class, which would be left out
    // without that call.
    fields.Field("settings", _settings);
    Installer::VisitFields(fields);
}

void AdminPanelInstaller::SettingsData::VisitFields(FieldVisitor& fields) {
    fields.Field("adminPanelCanvas", AdminPanelCanvas);
    fields.Field("floatingPanelControllerTemplate", FloatingPanelControllerTemplate);
    fields.Field("adminPanelButtonHoldTimeToOpen", AdminPanelButtonHoldTimeToOpen);
    fields.Field("buttonPosition", ButtonPosition);
}

} // namespace Brindle::AdminPanel
