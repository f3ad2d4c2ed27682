/*
 * Compares the translation files on this device with the server's, downloads those that differ,
 * and fills a table from the stored files alone. The version file has to come first: SyncLanguage
 * takes the file names from the cached one and fails without it, and LoadLanguage reads only what
 * the cache returns. Downloads send the tag of the local copy, so an unchanged file costs no body.
 * Transport errors, damaged content and failed writes come back as a status with a message, while
 * cancellation and an empty language id are raised.
 */
#include "framework/locale/download/LocalizationLoader.h"

#include "framework/backend/http/HttpClientExtensions.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"
#include "framework/locale/LanguagesMapping.h"
#include "framework/locale/download/ILocalizationRepository.h"
#include "framework/locale/files/ILocalizationCache.h"
#include "framework/locale/files/LanguageDataFile.h"
#include "framework/locale/files/LocalizationVersionFile.h"
#include "framework/locale/table/Localization.h"
#include "framework/runtime/device/INetworkInfo.h"

#include <algorithm>

namespace Brindle::Locale {
namespace {

using Network::HttpClientExtensions;
using Network::HttpRequest;
using Network::HttpResponse;
using Network::HttpStatus;

// Shared by both downloads for a 304 answer, which has no body to parse or store.
const DownloadResult kNotModified{SyncStatus::AlreadySynced, "Content not modified"};

DownloadResult Stored(const std::string& fileName, bool isStored) {
    return isStored
               ? DownloadResult{SyncStatus::Updated, {}}
               : DownloadResult{SyncStatus::Failed, Format("Localization file '{0}' could not be stored", fileName)};
}

// Reads Result() of the downloads, so it may be called only once they have all finished. An empty
// list gives false for whatever status.
bool HasAny(const std::vector<Task<DownloadResult>>& downloads, SyncStatus status) {
    return std::any_of(downloads.begin(), downloads.end(),
                       [status](const auto& download) { return download.Result().Status == status; });
}

} // namespace

void LocalizationLoader::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_client);
    injector.Required(_cache);
    injector.Required(_repository);
    injector.Required(_mapping);
    // May stay null; SyncLanguage then skips its reachability check and simply tries the requests.
    injector.Optional(_networkInfo);
}

HttpRequest LocalizationLoader::CreateRequest(std::string url, const std::optional<Etag>& etag) const {
    HttpRequest request{.Url = std::move(url), .Timeout = _timeout};
    // Without this header the server has nothing to compare with and sends the whole file, as is
    // wanted when there is no local copy or CacheUsingETag is off.
    if (etag && CacheUsingETag)
        request.Headers["If-None-Match"] = etag->ToHttpHeader();
    return request;
}

Task<DownloadResult> LocalizationLoader::DownloadLocalizationVersion(EnvironmentType environment,
                                                                     CancellationToken token) {
    token.ThrowIfCancelled();
    const auto local = _cache->LoadVersion(environment);
    const HttpRequest request =
        CreateRequest(_repository->GetRemoteVersionUrl(environment), local ? local->GetEtag() : std::nullopt);
    const HttpResponse response = co_await HttpClientExtensions::SendAsync(*_client, request, token);
    if (response.HasError())
        co_return DownloadResult{SyncStatus::Failed, response.Error.Msg};
    // Has to precede the parsing: a 304 carries no content to build a version from.
    if (response.StatusCode == HttpStatus::kNotModified)
        co_return kNotModified;
    try {
        const auto remote = LocalizationVersionFile::CreateFromHttp(response);
        // Only a strictly newer list replaces the local one: with 100 stored, 100 and 90 count as
        // synced and 101 is written. Without a local list the bound is 0.
        if (remote.GetTimestamp() <= (local ? local->GetTimestamp() : 0))
            co_return DownloadResult{SyncStatus::AlreadySynced, {}};
        co_return Stored(_repository->VersionFileName(), _cache->UpdateVersion(environment, remote));
    } catch (const InvalidDataException& error) {
        co_return DownloadResult{SyncStatus::Failed, error.what()};
    }
}

Task<std::vector<SyncResult>> LocalizationLoader::SyncLanguages(EnvironmentType environment, CancellationToken token) {
    return SyncLanguages(environment, _mapping->SupportedLanguages(), token);
}

