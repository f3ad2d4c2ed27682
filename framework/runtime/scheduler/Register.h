#pragma once

namespace Engine {
class DataAssetRegistry;
}

namespace Brindle::Scheduler {

/// Names the installer for the files that list it.
void Register(Engine::DataAssetRegistry& assets);

} // namespace Brindle::Scheduler
