#pragma once

// Reading and writing whole files. A write either takes place completely or leaves the old file as it was.

#include "engine/base/Exception.h"

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

namespace Engine {

class WriteException : public IoException {
public:
    WriteException(const std::filesystem::path& path, std::error_code reason)
        : IoException("Could not write '" + path.string() + "': " + reason.message()), _reason(reason) {}

    const std::error_code& Reason() const { return _reason; }

private:
    std::error_code _reason;
};

/// The file's bytes; none when it can't be read.
std::optional<std::string> ReadWholeFile(const std::filesystem::path& path);

/// Writes through a temporary file in the same folder, made when missing. A new file is the user's alone, another one
/// keeps its rights, and links stay. Raises a `WriteException` when it fails; the old file is untouched then.
void WriteWholeFile(const std::filesystem::path& path, std::string_view bytes);

/// Removes what killed programs were writing in and below the folder. For the start, before this one writes.
void RemoveAbandonedWrites(const std::filesystem::path& folder);

/// True for the name of a write that is under way or was cut off: never to be listed.
bool IsTemporaryFile(const std::filesystem::path& path);

} // namespace Engine
