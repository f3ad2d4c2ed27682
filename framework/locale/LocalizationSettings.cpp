#include "framework/locale/LocalizationSettings.h"

#include "engine/base/Fields.h"

namespace Brindle::Locale {

void LocalizationSettings::VisitFields(FieldVisitor& fields) {
    fields.Field("supportedLanguages", supportedLanguages);
    fields.Field("fallbackLanguages", configuredFallbackLanguages);
    fields.Field("serverUrl", serverUrl);
    fields.Field("projectId", projectId);
    fields.Field("environments", environmentsData);
}

} // namespace Brindle::Locale
