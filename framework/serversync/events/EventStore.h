#pragma once

// The files of one kind of event copies.

#include "framework/Forward.h"

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <future>
#include <string>
#include <vector>

namespace Brindle::ServerEvents {

/// Writes on another thread, in the order asked for. What can't be written is lost without a word.
class EventFolder {
public:
    /// Of all earlier runs together; the oldest go first.
    static constexpr std::uintmax_t kMaxBytes = 8 << 20;

    /// Makes it, and makes room in it.
    void Open(std::filesystem::path folder);
    /// The oldest first.
    std::vector<std::filesystem::path> Files() const;
    const std::filesystem::path& Path() const { return _path; }

    /// No bytes delete the file.
    void Write(std::filesystem::path file, std::string bytes);
    void WaitForWrites() const;

private:
    std::filesystem::path _path;
    std::shared_future<void> _lastWrite;
};

/// `Request` is the message that a file holds. The copies of this run and of the one before the last restart are in
/// memory, too: their events may still be delivered.
template <class Request>
class EventStore {
public:
    /// Of one run; the oldest go first.
    static constexpr int kMaxEvents = 2000;

    EventFolder Folder;

    const Request& Current() const { return _current.Events; }
    const std::filesystem::path& CurrentFile() const { return _current.Path; }

    void Begin(const std::string& fileName) { _previous = std::exchange(_current, {.Path = Folder.Path() / fileName}); }

    /// A new copy, to be filled.
    auto& Add() {
        if (_current.Events.events_size() >= kMaxEvents)
            _current.Events.mutable_events()->DeleteSubrange(0, 1);
        _current.IsChanged = true;
        return *_current.Events.add_events();
    }

    /// False when there is no such copy.
    bool Remove(const std::string& eventId) { return Remove(_current, eventId) || Remove(_previous, eventId); }

    /// From now on the files of earlier runs belong to the upload alone.
    void ForgetPrevious() { _previous = {}; }

    void WriteChanges() {
        for (File* file : {&_previous, &_current})
            if (std::exchange(file->IsChanged, false))
                Folder.Write(file->Path, file->Events.SerializeAsString());
    }

private:
    struct File {
        std::filesystem::path Path = {};
        Request Events = {};
        bool IsChanged = false;
    };

    static bool Remove(File& file, const std::string& eventId) {
        auto& copies = *file.Events.mutable_events();
        const auto copy = std::find_if(copies.begin(), copies.end(),
                                       [&](const auto& entry) { return entry.event().id() == eventId; });
        if (copy == copies.end())
            return false;
        copies.erase(copy);
        return file.IsChanged = true;
    }

    File _current;
    File _previous;
};

} // namespace Brindle::ServerEvents
