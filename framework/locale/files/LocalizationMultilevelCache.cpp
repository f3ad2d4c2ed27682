#include "framework/locale/files/LocalizationMultilevelCache.h"

#include "framework/dependency/Injector.h"
#include "framework/locale/files/LanguageDataFile.h"
#include "framework/locale/files/LocalizationCache.h"
#include "framework/locale/files/LocalizationVersionFile.h"

#include <algorithm>
#include <iterator>

namespace Brindle::Locale {

void LocalizationMultilevelCache::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_cached, CacheTag);
    injector.Required(_bundled, BundledTag);
}

void LocalizationMultilevelCache::Clear() { _cached->Clear(); }

std::optional<LocalizationVersionFile> LocalizationMultilevelCache::LoadVersion(EnvironmentType environment) const {
    auto version = _cached->LoadVersion(environment);
    return version ? version : _bundled->LoadVersion(environment);
}

std::vector<LanguageDataFile> LocalizationMultilevelCache::LoadLanguageDataFiles(EnvironmentType environment,
                                                                                 const std::string& language) const {
    const auto version = _cached->LoadVersion(environment);
    const size_t listed = version ? version->GetLanguageDataFilesForLanguage(language).size() : 0;
    auto downloaded = _cached->LoadLanguageDataFiles(environment, language);
    if (listed > 0 && downloaded.size() == listed)
        return downloaded;
    // What has not arrived is as the game shipped it: its own files come first, what was downloaded goes over them.
    auto files = _bundled->LoadLanguageDataFiles(environment, language);
    std::ranges::move(downloaded, std::back_inserter(files));
    return files;
}

std::optional<LanguageDataFile> LocalizationMultilevelCache::LoadLanguageDataFile(EnvironmentType environment,
                                                                                  const std::string& fileName) const {
    auto file = _cached->LoadLanguageDataFile(environment, fileName);
    return file ? file : _bundled->LoadLanguageDataFile(environment, fileName);
}

bool LocalizationMultilevelCache::UpdateVersion(EnvironmentType environment, const LocalizationVersionFile& remote) {
    return _cached->UpdateVersion(environment, remote);
}

bool LocalizationMultilevelCache::UpdateLanguageData(EnvironmentType environment, const LanguageDataFile& file) {
    return _cached->UpdateLanguageData(environment, file);
}

void LocalizationMultilevelCache::DeleteAllLanguageData(EnvironmentType environment, const std::string& language) {
    _cached->DeleteAllLanguageData(environment, language);
}

} // namespace Brindle::Locale
