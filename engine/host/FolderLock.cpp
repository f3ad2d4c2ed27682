#include "engine/host/FolderLock.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace Engine {

FolderLock::FolderLock(const std::filesystem::path& folder)
    : _file(open((folder / ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    // A folder that can't be written, or whose disk knows no locks, is played in as it is.
    if (_file < 0 || flock(_file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return;
    close(_file);
    throw FolderInUseException("Another game is open with the player's folder '" + folder.string() +
                               "'. Close it first, or name another folder with --data.");
}

FolderLock::~FolderLock() {
    if (_file >= 0)
        close(_file);
}

} // namespace Engine