Task<std::vector<SyncResult>> LocalizationLoader::SyncLanguages(EnvironmentType environment,
                                                                std::vector<std::string> languages,
                                                                CancellationToken token) {
    std::vector<Task<SyncResult>> syncs;
    // One task for each language that GetFallbacks returns, awaited together below; the results
    // keep that order.
    for (const std::string& language : _mapping->GetFallbacks(languages))
        syncs.push_back(SyncLanguage(environment, language, token));
    co_await WhenAll(syncs);
    std::vector<SyncResult> results;
    for (const auto& sync : syncs)
        results.push_back(sync.Result());
    co_return results;
}

Task<SyncResult> LocalizationLoader::SyncLanguage(EnvironmentType environment, std::string language,
                                                  CancellationToken token) {
    if (language.empty())
        throw ArgumentException("A valid language identifier is required");
    if (_networkInfo && _networkInfo->Connectivity() == Hardware::INetworkInfoStatus::NotReachable)
        co_return SyncResult{language, SyncStatus::Failed, "Network is not reachable"};
    // The names of the files are known only from the cached version, so
    // DownloadLocalizationVersion must have stored one before.
    const auto version = _cache->LoadVersion(environment);
    if (!version)
        co_return SyncResult{language, SyncStatus::Failed,
                             Format("No version file available for '{0}' environment", environment)};
    if (!version->HasLanguage(language))
        co_return SyncResult{language, SyncStatus::Failed,
                             Format("No '{0}' language files available for '{1}' environment", language, environment)};

    std::vector<Task<DownloadResult>> downloads;
    for (const std::string& file : version->GetLanguageDataFilesForLanguage(language))
        downloads.push_back(DownloadLanguageDataFile(environment, file, token));
    co_await WhenAll(downloads);
    // The worst status wins: AlreadySynced, Updated and Failed together give Failed, AlreadySynced
    // and Updated give Updated. Files that did arrive stay stored even if another one failed.
    for (const SyncStatus status : {SyncStatus::Failed, SyncStatus::Updated})
        if (HasAny(downloads, status))
            co_return SyncResult{language, status, {}};
    co_return SyncResult{language, SyncStatus::AlreadySynced, {}};
}

Task<DownloadResult> LocalizationLoader::DownloadLanguageDataFile(EnvironmentType environment, std::string file,
                                                                  CancellationToken token) {
    token.ThrowIfCancelled();
    // Loads the content as well as the tag. A file that is gone or damaged yields no tag, so the
    // server sends it in full instead of answering 304 for content that can't be read here.
    const auto local = _cache->LoadLanguageDataFile(environment, file);
    const HttpRequest request = CreateRequest(_repository->GetRemoteLanguageDataFileUrl(environment, file),
                                              local ? local->GetEtag() : std::nullopt);
    const HttpResponse response = co_await HttpClientExtensions::SendAsync(*_client, request, token);
    if (response.HasError())
        co_return DownloadResult{SyncStatus::Failed,
                                 Format("Localization download failed with error: {0}", response.Error.ToString())};
    if (response.StatusCode == HttpStatus::kNotModified)
        co_return kNotModified;
    try {
        const auto remote = LanguageDataFile::CreateFromHttp(file, response);
        co_return Stored(file, _cache->UpdateLanguageData(environment, remote));
    } catch (const InvalidDataException& error) {
        co_return DownloadResult{SyncStatus::Failed, error.what()};
    }
}

Task<bool> LocalizationLoader::LoadLanguage(Localization& localization, EnvironmentType environment,
                                            std::string language, CancellationToken token) {
    token.ThrowIfCancelled();
    const auto files = _cache->LoadLanguageDataFiles(environment, language);
    if (files.empty()) {
        _cache->DeleteAllLanguageData(environment, language);
        co_return false;
    }
    // Gathers everything in a table of its own, so that an exception while reading the texts
    // leaves the caller's table as it was.
    Localization loaded;
    for (const LanguageDataFile& file : files)
        file.Load(loaded);
    localization.Clear();
    localization.Language = language;
    localization.Add(loaded);
    co_return true;
}

void LocalizationLoader::ClearCache() { _cache->Clear(); }

} // namespace Brindle::Locale
