#include "server/services/Services.h"

#include "Lexmoor/Rpc/config_service.pb.h"

namespace Server {
namespace {

using lexmoor::rpc::Config;

/// Every tab is answered, since the game loads only those; an empty list says that its own copy is good.
Config::Partial::Response GetPartial(Backend& backend, const Caller&, const Config::Partial::Request& request) {
    Config::Partial::Response response;
    for (const char* name : Content::Tabs) {
        Content::Tab tab = backend.Content.FindTab(request.id(), name);
        const bool isKnown = std::ranges::any_of(
            request.configs(), [&](const Config::Node& held) { return held.id() == name && held.hash() == tab.Hash; });
        Config::Node& node = *response.add_configs();
        node.set_id(name);
        node.set_hash(tab.Hash);
        node.mutable_data()->set_payload(isKnown ? "[]" : std::move(tab.Rows));
    }
    return response;
}

} // namespace

void AddConfigService(Router& router, Database&) { router.Add("/lexmoor.rpc.ConfigService/GetPartial", GetPartial); }

} // namespace Server
