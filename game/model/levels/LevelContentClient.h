/*
 * Declares the content source that talks to the backend; `InjectMembers` has to run before
 * `GetPartial`, which answers `nullopt` as long as there is no client.
 */
#pragma once

#include "game/model/levels/LevelManager.h"

#include "framework/dependency/IInjectable.h"

namespace Brindle::GRPC {
class IGRPCRequestContext;
}

namespace Lexmoor {

struct ConfigServiceClient;

/// Asks the game's configuration service for level content.
class LevelContentClient : public Object, public ILevelContentSource, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    Task<std::optional<std::vector<Tab>>> GetPartial(std::string language, std::vector<Tab> tabs,
                                                     CancellationToken cancellationToken) override;

private:
    // Null without a backend, and then `_client` stays null too.
    GRPC::IGRPCRequestContext* _context = nullptr;
    ConfigServiceClient* _client = nullptr;
};

} // namespace Lexmoor
