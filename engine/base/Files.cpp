#include "engine/base/Files.h"

#include "engine/base/Exception.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <sstream>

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

bool WriteAndFlush(const std::filesystem::path& path, std::string_view bytes) {
    const Descriptor file(open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600));
    if (file < 0)
        return false;
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR)
            return false;
        if (written > 0)
            bytes.remove_prefix(static_cast<size_t>(written));
    }
    return fsync(file) == 0;
}

} // namespace

std::optional<std::string> ReadWholeFile(const std::filesystem::path& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error))
        return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    std::ostringstream bytes;
    if (file.peek() != std::ifstream::traits_type::eof())
        bytes << file.rdbuf();
    if (file.bad() || !bytes)
        return std::nullopt;
    return std::move(bytes).str();
}

void WriteWholeFile(const std::filesystem::path& path, std::string_view bytes) {
    static std::atomic<unsigned> serial = 0;
    const auto folder = path.has_parent_path() ? path.parent_path() : std::filesystem::path(".");
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    const auto temporary =
        folder / (std::string(kTemporaryPrefix) + std::to_string(getpid()) + "-" + std::to_string(++serial));
    if (!WriteAndFlush(temporary, bytes) || std::rename(temporary.c_str(), path.c_str()) != 0) {
        const std::string reason = std::strerror(errno);
        std::filesystem::remove(temporary, ignored);
        throw IoException("Could not write '" + path.string() + "': " + reason);
    }
}

bool IsTemporaryFile(const std::filesystem::path& path) {
    return path.filename().string().starts_with(kTemporaryPrefix);
}

} // namespace Engine
