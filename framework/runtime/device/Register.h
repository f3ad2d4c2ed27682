#pragma once

namespace Engine {
class DataAssetRegistry;
}

namespace Brindle::Hardware {

/// Names the installers for the files that list them.
void Register(Engine::DataAssetRegistry& assets);

} // namespace Brindle::Hardware
