/*
 * Keeps a folder of event files: it trims old ones on opening and writes on another thread, one
 * write after the other. Open waits for writes under way before it changes the path.
 */
#include "framework/serversync/events/EventStore.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"

namespace Brindle::ServerEvents {

namespace fs = std::filesystem;

namespace {

void Store(const fs::path& file, const std::string& bytes) {
    std::error_code ignored;
    try {
        // A message with no events left serializes to no bytes, so its file goes.
        if (bytes.empty())
            fs::remove(file, ignored);
        else if (fs::exists(file.parent_path(), ignored)) // the folder of a deleted account stays gone
            WriteWholeFile(file, bytes);
    } catch (const IoException&) {
    }
}

} // namespace

void EventFolder::Open(fs::path folder) {
    WaitForWrites();
    _path = std::move(folder);
    std::error_code error;
    fs::create_directories(_path, error);
    const std::vector<fs::path> files = Files();
    std::uintmax_t bytes = 0;
    // From newest to oldest: with sizes of 5, 2, 3 and 1 MiB the sums are 5, 7, 10 and 11, so the
    // last two go. A file whose size can't be read isn't counted.
    for (auto file = files.rbegin(); file != files.rend(); ++file)
        if (const std::uintmax_t size = fs::file_size(*file, error); !error && (bytes += size) > kMaxBytes)
            fs::remove(*file, error);
}

std::vector<fs::path> EventFolder::Files() const {
    std::vector<fs::path> files;
    std::error_code ignored;
    for (const auto& entry : fs::directory_iterator(_path, ignored))
        if (entry.path().extension() == ".bin" && !IsTemporaryFile(entry.path()))
            files.push_back(entry.path());
    // By name, so file names must sort by age.
    std::ranges::sort(files);
    return files;
}

void EventFolder::Write(fs::path file, std::string bytes) {
    auto write = [earlier = _lastWrite, file = std::move(file), bytes = std::move(bytes)]() mutable {
        // Each write waits for the one before; dropping that future afterwards keeps finished
        // writes from piling up behind _lastWrite.
        if (earlier.valid())
            std::exchange(earlier, {}).wait();
        Store(file, std::exchange(bytes, {}));
    };
    _lastWrite = std::async(std::launch::async, std::move(write));
}

void EventFolder::WaitForWrites() const {
    if (_lastWrite.valid())
        _lastWrite.wait();
}

} // namespace Brindle::ServerEvents
