#pragma once

namespace Brindle::Dependency {

class DependencyContainer;
class InitializableManager;

/// Attaches the diagnostic tools that the build's settings or the launch address ask for:
/// `lexmoor://open?enable-dependency-graph=true&enable-dependency-profiler=true`, also "enable-dependency-logger" and
/// "share-dependency-reports".
void SetUpDependencyTools(DependencyContainer& container, InitializableManager& initializables);

} // namespace Brindle::Dependency
