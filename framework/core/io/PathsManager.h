#pragma once

#include "framework/Forward.h"

#include <functional>
#include <string>

namespace Brindle::IO {

/// The folders of the app, known once the first installers have run. Reading one earlier raises an
/// `InvalidOperationException`.
class PathsManager {
public:
    /// Reads the folders from the engine and runs what waits for them.
    static void Init();
    /// Runs `action` once the folders are known; at once when they are.
    static void CallOnLoaded(std::function<void()> action);

    /// The program's own data: here the same folder as the packaged one.
    static const std::string& DataPath();
    /// The player's files; they survive updates.
    static const std::string& AppPersistentDataPath();
    /// What ships with the game; read only, on phones an address instead of a folder.
    static const std::string& PackagedAssetsPath();
    /// The same folder as the persistent one.
    static const std::string& TemporaryDataPath();

    static std::string Combine(const std::string& path1, const std::string& path2);
};

} // namespace Brindle::IO

namespace Brindle {
using IO::PathsManager;
} // namespace Brindle
