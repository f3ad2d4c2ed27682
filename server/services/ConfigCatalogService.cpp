/*
 * Offers the members of the game document's "config" object in two steps: a catalog of names and
 * versions, then the texts of those asked for by name. Both answers describe a config through the
 * same function and the same serialised form, so a client can compare versions between them.
 */
#include "server/base/Basics.h"
#include "server/services/Services.h"

#include "BR/Rpc/Config/config_service.pb.h"
#include "BR/Rpc/Config/errors.pb.h"

#include <nlohmann/json.hpp>

#include <set>

namespace Server {
namespace {

using namespace br::rpc::config;

// The version is a hash of the data, so callers must pass the same dump() of a config or its
// versions won't agree.
void Describe(const std::string& name, const std::string& data, ConfigMetadata& config) {
    config.set_name(name);
    config.set_version(Hash(data));
    config.add_labels("game");
    config.add_labels(name.starts_with("structured-") ? "structured" : "tabular");
}

GetCatalogResponse GetCatalog(Backend& backend, const Caller&, const GetCatalogRequest&) {
    GetCatalogResponse response;
    auto& catalog = *response.mutable_config_catalog();
    const auto game = backend.Content.GameDocument();
    for (const auto& [name, document] : game->at("config").items())
        Describe(name, document.dump(), *catalog.add_config_metadatas());
    return response;
}

GetConfigsResponse GetConfigs(Backend& backend, const Caller&, const GetConfigsRequest& request) {
    GetConfigsResponse response;
    // Held until the end, since documents refers into it.
    const auto game = backend.Content.GameDocument();
    const Json& documents = game->at("config");
    std::set<std::string> answered;
    for (const std::string& name : request.requested_configs()) {
        if (name.empty())
            throw Refusal::ServiceError(InvalidParameterError::descriptor()->full_name(), "A config has a name.");
        // Must come before the lookup below, as operator[] on a const document has no defined
        // result for a missing key. One unknown name fails the whole request.
        if (!documents.contains(name))
            throw Refusal::ServiceError(NotFoundError::descriptor()->full_name(), "There is no config '" + name + "'.");
        // A name that is asked for twice is answered once, at its first place.
        if (!answered.insert(name).second)
            continue;
        Config& config = *response.add_configs();
        config.set_data(documents[name].dump());
        Describe(name, config.data(), *config.mutable_metadata());
    }
    return response;
}

} // namespace

void AddConfigCatalogService(Router& router, Database&) {
    router.Add("/br.rpc.config.ConfigService/GetCatalog", GetCatalog);
    router.Add("/br.rpc.config.ConfigService/GetConfigs", GetConfigs);
}

} // namespace Server
