#pragma once

#include <filesystem>
#include <string_view>

namespace Engine {

/// Notes that a fatal signal ends the program, and where. Nothing else counts as a crash: neither a kill from outside
/// nor a power cut leaves a note.
class CrashHandler {
public:
    /// For the program's `main`, once the player's folder is known.
    static void Install();

    /// Also write the stack, the context and the last lines, not only the bare note.
    static void SetDetailed(bool isDetailed);
    /// The last of these go into the note. From any thread.
    static void AddLine(std::string_view line);
    /// Whole lines, in place of the former ones. From one thread at a time.
    static void SetContext(std::string_view text);

    /// The note of the last run; the file is missing when that did not crash.
    static std::filesystem::path LastNote();
};

} // namespace Engine
