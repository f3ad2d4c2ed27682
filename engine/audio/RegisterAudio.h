#pragma once

namespace Engine {

/// Makes sounds and sound banks known to files.
void RegisterAudio();

} // namespace Engine
