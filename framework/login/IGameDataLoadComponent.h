#pragma once

#include "framework/login/IGameDataLoader.h"

namespace br::rpc::config {
class ConfigCatalog;
}

namespace Brindle::GameData {

using br::rpc::config::ConfigCatalog;

/// Has a share in the work of a game data loader that is made of components.
class IGameDataLoadComponent {
public:
    virtual ~IGameDataLoadComponent() = default;

    /// Lower ones load first; no two have the same.
    virtual int Priority() const = 0;
    virtual Task<Login::GameDataParseResult> LoadRemote(ConfigCatalog* catalog, CancellationToken cancellation) = 0;
    virtual Task<Login::GameDataParseResult> LoadLocal(ConfigCatalog* catalog, CancellationToken cancellation) = 0;
};

} // namespace Brindle::GameData
