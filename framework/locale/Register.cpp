/*
 * Makes the locale types known to a `Registry` under fixed names.
 */
#include "framework/locale/Register.h"

#include "framework/locale/LocaleInstaller.h"
#include "framework/locale/LocaleSupportInstaller.h"
#include "framework/locale/LocalizationSettings.h"
#include "framework/locale/ReadingDirection.h"
#include "framework/locale/text/LocalizedTextMesh.h"

#include "engine/assets/Registry.h"

namespace Brindle::Locale {

// The names needn't match the classes: `LocalizedTextMesh` goes by "LocalizedText". Whatever
// refers to a type by name depends on these strings.
void RegisterLocale(Registry& registry) {
    registry.Add<LocalizedTextMesh>("LocalizedText");
    registry.Add<ReadingDirection>("ReadingDirection");
    registry.Add<LocalizationSettings>("LocalizationSettings");
    registry.Add<LocaleInstaller>("LocaleInstaller");
    registry.Add<LocaleSupportInstaller>("LocaleSupportInstaller");
}

} // namespace Brindle::Locale
