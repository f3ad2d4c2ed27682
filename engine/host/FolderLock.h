#pragma once

#include "engine/base/Exception.h"

#include <filesystem>

namespace Engine {

ENGINE_EXCEPTION(FolderInUseException, IoException);

/// Keeps a player's folder to one game: two would write over each other. The system lets go of it however the game
/// ends.
class FolderLock {
public:
    /// Raises a `FolderInUseException` while another game plays there.
    explicit FolderLock(const std::filesystem::path& folder);
    FolderLock(const FolderLock&) = delete;
    ~FolderLock();

private:
    int _file;
};

} // namespace Engine
