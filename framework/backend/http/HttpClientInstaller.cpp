/*
 * Binds the single HTTP client, gives its requests the system's proxy and, if enabled, wraps it
 * for retries.
 */
#include "framework/backend/http/HttpClientInstaller.h"

#include "framework/backend/http/HttpClients.h"
#include "framework/backend/http/HttpRequest.h"

#include "engine/base/Fields.h"
#include "platform/SystemInfo.h"

namespace Brindle::Network {

namespace {

void OnRequestSetup(HttpRequest& request) {
    // A proxy named by the request itself wins; without a system proxy the request stays
    // unchanged.
    if (const std::string proxy = SystemProxy(); request.Proxy.empty() && !proxy.empty())
        request.Proxy = "http://" + proxy;
}

} // namespace

void HttpClientInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IHttpClient>().ToSingle<EngineWebRequestHttpClient>(
        [](auto&, IHttpClient& client) { client.RequestSetup.Add(OnRequestSetup); });
    // The retrying client wraps the bound one, so the proxy handler stays on the inner client.
    if (EnableRetry)
        container.Decorate<IHttpClient>().WithMethod(
            [](IHttpClient* client) { return std::make_unique<RetryHttpClient>(*client); });
    container.Bind<Dependency::IDisposable>().ToLookup<IHttpClient>();
}

void HttpClientInstaller::VisitFields(FieldVisitor& fields) {
    Installer::VisitFields(fields);
    fields.Field("enableRetry", EnableRetry);
}

} // namespace Brindle::Network
