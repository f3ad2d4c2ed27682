#include "framework/backend/http/HttpClientInstaller.h"

#include "framework/backend/http/CurlHttpClient.h"

namespace Brindle::Network {

void HttpClientInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IHttpClient>().ToSingle<CurlHttpClient>();
}

} // namespace Brindle::Network
