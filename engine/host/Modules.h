#pragma once

namespace Engine {

/// Makes the engine's components and kinds of assets known to templates. Calling it again changes nothing.
void RegisterEngine();

} // namespace Engine
