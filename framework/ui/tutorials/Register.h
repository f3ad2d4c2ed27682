#pragma once

namespace Engine {
class DataAssetRegistry;
}

namespace Brindle::Tutorial {

/// Names what tutorials are made of for the files that describe them.
void Register(Engine::DataAssetRegistry& assets);

} // namespace Brindle::Tutorial
