/*
 * Declares the loader that keeps the device's localisation files in step with the server and reads
 * them back into tables. InjectMembers must run before the downloads and loads, since they work
 * through the pointers it fills in. The state here is settings and pointers; the files themselves
 * are held by the cache.
 */
#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/locale/download/ILocalizationLoader.h"

#include "engine/base/Object.h"

#include <optional>

namespace Brindle::Hardware {
class INetworkInfo;
}
namespace Brindle::Network {
class IHttpClient;
struct HttpRequest;
} // namespace Brindle::Network

namespace Brindle::Locale {

class ILocalizationCache;
class ILocalizationRepository;
class LanguagesMapping;
struct Etag;

class LocalizationLoader : public Object, public ILocalizationLoader, public Dependency::IInjectable {
public:
    static constexpr float DefaultTimeout = 20;

    void InjectMembers(Dependency::Injector& injector) override;

    /// Whether to fetch only what has changed.
    bool CacheUsingETag = true;
    float Timeout() const override { return _timeout; }
    // Applies to requests created from now on; each request carries its own copy of the value.
    void SetTimeout(float seconds) override { _timeout = seconds; }

    Task<DownloadResult> DownloadLocalizationVersion(EnvironmentType environment,
                                                     CancellationToken token = {}) override;
    Task<std::vector<SyncResult>> SyncLanguages(EnvironmentType environment, CancellationToken token = {}) override;
    Task<std::vector<SyncResult>> SyncLanguages(EnvironmentType environment, std::vector<std::string> languages,
                                                CancellationToken token = {}) override;
    Task<SyncResult> SyncLanguage(EnvironmentType environment, std::string language,
                                  CancellationToken token = {}) override;
    Task<bool> LoadLanguage(Localization& localization, EnvironmentType environment, std::string language,
                            CancellationToken token = {}) override;
    void ClearCache() override;

private:
    // The file name is taken by value because it is used again after the coroutine resumes, when
    // the caller's loop over the names has moved on.
    Task<DownloadResult> DownloadLanguageDataFile(EnvironmentType environment, std::string file,
                                                  CancellationToken token);
    Network::HttpRequest CreateRequest(std::string url, const std::optional<Etag>& etag) const;

    // Not owned: the injector supplies these pointers, and nothing here deletes them.
    Network::IHttpClient* _client = nullptr;
    ILocalizationCache* _cache = nullptr;
    ILocalizationRepository* _repository = nullptr;
    LanguagesMapping* _mapping = nullptr;
    // The only one that may be null after injection.
    Hardware::INetworkInfo* _networkInfo = nullptr;
    float _timeout = 0;
};

} // namespace Brindle::Locale
