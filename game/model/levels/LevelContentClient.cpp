/*
 * Sends the id and hash of each requested tab to the configuration service, and turns the answer
 * into tabs with id, hash and payload. A missing backend and a failed call both give `nullopt`,
 * which differs from an empty list, the answer without any tabs.
 */
#include "game/model/levels/LevelContentClient.h"

#include "game/services/Clients.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/dependency/Injector.h"

#include "Lexmoor/Rpc/config_service.pb.h"

namespace Lexmoor {

void LevelContentClient::InjectMembers(Dependency::Injector& injector) {
    injector.Optional(_context);
    if (_context) // else there is no backend
        injector.Required(_client);
}

Task<std::optional<std::vector<ILevelContentSource::Tab>>>
LevelContentClient::GetPartial(std::string language, std::vector<Tab> tabs, CancellationToken cancellationToken) {
    // `_client` is requested only when there is a context, so this check covers `_context` as
    // well.
    if (!_client)
        co_return std::nullopt;
    lexmoor::rpc::Config::Partial::Request request;
    *request.mutable_context() = _context->Create();
    request.set_id(language);
    for (const Tab& tab : tabs) {
        auto* node = request.add_configs();
        node->set_id(tab.Id);
        node->set_hash(tab.Hash);
    }

    GRPC::CallOptions options;
    options.Cancellation = cancellationToken;
    try {
        const auto response = co_await _client->GetPartialAsync(request, options);
        std::vector<Tab> reply;
        for (const auto& node : response.configs())
            reply.push_back({node.id(), node.hash(), node.data().payload()});
        co_return reply;
    } catch (const GRPC::RpcException&) {
        // Only errors of the call itself end here; other exceptions reach the caller.
        co_return std::nullopt;
    }
}

} // namespace Lexmoor
