#pragma once

#include "framework/backend/environment/IBackendEnvironment.h"

#include "engine/base/Enum.h"
#include "engine/base/Task.h"

#include <string>
#include <vector>

namespace Brindle::Locale {

class Localization;

enum class SyncStatus { Failed, AlreadySynced, Updated };
ENUM_NAMES(SyncStatus, Failed, AlreadySynced, Updated)

struct DownloadResult {
    SyncStatus Status = SyncStatus::Failed;
    std::string Message;
};

struct SyncResult {
    std::string Language;
    SyncStatus Status = SyncStatus::Failed;
    std::string Message;
};

/// Brings translations from the server to this device, and from there into a table.
class ILocalizationLoader {
public:
    virtual ~ILocalizationLoader() = default;

    /// Seconds for each file.
    virtual float Timeout() const = 0;
    virtual void SetTimeout(float seconds) = 0;

    /// Fetches the list of all files when there is a newer one.
    virtual Task<DownloadResult> DownloadLocalizationVersion(EnvironmentType environment,
                                                             CancellationToken token = {}) = 0;
    /// Fetches the files of all supported languages.
    virtual Task<std::vector<SyncResult>> SyncLanguages(EnvironmentType environment, CancellationToken token = {}) = 0;
    virtual Task<std::vector<SyncResult>> SyncLanguages(EnvironmentType environment, std::vector<std::string> languages,
                                                        CancellationToken token = {}) = 0;
    virtual Task<SyncResult> SyncLanguage(EnvironmentType environment, std::string language,
                                          CancellationToken token = {}) = 0;

    /// Fills the table from this device, at once. False, and nothing changed, when there are no files.
    virtual Task<bool> LoadLanguage(Localization& localization, EnvironmentType environment, std::string language,
                                    CancellationToken token = {}) = 0;
    virtual void ClearCache() = 0;
};

} // namespace Brindle::Locale
