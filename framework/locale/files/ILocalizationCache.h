#pragma once

#include "framework/backend/environment/IBackendEnvironment.h"

#include <optional>
#include <string>
#include <vector>

namespace Brindle::Locale {

class LanguageDataFile;
class LocalizationVersionFile;

/// The localisation files on this device, apart for each environment. Damaged ones count as missing.
class ILocalizationCache {
public:
    virtual ~ILocalizationCache() = default;

    virtual void Clear() = 0;

    virtual std::optional<LocalizationVersionFile> LoadVersion(EnvironmentType environment) const = 0;
    /// Of the files that the version lists for the language, those that are on this device, in the same order.
    virtual std::vector<LanguageDataFile> LoadLanguageDataFiles(EnvironmentType environment,
                                                                const std::string& language) const = 0;
    virtual std::optional<LanguageDataFile> LoadLanguageDataFile(EnvironmentType environment,
                                                                 const std::string& fileName) const = 0;

    // False when the file could not be stored; everything stays as it was then.
    /// Also deletes the files that the new version doesn't list.
    virtual bool UpdateVersion(EnvironmentType environment, const LocalizationVersionFile& remote) = 0;
    virtual bool UpdateLanguageData(EnvironmentType environment, const LanguageDataFile& file) = 0;

    virtual void DeleteAllLanguageData(EnvironmentType environment, const std::string& language) = 0;
};

} // namespace Brindle::Locale
