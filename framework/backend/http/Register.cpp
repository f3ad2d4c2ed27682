/*
 * Makes HttpClientInstaller known to an asset registry under the name of its class.
 */
#include "framework/backend/http/Register.h"

#include "framework/backend/http/HttpClientInstaller.h"

#include "engine/assets/Registry.h"

namespace Brindle::Network {

void RegisterHttp(Registry& registry) { registry.Add<HttpClientInstaller>("HttpClientInstaller"); }

} // namespace Brindle::Network
