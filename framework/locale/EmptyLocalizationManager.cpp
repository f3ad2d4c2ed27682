/*
 * Takes the mapping's default fallback as the active language, so the mapping must be injected
 * before anyone asks for it.
 */
#include "framework/locale/EmptyLocalizationManager.h"

#include "framework/dependency/Injector.h"
#include "framework/locale/LanguagesMapping.h"

namespace Brindle::Locale {

void EmptyLocalizationManager::InjectMembers(Dependency::Injector& injector) { injector.Required(_mapping); }

const std::string& EmptyLocalizationManager::ActiveLanguage() const { return _mapping->DefaultFallback(); }

} // namespace Brindle::Locale
