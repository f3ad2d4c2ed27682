/*
 * Collects development environments from downloaded JSON lists and from a cached copy of such a
 * list. Injection supplies the HTTP client and registers Initialize, which starts the downloads
 * and asks for the cache to be read once the paths are known. Both sources pass through Parse and
 * end in Register, where the first entry of a name stays. Bad data is logged and yields fewer
 * environments or none.
 */
#include "framework/backend/environment/DynamicEnvironmentManager.h"

#include "framework/backend/http/HttpClientExtensions.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/json/JsonToken.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

namespace Brindle::Backend {

namespace {

void LogError(const std::string& text) { Log::e(DynamicEnvironmentManager::LogTag, text); }

std::string CacheFile() {
    return PathsManager::TemporaryDataPath() + "/environments/" +
           DynamicEnvironmentManager::DynamicEnvironmentsCacheFile;
}

// Bad entries differ in weight. A scalar, an empty value or a missing endpoint costs only that
// entry, while a filled list throws and discards the whole document. For example {"a":
// {"endpoint": "h1"}, "b": 5} gives one environment, a with host h1, and one logged error.
std::vector<Environment> ReadEnvironments(const Json::JsonToken& document) {
    if (!document.is_object())
        throw JsonException("The document is no object");
    std::vector<Environment> environments;
    for (const auto& [name, value] : document.items()) {
        if (!value.is_structured() || value.empty())
            LogError("Cannot parse JSON data");
        else if (value.is_array())
            throw InvalidDataException("The environment '" + name + "' is a list");
        else if (const auto host = value.find("endpoint"); host == value.end() || !host->is_string() || *host == "")
            LogError("Cannot parse \"endpoint\"");
        else
            environments.push_back({name, EnvironmentType::Development, host->get<std::string>(), false});
    }
    return environments;
}

// Turns failures into an empty list, which Download takes as a reason to leave the cache alone.
// Empty input gives the same result without a log entry.
std::vector<Environment> Parse(const std::string& bytes) {
    try {
        if (!bytes.empty())
            return ReadEnvironments(Json::ParseToken(bytes));
    } catch (const JsonException& failure) {
        LogError(std::string("Failed to parse JSON. ") + failure.what());
    } catch (...) {
        Log::x(std::current_exception());
    }
    return {};
}

} // namespace

void DynamicEnvironmentManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_httpClient);
    injector.Initializer<&DynamicEnvironmentManager::Initialize>(this);
}

void DynamicEnvironmentManager::Initialize() {
    DownloadDynamicEnvironmentsFromUrls().Forget();
    // The cache path depends on PathsManager, so reading waits for its callback. The callback
    // captures this, so the manager must still be alive when it comes.
    PathsManager::CallOnLoaded([this] { LoadCache(); });
}

void DynamicEnvironmentManager::LoadCache() {
    try {
        if (FileUtils::ExistsFile(CacheFile()))
            Register(Parse(FileUtils::ReadAllBytes(CacheFile())));
    } catch (const Exception& failure) {
        LogError(std::string("The last list can't be read: ") + failure.what());
    }
}

std::optional<Environment> DynamicEnvironmentManager::TryGetEnvironment(const std::string& name) const {
    const auto found = std::ranges::find(_environments, name, &Environment::Name);
    return found == _environments.end() ? std::nullopt : std::optional(*found);
}

Task<> DynamicEnvironmentManager::DownloadDynamicEnvironmentsFromUrls(CancellationToken cancellationToken) {
    // The addresses are fetched one after another. The try block sits inside the loop so that one
    // failure doesn't keep the rest from being tried.
    for (const std::string& url : _dynamicEnvironmentUrls) {
        try {
            if (!url.empty())
                co_await Download(url, cancellationToken);
        } catch (const std::exception& failure) {
            LogError(std::string("download failed with exception: ") + failure.what());
        }
    }
}

// The address is taken by value so that the coroutine holds its own copy while it is suspended.
Task<> DynamicEnvironmentManager::Download(std::string url, CancellationToken cancellationToken) {
    const Network::HttpRequest request{.Url = url};
    const auto response = co_await Network::HttpClientExtensions::SendAsync(*_httpClient, request, cancellationToken);
    if (response.HasError()) {
        // Connection errors pass without a log entry; other errors are reported.
        if (!response.HasConnectionError())
            LogError("download failed with error: " + response.Error.ToString());
    } else if (const std::vector<Environment> environments = Parse(response.Body); !environments.empty()) {
        // The body is stored as received, so LoadCache can read it with the same Parse. Only a
        // body that gave at least one environment gets here, so a broken answer can't replace a
        // usable cache.
        FileUtils::WriteAllBytes(CacheFile(), response.Body);
        Register(environments);
    }
}

void DynamicEnvironmentManager::Register(const std::vector<Environment>& environments) {
    // Each name is checked against the growing list, which also drops duplicates within one batch.
    // A known name keeps its host for the rest of the run.
    for (const Environment& environment : environments)
        if (!TryGetEnvironment(environment.Name))
            _environments.push_back(environment);
}

} // namespace Brindle::Backend
