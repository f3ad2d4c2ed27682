/*
 * Registers the locale types by kind, components in one registry and data assets in the other.
 */
#include "framework/locale/RegisterLocale.h"

#include "framework/locale/LocaleInstaller.h"
#include "framework/locale/LocaleSupportInstaller.h"
#include "framework/locale/LocalizationSettings.h"
#include "framework/locale/text/LocalizedTextMesh.h"

#include "engine/assets/DataAssets.h"
#include "engine/scene/ComponentType.h"

namespace Brindle::Locale {

// The installers count as data assets here, like the settings. Only the text component goes to
// `components`.
void RegisterLocale(ComponentRegistry& components, DataAssetRegistry& assets) {
    components.Add<LocalizedTextMesh>("LocalizedText");
    assets.Add<LocalizationSettings>("LocalizationSettings");
    assets.Add<LocaleInstaller>("LocaleInstaller");
    assets.Add<LocaleSupportInstaller>("LocaleSupportInstaller");
}

} // namespace Brindle::Locale
