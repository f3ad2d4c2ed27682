/*
 * Passes the settings to a visitor under fixed names, which differ from the members' in places,
 * such as "environments" for `EnvironmentsData`.
 */
#include "framework/locale/LocalizationSettings.h"

#include "engine/base/Fields.h"

namespace Brindle::Locale {

void LocalizationSettings::VisitFields(FieldVisitor& fields) {
    fields.Field("supportedLanguages", SupportedLanguages);
    fields.Field("fallbackLanguages", ConfiguredFallbackLanguages);
    fields.Field("serverUrl", ServerUrl);
    fields.Field("projectId", ProjectId);
    fields.Field("environments", EnvironmentsData);
}

} // namespace Brindle::Locale
