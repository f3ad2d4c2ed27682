/*
 * Puts two caches behind one interface. Reads of a version or a single file try the downloaded
 * cache first and fall back to the bundled one, while loading a language combines both. Changes go
 * to the downloaded cache alone, so after `Clear` reads are answered from the bundled one.
 */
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
    // One version is taken whole: the two are neither merged nor compared by timestamp, so a
    // downloaded one wins even if the bundled one is newer.
    return version ? version : _bundled->LoadVersion(environment);
}

std::vector<LanguageDataFile> LocalizationMultilevelCache::LoadLanguageDataFiles(EnvironmentType environment,
                                                                                 const std::string& language) const {
    // What has not arrived yet, or is new in this version of the game, is as it was shipped.
    auto files = _bundled->LoadLanguageDataFiles(environment, language);
    // The downloaded files must come last. When the tables are filled in this order, with later
    // texts replacing earlier ones, a download overrides the shipped text and keys found only in
    // the bundle remain. A file that is in both caches is in the list twice.
    std::ranges::move(_cached->LoadLanguageDataFiles(environment, language), std::back_inserter(files));
    return files;
}

std::optional<LanguageDataFile> LocalizationMultilevelCache::LoadLanguageDataFile(EnvironmentType environment,
                                                                                  const std::string& fileName) const {
    auto file = _cached->LoadLanguageDataFile(environment, fileName);
    // Falls back file by file, so one language may be served from both caches.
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
