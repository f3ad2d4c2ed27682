/*
 * Reads whole files and replaces them in one step, so that the old content stays until the new one
 * is complete. A write follows links to the real place, fills a temporary file in the same folder,
 * flushes it and renames it over the target. A writer that dies on the way leaves its temporary
 * behind; the process id in that name lets RemoveAbandonedWrites tell such leftovers from the work
 * of other living processes.
 */
#include "engine/base/Files.h"

#include "engine/base/Exception.h"

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace Engine {
namespace {

constexpr std::string_view kTemporaryPrefix = ".writing-";

class Descriptor {
public:
    explicit Descriptor(int number) : _number(number) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (_number >= 0)
            close(_number);
    }
    operator int() const { return _number; }

private:
    int _number;
};

bool WriteAndFlush(const Descriptor& file, std::string_view bytes) {
    // A call may take only part of the bytes: when 4 of 10 are written, the other 6 go to the next
    // round.
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR)
            return false;
        if (written > 0)
            bytes.remove_prefix(static_cast<size_t>(written));
    }
    return fsync(file) == 0;
}

/// Where the links of a path lead, also to what isn't there yet.
std::filesystem::path BehindLinks(std::filesystem::path path) {
    constexpr int kMostLinks = 40;
    for (int i = 0; i < kMostLinks; ++i) {
        std::error_code isNoLink;
        const auto next = std::filesystem::read_symlink(path, isNoLink);
        if (isNoLink)
            break;
        // A relative target counts from the link's folder: /a/link to b/c gives /a/b/c. An
        // absolute one replaces the whole path.
        path = path.parent_path() / next;
    }
    return path;
}

/// A new file beside that one; its folder is made when missing. Negative where that can't be.
int MakeTemporary(const std::filesystem::path& path, std::string& name, std::error_code& withoutFolder) {
    const auto folder = path.has_parent_path() ? path.parent_path() : std::filesystem::path(".");
    std::filesystem::create_directories(folder, withoutFolder);
    name = folder / (std::string(kTemporaryPrefix) + std::to_string(getpid()) + "-XXXXXX");
    // Fills in the X's in place, so name then holds the real name.
    return mkostemp(name.data(), O_CLOEXEC);
}

/// What may be done with a file stays so when another one takes its place, on drives that know rights.
void TakeRights(const Descriptor& file, const std::filesystem::path& former) {
    struct stat status;
    if (stat(former.c_str(), &status) == 0 && S_ISREG(status.st_mode))
        fchmod(file, status.st_mode & (S_IRWXU | S_IRWXG | S_IRWXO));
}

} // namespace

std::optional<std::string> ReadWholeFile(const std::filesystem::path& path) {
    // O_NONBLOCK keeps the open from waiting on a pipe without a writer; the check for a regular
    // file then refuses it.
    const Descriptor file(open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK));
    struct stat status;
    if (file < 0 || fstat(file, &status) != 0 || !S_ISREG(status.st_mode))
        return std::nullopt;
    // The size is a hint: the kernel's own files tell none.
    std::string bytes(static_cast<size_t>(status.st_size) + 1, '\0');
    for (size_t size = 0;;) {
        // The spare byte lets a file of 100 bytes end without growing the buffer: the first read
        // gives 100, the second 0.
        if (size == bytes.size())
            bytes.resize(2 * size + 4096);
        const ssize_t count = read(file, bytes.data() + size, bytes.size() - size);
        if (count == 0) {
            bytes.resize(size);
            return bytes;
        }
        if (count > 0)
            size += static_cast<size_t>(count);
        else if (errno != EINTR)
            return std::nullopt;
    }
}

void WriteWholeFile(const std::filesystem::path& link, std::string_view bytes) {
    std::filesystem::path path = BehindLinks(link);
    std::string temporary;
    std::error_code withoutFolder, ignored;
    int number = MakeTemporary(path, temporary, withoutFolder);
    if (number < 0 && path != link) // out of reach: the file takes the link's place
        number = MakeTemporary(path = link, temporary, withoutFolder);
    const Descriptor file(number);
    if (file >= 0)
        TakeRights(file, path);
    if (file < 0 || !WriteAndFlush(file, bytes) || std::rename(temporary.c_str(), path.c_str()) != 0) {
        // Kept before the removal, which may change errno.
        const std::error_code reason(errno, std::generic_category());
        std::filesystem::remove(temporary, ignored);
        throw WriteException(path, withoutFolder ? withoutFolder : reason);
    }
}

void RemoveAbandonedWrites(const std::filesystem::path& folder) {
    std::error_code error, ignored;
    // An error makes the iterator equal to the end, so a missing folder just ends the walk.
    for (std::filesystem::recursive_directory_iterator file(folder, error), end; file != end; file.increment(error)) {
        if (!IsTemporaryFile(file->path()))
            continue;
        const pid_t writer = std::atoi(file->path().filename().c_str() + kTemporaryPrefix.size());
        // Signal 0 only asks whether the process exists. Files under the own id go too, so this
        // process must not be writing below the folder meanwhile.
        if (writer <= 0 || writer == getpid() || (kill(writer, 0) != 0 && errno == ESRCH))
            std::filesystem::remove(file->path(), ignored);
    }
}

bool IsTemporaryFile(const std::filesystem::path& path) {
    return path.filename().string().starts_with(kTemporaryPrefix);
}

} // namespace Engine
